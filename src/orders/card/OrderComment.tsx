/*
 * Shows the comment of an order, either as plain text or in a textarea whose value the parent
 * holds.
 */
import { useId } from 'react';
import styles from '@/orders/card/OrderInvoiceCard.module.css';

export interface OrderCommentProps {
  text: string;
  /**
   * Counts only while there is an editor.
   */
  isLocked: boolean;
  /** False: the comment is only shown. */
  hasEditor: boolean;
  /**
   * Gets the whole text at each change, not just the part that was typed.
   */
  onChange?(text: string): void;
}

export function OrderComment({ text, isLocked, hasEditor, onChange }: OrderCommentProps) {
  // Called before the early return, since hooks must run in the same order at every render.
  const id = useId();
  if (!hasEditor) {
    // An empty comment draws nothing at all here, while an empty editor is still drawn.
    return text ? (
      <section className={`field ${styles.comment}`}>
        <span>Comentario de Visita/Edición (Solo Lectura)</span>
        <p>{text}</p>
      </section>
    ) : null;
  }
  return (
    <div className={`field ${styles.comment}`}>
      <label htmlFor={id}>COMENTARIOS:</label>
      <textarea
        id={id}
        rows={2}
        readOnly={isLocked}
        disabled={isLocked}
        placeholder={
          isLocked
            ? 'Comentario de la visita registrada.'
            : 'Notas importantes sobre esta factura o visita...'
        }
        value={text}
        onChange={(event) => onChange?.(event.target.value)}
      />
    </div>
  );
}
