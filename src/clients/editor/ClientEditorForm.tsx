import { lazy, Suspense } from 'react';
import { ClientFields } from '@/clients/editor/ClientFields';
import { ContactFields } from '@/clients/editor/ContactFields';
import type { ClientFormMode } from '@/clients/editor/clientForm';
import { EditorHeader } from '@/clients/editor/EditorHeader';
import { PositionFields } from '@/clients/editor/PositionFields';
import { useClientEditor } from '@/clients/editor/useClientEditor';
import type { AddClientComment, DeleteClientComment } from '@/clients/log/clientLogOperations';
import { LoadingRows } from '@/controls/LoadingRows';
import type { Cliente } from '@/core/records/cliente';
import type { ClienteComentario } from '@/core/records/clienteComentario';
import type { ListaPrecios, MaestroItem } from '@/core/records/maestroItem';
import type { Pedido } from '@/core/records/orderRecord';
import type { Usuario } from '@/core/users/userRecords';
import styles from './ClientEditorForm.module.css';

export interface ClientEditorFormProps {
  /** Client to edit or show; without one, and with `isEditing`, a new client is created. */
  cliente?: Cliente | null;
  /** Code or id by which the administrative view finds the client in `clientes`. */
  clientId?: string;
  clientes?: Cliente[];
  /** The value false, also later, keeps the editor open. */
  onSave(client: Cliente): unknown;
  /** Asked for a new client: true when somebody who is the same was taken in their place, and nothing is left to save. */
  takesKnown?(client: Cliente): boolean;
  onClose(): void;
  /** One of the two must be true. */
  isEditing?: boolean;
  isViewing?: boolean;
  isAdminView?: boolean;
  /** "CONTACT" is the short form for suppliers and beneficiaries. */
  formMode?: ClientFormMode;
  /** Name with which a new record starts. */
  initialName?: string;
  formasDePago?: MaestroItem[];
  segmentos?: MaestroItem[];
  canales?: MaestroItem[];
  listasDePrecios?: ListaPrecios[];
  zonas?: { id: string; nombre: string }[];
  vendedores?: { id: string; nombre?: string; username?: string }[];
  /** Shown inside a modal or a home, without a page frame. */
  isModal?: boolean;
  /** Space above the editor inside a modal, a CSS length. */
  stickyTopOffset?: string;

  /** The client log; its button shows only with this handler. */
  onAddComentario?: AddClientComment;
  onDeleteComentario?: DeleteClientComment;
  allComentarios?: ClienteComentario[];
  currentUser?: Usuario | null;
  adminUsers?: Usuario[];
  allPedidos?: Pedido[];
}

const MapModal = lazy(() => import('@/maps/MapModal'));

const ClienteComentarios = lazy(async () => {
  const module = await import('@/clients/log/ClienteComentarios');
  return { default: module.ClienteComentarios };
});

/** Creates, edits and shows clients, suppliers and beneficiaries. */
export function ClientEditorForm(props: ClientEditorFormProps) {
  const { isAdminView = false, isEditing, isViewing, isModal, stickyTopOffset = '0px' } = props;
  const { onAddComentario, currentUser } = props;
  const editor = useClientEditor(props);
  const { form, mode } = editor;

  if (editor.isLogOpen && onAddComentario && currentUser) {
    return (
      <Suspense fallback={<LoadingRows />}>
        <ClienteComentarios
          clientCodigo={form.codigo}
          clientNombre={form.nombre}
          onAddComentario={onAddComentario}
          onDeleteComentario={props.onDeleteComentario}
          allComentarios={props.allComentarios ?? []}
          currentUser={currentUser}
          adminUsers={props.adminUsers ?? []}
          allPedidos={props.allPedidos ?? []}
          onBack={editor.closeLog}
        />
      </Suspense>
    );
  }
  return (
    <section
      className={isModal ? styles.inModal : styles.editor}
      style={isModal ? { '--editor-top': stickyTopOffset } : undefined}
    >
      <EditorHeader editor={editor} hasLog={!!onAddComentario} />
      {(isEditing || isViewing) && (
        <div className={`card ${styles.form}`}>
          {mode === 'CONTACT' ? (
            <ContactFields editor={editor} />
          ) : (
            <>
              <ClientFields editor={editor} lists={props} />
              <PositionFields editor={editor} isAdminView={isAdminView} />
            </>
          )}
        </div>
      )}
      {editor.isMapOpen && (
        <Suspense>
          <MapModal
            client={form}
            mode={isEditing ? 'edit' : 'view'}
            onClose={editor.closeMap}
            onConfirm={editor.confirmPosition}
            onPositionChange={editor.changePosition}
          />
        </Suspense>
      )}
    </section>
  );
}
