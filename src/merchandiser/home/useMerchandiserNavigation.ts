/*
 * Keeps track of which client each screen acts on and moves between the screens. The screen id
 * belongs to the parent and comes in through the props; local state holds just the client codes,
 * the form mode and the screen to return to. On each render the codes are turned into live
 * records, or null when a client is gone. An action that changes the screen stores its selection
 * before it calls `show`; if it is refused, it warns and leaves both as they were.
 */
import { useState } from 'react';
import { showWarningAlert } from '@/core/messages/alertService';
import { usePermissions } from '@/core/permissions/usePermissions';
import type { Cliente } from '@/core/records/cliente';
import { toTrimmedText } from '@/core/text/trimmedText';
import { clientsByCode, type VisitaRutaMercaderista } from '@/merchandiser/visits/visitRoute';
import type { MerchandiserHomeProps } from './MerchandiserHome';
import { isDeskView, type MerchandiserScreenId } from './merchandiserScreens';

/** Clients are held by code, so that the screens follow their live records. */
interface Selection {
  /** For orders, prices and the client's form. */
  active?: string;
  /** Whose visits and report form are shown; always on today's route. */
  visited?: string;
  /**
   * Whose KPI is shown. Held apart from `visited`, which is dropped when the client isn't on
   * today's route; the indicators stay open for such a client.
   */
  measured?: string;
  formMode: 'view' | 'edit';
  returnScreen: MerchandiserScreenId;
}

const NOTHING_SELECTED: Selection = { formMode: 'view', returnScreen: 'VISITA' };

const asKey = (text: unknown) => toTrimmedText(text).toLowerCase();

/**
 * Ignores case and outer spaces, so " c-10 " finds "C-10". A blank reference finds nobody; without
 * that check it would match the first client with a blank code or id.
 */
function findClient(clients: readonly Cliente[], reference: string): Cliente | undefined {
  const key = asKey(reference);
  return key
    ? clients.find(({ codigo, id }) => asKey(codigo) === key || asKey(id) === key)
    : undefined;
}

/** The screen and the chosen clients. A screen that the back gesture brings clears nothing. */
export function useMerchandiserNavigation(
  props: MerchandiserHomeProps,
  route: readonly VisitaRutaMercaderista[],
) {
  const { clientes, currentScreenExternal: screen, setMercaderistaCurrentScreen: show } = props;
  const { has } = usePermissions();
  const [selection, setSelection] = useState(NOTHING_SELECTED);
  const select = (change: Partial<Selection>) => setSelection((last) => ({ ...last, ...change }));
  // Looks up the stored code itself, so the selection must hold the client's own `codigo`, never
  // the reference as it was typed.
  const clientOf = (code?: string) => (code && clientsByCode(clientes).get(code)) || null;
  const isOnRoute = (code?: string) => route.some((entry) => entry.cliente_id === code);
  // React allows a component to set its own state while rendering and renders again at once.
  // Clearing the code makes the condition false, which is what ends the repetition.
  if (selection.visited !== undefined && !isOnRoute(selection.visited))
    select({ visited: undefined });

  return {
    screen,
    formMode: selection.formMode,
    returnScreen: selection.returnScreen,
    activeClient: clientOf(selection.active),
    visitClient: clientOf(selection.visited),
    indicatorClient: clientOf(selection.measured),

    navigate(to: MerchandiserScreenId) {
      if (to === 'CAMBIOS_DEVOLUCIONES' && !has('pedidos:gestionar_devoluciones')) {
        return showWarningAlert('No tienes permiso para gestionar cambios y devoluciones.');
      }
      if (to === 'CREAR_CLIENTE' && !has('clientes:crear'))
        return showWarningAlert('No tienes permiso para crear clientes.');
      if (to === 'DASHBOARD' || to === 'VISITA') setSelection(NOTHING_SELECTED);
      // Keeps a client already being visited and otherwise takes the active one. If that one isn't
      // on today's route, the check during render clears it again and the placeholder shows.
      if (to === 'VISITA_HISTORIAL') select({ visited: selection.visited ?? selection.active });
      show(to);
    },

    /** Null is a second tap on the chosen row. */
    selectClient(reference: string | null) {
      const client = reference === null ? undefined : findClient(clientes, reference);
      if (reference !== null && !client) showWarningAlert('Cliente no encontrado para acciones.');
      // An unknown reference clears the choice just as null does, so the former client doesn't
      // stay active after a failed search.
      select({ active: client?.codigo, visited: undefined });
    },

    // The return screen is read from the screen open at the time of the call: from FACTURAR the
    // form leads back to FACTURAR, from AVANCE to VISITA.
    openClientForm(formMode: Selection['formMode']) {
      select({
        formMode,
        visited: selection.active,
        returnScreen: isDeskView(screen) ? screen : 'VISITA',
      });
      show('CLIENTE');
    },

    openClientIndicators(reference: string) {
      const client = findClient(clientes, reference);
      if (!client) return showWarningAlert('Cliente no encontrado.');
      const { codigo } = client;
      // A client found by id may have a blank code, and the code is what the selection is held by.
      if (!toTrimmedText(codigo))
        return showWarningAlert('El cliente no tiene codigo para abrir su KPI.');
      select({ active: codigo, visited: codigo, measured: codigo });
      props.onViewClientKpi(codigo);
      show('CLIENTE_KPI');
    },

    openVisitHistory(reference: string) {
      const code = findClient(clientes, reference)?.codigo;
      if (!isOnRoute(code)) return showWarningAlert('Cliente o visita no encontrada.');
      select({ visited: code });
      show('VISITA_HISTORIAL');
    },
  };
}
