/*
 * Decides which screen and which client the seller is on, and which dialogs lie over them. The
 * screen itself belongs to useSellerScreen; here permissions are checked, the client is chosen and
 * edit mode is set before the switch. Choosing a client without a usable map link doesn't select
 * it yet: its id waits in pendingClientId until one of the three GPS answers is given. The
 * selected client outlives a reload through scoped storage.
 */
import { useEffect, useState } from 'react';
import { isUsableClientMapLink } from '@/clients/record/clientMapLink';
import { useSubview } from '@/controls/navigation/useSubview';
import { useLatestRef } from '@/controls/useLatestRef';
import { showWarningAlert } from '@/core/messages/alertService';
import { usePermissions } from '@/core/permissions/usePermissions';
import { readScopedItem, writeScopedItem } from '@/core/storage/scopedStorage';
import { toTrimmedText } from '@/core/text/trimmedText';
import { findClientByCode, placeholderClient } from './placeholderClient';
import type {
  SellerControllerInput,
  SellerNavigationApi,
  SellerScreenId,
} from './sellerController';
import { useSellerScreen } from './useSellerScreen';

const SELECTED_CLIENT_KEY = 'vendedor_selected_client_v1';

/** Screen, selected client and what lies over them. The order follows the selected client by itself. */
export function useSellerNavigation(
  input: SellerControllerInput,
  canManageReturns: boolean,
): SellerNavigationApi {
  const { clientes } = input;
  const { currentScreen, switchSellerScreen } = useSellerScreen(input);
  // The function form reads the storage on the first render only.
  const [selectedClientId, setSelectedClientId] = useState(
    () => readScopedItem(SELECTED_CLIENT_KEY) ?? '',
  );
  // Not empty means that the GPS question is open, so no separate flag can disagree with it.
  const [pendingClientId, setPendingClientId] = useState('');
  const [isClientEditing, setIsClientEditing] = useState(false);
  const {
    shown: newClientShown,
    open: openNewClient,
    close: closeNewClient,
  } = useSubview<true>('__vendedorSubview', 'CREAR_CLIENTE');
  const [showRouteMap, setShowRouteMap] = useState(false);
  const canCreateClients = usePermissions().has('clientes:crear');
  // The handlers stay the same, so that bars and rows aren't drawn again for another client.
  const latest = useLatestRef({ clientes, selectedClientId, canManageReturns, canCreateClients });

  useEffect(() => writeScopedItem(SELECTED_CLIENT_KEY, selectedClientId), [selectedClientId]);

  // Edit mode is set on each call, so that it doesn't carry over from the screen before.
  const open = (screen: SellerScreenId, isEditing = false) => {
    setIsClientEditing(isEditing);
    switchSellerScreen(screen);
  };

  const handleNavigation = (screen: SellerScreenId, askedId?: string) => {
    // Without an askedId the present selection stays. An empty askedId is a real request and
    // clears it, which is why the test below is for undefined.
    const clientId = askedId ?? latest.current.selectedClientId;
    if (screen === 'CAMBIOS_DEVOLUCIONES' && !latest.current.canManageReturns) {
      showWarningAlert('No tienes permiso para gestionar cambios y devoluciones.');
    } else if (screen === 'CREAR_CLIENTE') {
      if (latest.current.canCreateClients) openNewClient(true);
      else showWarningAlert('No tienes permiso para crear clientes.');
    } else {
      // The client screen without a client opens straight in edit mode.
      open(screen, screen === 'CLIENTE' && !clientId);
      if (askedId !== undefined) setSelectedClientId(askedId);
    }
  };

  const select = (clientId: string) => {
    setPendingClientId('');
    setSelectedClientId(clientId);
  };

  // Choosing the selected client again clears the selection. With C-1 selected, C-1 gives an empty
  // id; C-2 with a usable link is selected at once, and without one it waits for the answer. An id
  // that isn't in the list is selected without the question.
  const handleSelectClient = (clientId: string | null) => {
    const id = toTrimmedText(clientId);
    const client = findClientByCode(latest.current.clientes, id);
    if (id === latest.current.selectedClientId) select('');
    else if (client && !isUsableClientMapLink(client.gps_url)) setPendingClientId(id);
    else select(id);
  };

  const onViewClientKpi = (clientId: string) => {
    // Navigates with the code of the found record and not with the id passed in, which may be
    // written differently.
    const code = findClientByCode(latest.current.clientes, clientId)?.codigo;
    if (code) handleNavigation('CLIENTE_KPI_FACTURACION', code);
    else showWarningAlert('Cliente no encontrado.');
  };

  const handleActualizarGPS = () => {
    // The client can leave the list while the question is open; the question is then closed and
    // the selection stays.
    if (!findClientByCode(clientes, pendingClientId)) return setPendingClientId('');
    select(pendingClientId);
    open('CLIENTE', true);
  };

  return {
    currentScreen,
    switchSellerScreen,
    handleNavigation,
    selectedClientId,
    setSelectedClientId,
    selected: findClientByCode(clientes, selectedClientId) ?? placeholderClient,
    handleSelectClient,
    handleOpenClientView: () => open('CLIENTE'),
    handleOpenClientEdit: () => open('CLIENTE', true),
    isClientEditing,
    showGPSAlert: pendingClientId !== '',
    pendingClientId,
    // Selects the client although it has no usable link.
    handleContinuarSinGPS: () => select(pendingClientId),
    handleActualizarGPS,
    // The client selected before stays selected.
    handleCancelarGPS: () => setPendingClientId(''),
    showCrearClienteModal: newClientShown !== null,
    closeNewClient,
    showRouteMap,
    setShowRouteMap,
    onViewClientKpi,
  };
}
