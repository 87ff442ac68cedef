/*
 * Opens the client editor for the client selected on the route, or a hint with a way back to the
 * stops when none is selected. The form is loaded on demand, and loading rows stand in for it
 * meanwhile. Saving compares the form's fields with the client found in the index and sends the
 * result to `updateClient`. Closing the editor clears the selection and returns to the delivery
 * tab.
 */
import { User } from 'lucide-react';
import { lazy, Suspense } from 'react';
import { updateClient } from '@/clients/record/clientPatchService';
import { EmptyState } from '@/controls/EmptyState';
import { LoadingRows } from '@/controls/LoadingRows';
import { useAction } from '@/controls/useAction';
import { useRead } from '@/controls/useRead';
import { changedFields } from '@/core/documents/changedFields';
import { showSuccessAlert } from '@/core/messages/alertService';
import type { Cliente } from '@/core/records/cliente';
import type { EntregadorProps } from '@/deliverer/Entregador';
import { findClient } from '@/deliverer/home/clientDeliveryInfo';
import type { DelivererHome } from '@/deliverer/home/delivererHome';
import { loadZoneNames } from '@/routes/zones/zoneNames';

/**
 * `lazy` expects a module with a default export, so the named export is wrapped as one.
 */
const ClientEditorForm = lazy(async () => ({
  default: (await import('@/clients/editor/ClientEditorForm')).ClientEditorForm,
}));

export interface DelivererClientTabProps {
  home: DelivererHome;
  lists: Pick<
    EntregadorProps,
    'clientes' | 'formasDePago' | 'segmentos' | 'listasDePrecios' | 'canales' | 'adminUsers'
  >;
}

/** The editor of the client selected on the route. */
export function DelivererClientTab({ home, lists }: DelivererClientTabProps) {
  const { selectedClientId } = home;
  // Both hooks stand above the early return because React needs the same hooks in every render.
  // Without a selected client the key is null.
  const zones = useRead(selectedClientId ? 'zones' : null, loadZoneNames);
  const saving = useAction();

  if (!selectedClientId) {
    return (
      <div className="card">
        <EmptyState
          list={null}
          icon={<User aria-hidden="true" />}
          message="Selecciona un Cliente"
          hint='Toca una tarjeta de pedido en la pestaña "Entrega" para editar los datos del cliente'
          action={
            <button type="button" className="btn small" onClick={() => home.openTab('ENTREGA')}>
              ← Ir a Entregas
            </button>
          }
        />
      </div>
    );
  }

  const client = findClient(home.clientIndex, selectedClientId);
  // The id is taken out first, so it addresses the record and is not among the fields compared. If
  // it is empty, `codigo` is used in its place. The success notice comes only after the update has
  // resolved.
  const save = ({ id, ...fields }: Cliente) =>
    saving.run(async () => {
      await updateClient(id || fields.codigo, changedFields(fields, client));
      showSuccessAlert('Cliente actualizado correctamente');
    }, 'Error actualizando cliente');

  return (
    <Suspense fallback={<LoadingRows />}>
      <ClientEditorForm
        isEditing
        isModal
        cliente={client}
        clientId={selectedClientId}
        clientes={lists.clientes}
        formasDePago={lists.formasDePago}
        segmentos={lists.segmentos}
        listasDePrecios={lists.listasDePrecios}
        canales={lists.canales}
        zonas={zones.data}
        vendedores={lists.adminUsers.map(({ id, username }) => ({ id, nombre: username }))}
        onSave={save}
        onClose={() => {
          // Clearing the selection matters as well as the change of tab: otherwise coming back
          // here would open the same client again.
          home.setSelectedClientId(null);
          home.openTab('ENTREGA');
        }}
      />
    </Suspense>
  );
}
