/*
 * Shows the title of the order editor and the actions that its state allows. An order that is only
 * being looked at can be printed and, with the right to edit and no invoice, unlocked; one being
 * changed can be cancelled or saved. Both the title and the buttons depend on telling a locked
 * order from one that is locked because a save is running.
 */
import { Printer } from 'lucide-react';
import { ScreenHeader } from '@/controls/ScreenHeader';
import { ViewIcon } from '@/controls/ViewIcon';
import type { AdminOrderEditorState } from '@/orders/admin-editor/useAdminOrderEditor';
import styles from './AdminOrderEditor.module.css';

export interface OrderEditorHeaderProps {
  editor: AdminOrderEditorState;
  isNarrow: boolean;
  setIsLocked(locked: boolean): void;
}

/**
 * The order of the tests decides the title: a new order comes first, and an invoice wins over the
 * order's own number, whatever the lock says.
 */
function editorTitle(
  { creating, editedOrder, invoice }: AdminOrderEditorState,
  isReadOnly: boolean,
  isNarrow: boolean,
): string {
  if (creating) return isNarrow ? 'Nuevo Pedido' : 'Crear Nuevo Pedido';
  // An order without a number, or with an empty one, is named by its id.
  const order = editedOrder?.facturaNum || editedOrder?.id;
  if (invoice) return isNarrow ? `Pedido ${invoice.numero}` : `Visualizando ${invoice.numero}`;
  if (!isReadOnly) return `Editando Pedido: ${order}`;
  return isNarrow ? `Pedido ${order}` : `Visualizando Pedido: ${order}`;
}

/** What is on the screen, and what can be done with it. */
export function OrderEditorHeader({ editor, isNarrow, setIsLocked }: OrderEditorHeaderProps) {
  const { creating, editedOrder, invoice, saving } = editor;
  // A running save locks the order too, but nobody is only looking at it.
  const isReadOnly = editor.isLocked && !saving;
  // During a save the save button stays, disabled and with its progress text, while the cancel
  // button goes. A total of exactly 0 also disables saving; a negative one does not.
  return (
    <ScreenHeader
      icon={<ViewIcon name="PEDIDOS_LIST" size={20} />}
      color="#ea580c"
      title={editorTitle(editor, isReadOnly, isNarrow)}
      subtitle={!creating && !isNarrow && `Fecha Original: ${editedOrder?.fecha}`}
      className={styles.header}
    >
      <div className={styles.deeds}>
        {isReadOnly && !creating && (
          <PrintButton
            title={invoice ? 'Imprimir factura electrónica' : 'Imprimir pedido'}
            onPrint={editor.print}
          />
        )}
        {!saving && !invoice && isReadOnly && !creating && editor.canEdit && (
          <button className="btn primary" type="button" onClick={() => setIsLocked(false)}>
            EDITAR
          </button>
        )}
        {!saving && !isReadOnly && (
          <button className="btn" type="button" onClick={editor.cancelEdit}>
            CANCELAR
          </button>
        )}
        {!isReadOnly && (
          <button
            className="btn success-alt"
            type="button"
            disabled={saving || editor.lineOperations.total === 0}
            onClick={() => void editor.save()}
          >
            {saving ? 'GUARDANDO...' : creating ? 'FACTURAR' : 'ACTUALIZAR'}
          </button>
        )}
      </div>
    </ScreenHeader>
  );
}

/**
 * The button holds nothing but an icon hidden from screen readers, so the title also serves as its
 * accessible name.
 */
const PrintButton = ({ title, onPrint }: { title: string; onPrint(): void }) => (
  <button className="btn" type="button" title={title} aria-label={title} onClick={onPrint}>
    <Printer aria-hidden="true" />
  </button>
);
