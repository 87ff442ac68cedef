/*
 * Keeps a stack of the dashboard views an administrator passed through and mirrors it in the
 * browser history. A change of view, client or open invoice shows as a new key during render,
 * which extends the stack; an effect then writes it to the history. Going back runs the other way:
 * `show` cuts the stack and calls the input's setters, after noting the key so that the effect
 * doesn't push the same view again. When the administrator's session ends, the stack is emptied
 * and mirroring stops.
 */
import { useEffect, useEffectEvent, useRef, useState } from 'react';
import {
  type AppNavState,
  isAppNavState,
  mergeIntoNavState,
  pushNavState,
  readOwnNavState,
} from '@/controls/navigation/appNavState';
import type { ScreenId } from '@/controls/navigation/screenIds';
import type { FacturaCompra } from '@/core/records/purchaseRecords';
import type { RoleCategory } from '@/core/users/roleCategories';
import type { BackNavigation } from '@/shell/navigation/useFieldBackNavigation';

export interface AdminBackNavigationInput {
  sesionActiva: boolean;
  categoriaRol: RoleCategory | null;
  vista: ScreenId;
  establecerVista(view: ScreenId): void;
  clienteSeleccionadoId: string;
  establecerClienteSeleccionadoId(clientCode: string): void;
  facturaSeleccionada: FacturaCompra | null;
  establecerFacturaSeleccionada(invoice: FacturaCompra | null): void;
  facturas: FacturaCompra[];
}

export interface AdminBackNavigation extends BackNavigation {
  /** The administrative dashboard is the home on screen. */
  activo: boolean;
  /** "" outside "FACTURA_COMPRA_VIEW". */
  facturaSeleccionadaId: string;
}

/** A view of the dashboard with what it shows. */
interface AdminEntry {
  view: ScreenId;
  /** "" for none, like the invoice's id. */
  client: string;
  invoice: string;
}

const HOME: AdminEntry = { view: 'DASHBOARD', client: '', invoice: '' };
const INVOICE_VIEW = 'FACTURA_COMPRA_VIEW';

/**
 * Empty parts keep their place, so the home gives "DASHBOARD::::". A key is thus never "", which
 * is left to mean that the dashboard isn't active.
 */
const keyOf = ({ view, client, invoice }: AdminEntry) => [view, client, invoice].join('::');

/**
 * History state is untyped; anything but a string counts as none.
 */
const readText = (value: unknown) => (typeof value === 'string' ? value : '');

function toNavState({ view, client, invoice }: AdminEntry): AppNavState {
  return {
    __appNav: true,
    role: 'admin',
    adminView: view,
    selectedClientId: client || null,
    selectedFacturaCompraId: invoice || null,
  };
}

function toEntry(state: AppNavState): AdminEntry {
  const view = readText(state.adminView) || HOME.view;
  // Dropped outside the invoice view, as in `facturaSeleccionadaId`, so that keys from the history
  // and from the render can be equal.
  return {
    view,
    client: readText(state.selectedClientId),
    invoice: view === INVOICE_VIEW ? readText(state.selectedFacturaCompraId) : '',
  };
}

/** In place of the current entry, without the view inside a screen that it stood for. */
function replaceEntry(entry: AdminEntry): void {
  // These three are taken out only to be left behind; the entry's other fields are kept.
  const { adminModule, adminModuleView, adminModuleHistory, ...kept } =
    readOwnNavState('admin') ?? {};
  history.replaceState({ ...kept, ...toNavState(entry) }, document.title);
}

