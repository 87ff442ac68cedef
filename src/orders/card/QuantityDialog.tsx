/*
 * Asks for the units of one product in a modal drawn into the document body. What is typed stays a
 * text draft until the form is submitted, when it goes to `onConfirm` as a number. The dialog
 * doesn't close itself: the parent stops rendering it after either callback.
 */
import {
  type SyntheticEvent,
  useEffect,
  useId,
  useRef,
  useState,
  useSyncExternalStore,
} from 'react';
import { createPortal } from 'react-dom';
import { NumberField } from '@/controls/NumberField';
import styles from '@/orders/card/QuantityDialog.module.css';
import { followVisibleArea, getVisibleArea } from '@/orders/card/visibleArea';

export interface QuantityDialogProps {
  productName: string;
  units: number;
  onCancel(): void;
  onConfirm(units: number): void;
}

/**
 * React events bubble to the parents in the component tree even out of a portal, so touches would
 * otherwise reach the card's handlers.
 */
const keepInside = (event: SyntheticEvent) => event.stopPropagation();

/** Units of one line on a phone, in the part of the screen that the keyboard leaves free. */
export function QuantityDialog({ productName, units, onCancel, onConfirm }: QuantityDialogProps) {
  // Zero units start as an empty field, which shows the placeholder. Later changes of `units`
  // don't reach the draft.
  const [draft, setDraft] = useState(String(units || ''));
  // Read as two plain numbers because React compares snapshots by identity; an object built anew
  // at each read would make it render endlessly.
  const top = useSyncExternalStore(followVisibleArea, () => getVisibleArea().top);
  const height = useSyncExternalStore(followVisibleArea, () => getVisibleArea().height);
  const fieldRef = useRef<HTMLInputElement>(null);
  const titleId = useId();

  useEffect(() => {
    const frame = requestAnimationFrame(() => {
      fieldRef.current?.focus({ preventScroll: true });
      // Selected, so that the first digit typed replaces the old number.
      fieldRef.current?.select();
    });
    // A dialog closed before the frame comes must not run the focus code.
    return () => cancelAnimationFrame(frame);
  }, []);

  const area = {
    '--visible-top': `${top}px`,
    '--visible-height': window.visualViewport ? `${height}px` : '100dvh',
  };
  return createPortal(
    // biome-ignore lint/a11y/noStaticElementInteractions: the keyboard leaves through the buttons inside
    <div
      className={styles.backdrop}
      style={area}
      role="presentation"
      onTouchStart={keepInside}
      onClick={(event) => {
        event.stopPropagation();
        // A click inside the panel has another target, so only the backdrop itself cancels.
        if (event.target === event.currentTarget) onCancel();
      }}
    >
      <form
        className={styles.panel}
        role="dialog"
        aria-modal="true"
        aria-labelledby={titleId}
        onSubmit={(event) => {
          event.preventDefault();
          event.stopPropagation();
          // An empty draft submitted with Enter becomes 0, the same as what leaving the field
          // fills in.
          onConfirm(Number(draft));
        }}
      >
        <h2 className="modal-title-text" id={titleId}>
          Editar Cantidad
        </h2>
        <label className="field">
          <span>Unidades para {productName || 'producto'}</span>
          <NumberField
            kind="units"
            className={`input ${styles.units}`}
            ref={fieldRef}
            enterKeyHint="done"
            placeholder="Cantidad"
            value={draft}
            onChange={setDraft}
            onBlur={() => setDraft((typed) => typed || '0')}
          />
        </label>
        <div className={styles.actions}>
          <button className="btn" type="button" onClick={onCancel}>
            Cancelar
          </button>
          <button className="btn primary" type="submit">
            Guardar
          </button>
        </div>
      </form>
    </div>,
    document.body,
  );
}
