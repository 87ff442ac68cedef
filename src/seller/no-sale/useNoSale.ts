import { Timestamp } from 'firebase/firestore';
import { useState } from 'react';
import { useLatestRef } from '@/controls/useLatestRef';
import { localClockTime } from '@/core/calendar/calendarDates';
import { showErrorAlert, showSuccessAlert, showWarningAlert } from '@/core/messages/alertService';
import { getErrorText } from '@/core/messages/errorText';
import type { Cliente } from '@/core/records/cliente';
import type { VisitaCliente } from '@/core/records/visitRecords';
import type { SellerControllerInput, SellerScreenId } from '@/seller/controller/sellerController';
import { describeSeller } from '@/seller/identity/signedInSeller';
import { isVisitCompleted } from '@/seller/identity/visitRecord';
import { buildNoSaleRecord, clientAfterNoSale } from '@/seller/no-sale/noSaleRecord';
import { storeNoSale } from '@/seller/no-sale/storeNoSale';

export interface NoSaleApi {
  /** Opens the no-sale screen, or warns when no client is selected. */
  handleOpenNoSaleModal(): void;
  /** Resolves once the device shows the no-sale; the server follows. Reports its own result. */
  handleSaveNoSale(reason: string, comment: string): Promise<void>;
}

export interface NoSaleContext {
  input: SellerControllerInput;
  selected: Cliente;
  switchSellerScreen(screen: SellerScreenId): void;
}

function tellUnsynchronised(error: unknown): void {
  console.error('Error sincronizando no venta:', error);
  showErrorAlert('GENERIC_ERROR_GUARDAR', [
    `La no venta quedó registrada localmente, pero falta sincronizar: ${getErrorText(error)}`,
  ]);
}

/** `localVisits` are the no-sales recorded here that the App's list doesn't hold yet. */
export function useNoSale(context: NoSaleContext): NoSaleApi & { localVisits: VisitaCliente[] } {
  const { allVisitas } = context.input;
  const contextRef = useLatestRef(context);
  const [localVisits, setLocalVisits] = useState<VisitaCliente[]>([]);
  const unlisted = localVisits.filter(
    ({ id }) => !allVisitas.some((listed) => listed.id === id && isVisitCompleted(listed)),
  );
  if (unlisted.length < localVisits.length) setLocalVisits(unlisted);

  const handleOpenNoSaleModal = () => {
    const { selected, switchSellerScreen } = contextRef.current;
    if (selected.codigo) switchSellerScreen('REGISTRAR_NO_VENTA');
    else showWarningAlert('VENDEDOR_NO_VENTA_SIN_CLIENTE');
  };

  const handleSaveNoSale = async (reason: string, comment: string) => {
    const { input, selected: client, switchSellerScreen } = contextRef.current;
    if (!client.codigo) return showErrorAlert('VENDEDOR_NO_VENTA_CLIENTE_INVALIDO');
    const { userId, name: sellerName } = describeSeller(input.session, input.adminUsers);
    const date = input.selectedDate;
    const noSale = { client, userId, sellerName, date, time: localClockTime(), reason, comment };
    const now = Timestamp.now();
    const visit = { ...buildNoSaleRecord(noSale), createdAt: now, updatedAt: now };
    const changes = { ...clientAfterNoSale(noSale), updatedAt: now };

    storeNoSale(noSale, () => contextRef.current.input, tellUnsynchronised);
    input.setClientes((clients) =>
      clients.map((held) => (held.codigo === client.codigo ? { ...held, ...changes } : held)),
    );
    setLocalVisits((visits) => [visit, ...visits.filter(({ id }) => id !== visit.id)]);
    input.onUpsertVisitaLocal(visit);
    showSuccessAlert('NO_VENTA_REGISTRADA_EXITO');
    switchSellerScreen('RUTA');
  };

  return { handleOpenNoSaleModal, handleSaveNoSale, localVisits };
}