/** Back stack of the administrative dashboard; it also keeps the selected invoice equal to the list's newest copy. */
export function useAdminBackNavigation(input: AdminBackNavigationInput): AdminBackNavigation {
  const { vista, clienteSeleccionadoId, facturaSeleccionada, facturas } = input;
  const activo = input.sesionActiva && input.categoriaRol === 'admin';
  // Selecting an invoice in another view therefore makes no step.
  const facturaSeleccionadaId = vista === INVOICE_VIEW ? (facturaSeleccionada?.id ?? '') : '';
  const current: AdminEntry = {
    view: vista,
    client: clienteSeleccionadoId,
    invoice: facturaSeleccionadaId,
  };
  const key = activo ? keyOf(current) : '';

  const [stack, setStack] = useState<AdminEntry[]>([]);
  const top = stack.at(-1);
  if (!activo && top) setStack([]);
  // Setting state during render is sound only because the condition then ends: in the next pass
  // the top has the current key.
  if (activo && (!top || keyOf(top) !== key)) setStack([...stack, current]);

  // An invoice missing from the list gives undefined, and the selection is left as it is.
  const newestCopy =
    facturaSeleccionada && facturas.find(({ id }) => id === facturaSeleccionada.id);
  const showNewestCopy = useEffectEvent(() => {
    if (newestCopy) input.establecerFacturaSeleccionada(newestCopy);
  });
  useEffect(() => {
    // Compares identity, so it settles once the selected object is the list's own.
    if (newestCopy && newestCopy !== facturaSeleccionada) showNewestCopy();
  }, [newestCopy, facturaSeleccionada]);

  /** Key of the view that the current history entry stands for. */
  const mirrored = useRef('');
  const mirror = useEffectEvent(() => {
    const entry = readOwnNavState('admin');
    // An entry that isn't the dashboard's yet takes on the view in place, so the first view adds
    // no step.
    if (!entry) mergeIntoNavState(toNavState(current));
    else if (key !== mirrored.current) {
      // Nothing mirrored so far and an entry that already describes this view: the page was
      // reloaded, and a push would double the step.
      const isReloaded = !mirrored.current && keyOf(toEntry(entry)) === key;
      if (!isReloaded) pushNavState(toNavState(current));
    }
  });
  useEffect(() => {
    if (key) mirror();
    // Also set to "" when the dashboard goes inactive, so the next activation counts as a first
    // one.
    mirrored.current = key;
  }, [key]);

  /** Shows an entry; an invoice that is gone leads to the list of invoices. */
  const show = (entry: AdminEntry, below: AdminEntry[]): AdminEntry => {
    const invoice = entry.invoice ? facturas.find(({ id }) => id === entry.invoice) : undefined;
    const isGone = entry.view === INVOICE_VIEW && !invoice;
    const shown: AdminEntry = isGone
      ? { ...entry, view: 'COMPRAS_REPORTES_LIST', invoice: '' }
      : entry;
    // Must be noted before the setters cause a render, or the effect would push the view just gone
    // back to.
    mirrored.current = keyOf(shown);
    // The new top is what the setters below bring on screen, so the render finds nothing to add.
    setStack([...below, shown]);
    input.establecerClienteSeleccionadoId(shown.client);
    input.establecerFacturaSeleccionada(invoice ?? null);
    input.establecerVista(shown.view);
    return shown;
  };

  return {
    activo,
    facturaSeleccionadaId,
    vistaActual: key,
    // False tells the caller that the state wasn't applied. A state without a role is accepted.
    aplicarEstadoDesdeHistorial(state) {
      if (!activo || !isAppNavState(state) || (state.role && state.role !== 'admin')) return false;
      const target = toEntry(state);
      // With [DASHBOARD, REPORTES, COSTOS], a target of REPORTES has place 1 and leaves
      // [DASHBOARD, REPORTES]. A target not in the stack, as after going forward, is put on top of
      // all.
      const place = stack.findLastIndex((entry) => keyOf(entry) === keyOf(target));
      show(target, place < 0 ? stack : stack.slice(0, place));
      return true;
    },
    obtenerAccionRetroceso() {
      if (!activo) return null;
      const previous = stack.at(-2);
      // A lone view other than the home leads to the home, in the same history entry.
      if (!previous) return vista === HOME.view ? null : () => replaceEntry(show(HOME, []));
      const entry = readOwnNavState('admin');
      // The history is in step with the screen, so the browser goes back and the popstate event
      // updates the stack.
      if (entry && keyOf(toEntry(entry)) === key) return () => history.back();
      // `show` adds the previous view again, so two are cut: [A, B, C] keeps [A] and ends as [A,
      // B].
      return () => replaceEntry(show(previous, stack.slice(0, -2)));
    },
    puedeRetroceder: activo && (vista !== HOME.view || stack.length > 1),
  };
}
