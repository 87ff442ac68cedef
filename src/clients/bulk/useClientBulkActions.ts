import { use, useState } from 'react';
import { assignPriceList, deleteClients } from '@/clients/bulk/clientBulkWrites';
import { downloadClientWorkbook } from '@/clients/bulk/clientWorkbook';
import { AwaitedListsContext, awaitedText } from '@/controls/app/awaitedLists';
import { useAction } from '@/controls/useAction';
import { confirmAction, showErrorAlert, showSuccessAlert } from '@/core/messages/alertService';
import type { Cliente } from '@/core/records/cliente';
import type { ListaPrecios } from '@/core/records/maestroItem';
import type { Usuario } from '@/core/users/userRecords';

export interface ClientBulkActionsInput {
  clientes: Cliente[];
  /** Clients that pass the list's search; exported when nothing is selected. */
  found: Cliente[];
  /** Client codes. */
  selection: ReadonlySet<string>;
  clearSelection(): void;
  listasDePrecios: ListaPrecios[];
  vendedores: Usuario[];
  canEdit: boolean;
  canDelete: boolean;
  canExport: boolean;
}

export interface PriceListDialogState {
  open: boolean;
  listId: string;
  busy: boolean;
  openDialog(): void;
  close(): void;
  choose(listId: string): void;
  confirm(): Promise<void>;
}

export interface ClientBulkActions {
  priceListDialog: PriceListDialogState;
  deleting: boolean;
  /** Asks for confirmation first. */
  deleteSelected(): void;
  exportWorkbook(): Promise<void>;
}

/** What the client list does with many clients at once. */
export function useClientBulkActions(input: ClientBulkActionsInput): ClientBulkActions {
  const { clientes, selection, clearSelection, vendedores } = input;
  const awaited = use(AwaitedListsContext);
  const [isOpen, setIsOpen] = useState(false);
  const [listId, setListId] = useState('');
  const { isBusy: isUpdating, run: runUpdate } = useAction();
  const { isBusy: deleting, run: runDeletion } = useAction();

  const updatePriceLists = (codes: string[]) =>
    void runUpdate(async () => {
      await assignPriceList(codes, clientes, listId);
      showSuccessAlert(`Precios actualizados para ${codes.length} clientes.`);
      clearSelection();
      setIsOpen(false);
    }, 'Error al actualizar precios.');

  const deleteAll = (codes: string[]) =>
    void runDeletion(async () => {
      await deleteClients(codes, clientes);
      showSuccessAlert(`Se eliminaron ${codes.length} clientes correctamente.`);
      clearSelection();
    }, 'Error eliminando clientes masivamente.');

  return {
    priceListDialog: {
      open: isOpen,
      listId,
      busy: isUpdating,
      openDialog: () => setIsOpen(input.canEdit),
      close() {
        if (!isUpdating) setIsOpen(false);
      },
      choose: setListId,
      async confirm() {
        if (!input.canEdit || isUpdating) return;
        if (!listId) {
          showErrorAlert('Seleccione una lista de precios');
          return;
        }
        const codes = [...selection];
        if (!codes.length) return;
        const name = input.listasDePrecios.find(({ id }) => id === listId)?.nombre ?? listId;
        confirmAction(
          `¿Actualizar lista de precios a "${name}" para ${codes.length} clientes?`,
          () => updatePriceLists(codes),
        );
      },
    },
    deleting,
    deleteSelected() {
      const codes = [...selection];
      if (!input.canDelete || deleting || !codes.length) return;
      confirmAction(`¿Estás SEGURO de eliminar ${codes.length} clientes?`, () => deleteAll(codes));
    },
    async exportWorkbook() {
      if (!input.canExport) return;
      const clients = selection.size
        ? clientes.filter(({ codigo }) => selection.has(codigo))
        : input.found;
      if (!clients.length) {
        showErrorAlert(awaitedText(awaited, 'clients') ?? 'No hay datos para exportar.');
        return;
      }
      try {
        await downloadClientWorkbook(clients, vendedores);
        showSuccessAlert(`${clients.length} clientes exportados correctamente`);
      } catch {
        showErrorAlert('No se pudo crear el archivo. Intente de nuevo.');
      }
    },
  };
}
