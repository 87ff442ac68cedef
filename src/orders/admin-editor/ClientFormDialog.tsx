/*
 * Opens the client form in a modal over the order editor, driven by the clientForm value of the
 * shared editor object. Other parts of the editor set that value to view, edit or new; closing
 * sets it back to closed, and saving goes through editor.saveClient.
 */
import { lazy, Suspense } from 'react';
import { LoadingRows } from '@/controls/LoadingRows';
import { Modal } from '@/controls/Modal';
import type { AdminOrderEditorProps } from '@/orders/admin-editor/AdminOrderEditor';
import type { AdminOrderEditorState } from '@/orders/admin-editor/useAdminOrderEditor';

/**
 * React's lazy expects a module with a default export, so the named one is wrapped. The import
 * starts when the form is first rendered, not when the order editor opens.
 */
const ClientEditorForm = lazy(async () => {
  const module = await import('@/clients/editor/ClientEditorForm');
  return { default: module.ClientEditorForm };
});

export interface ClientFormDialogProps {
  editor: AdminOrderEditorState;
  lists: Pick<
    AdminOrderEditorProps,
    | 'clientes'
    | 'formasDePago'
    | 'segmentos'
    | 'canales'
    | 'listasDePrecios'
    | 'zonas'
    | 'adminUsers'
  >;
}

/** The order's client, to look at or to change, or a new one for it. */
export function ClientFormDialog({ editor, lists }: ClientFormDialogProps) {
  const { clientForm, client } = editor;
  const close = () => editor.setClientForm('closed');
  // Returning nothing unmounts the form, so input that was not saved is gone at the next opening.
  if (clientForm === 'closed') return null;
  return (
    <Modal open onClose={close} maxWidth="1000px">
      <Suspense fallback={<LoadingRows />}>
        <ClientEditorForm
          cliente={clientForm === 'new' ? undefined : client}
          clientes={lists.clientes}
          isEditing={clientForm !== 'view'}
          isViewing={clientForm === 'view'}
          isAdminView
          isModal
          onSave={editor.saveClient}
          onClose={close}
          formasDePago={lists.formasDePago}
          segmentos={lists.segmentos}
          canales={lists.canales}
          listasDePrecios={lists.listasDePrecios}
          zonas={lists.zonas}
          vendedores={lists.adminUsers.map(({ id, username }) => ({ id, nombre: username }))}
        />
      </Suspense>
    </Modal>
  );
}
