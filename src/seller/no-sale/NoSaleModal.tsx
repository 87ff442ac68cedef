/*
 * Shows the form in which the seller picks a reason, adds a comment and confirms that the client
 * bought nothing. Choice and comment are kept here, while storing is left to onSaveNoSale.
 * Confirming takes a chosen reason, no refusal and no work under way, and then has to pass the
 * double-tap check before useAction runs the save. A successful save empties the form; a failed
 * one leaves the input in place for another try.
 */
import { Ban, TriangleAlert } from 'lucide-react';
import { useId, useRef, useState } from 'react';
import { NoVentaIcon } from '@/controls/NoVentaIcon';
import {
  contrastTextColor,
  resolveNoVentaButtonColor,
  resolveNoVentaIcon,
} from '@/controls/noVentaReasons';
import { useAction } from '@/controls/useAction';
import { formatDay } from '@/core/formatting/dateFormats';
import { showErrorAlert } from '@/core/messages/alertService';
import { getErrorText } from '@/core/messages/errorText';
import type { Cliente } from '@/core/records/cliente';
import type { MaestroItem } from '@/core/records/maestroItem';
import { toTrimmedText } from '@/core/text/trimmedText';
import styles from './NoSaleModal.module.css';

export interface NoSaleModalProps {
  cliente: Cliente;
  motivosNoVenta: readonly MaestroItem[];
  /** `YYYY-MM-DD`. */
  selectedDate: string;
  /** Receives the reason's name and the trimmed comment; the screen waits for it. */
  onSaveNoSale(reason: string, comment: string): Promise<void> | void;
  isLoading: boolean;
  /** Either of the two forbids a no-sale today. */
  hasExistingOrder?: boolean;
  hasNoVentaToday?: boolean;
}

/** Milliseconds in which the second tap of a double tap doesn't count. */
const PAUSE = 260;

/**
 * An earlier no-sale goes before an order, so with both flags set the text speaks of the no-sale.
 * An empty string means that nothing forbids it, and leaves the notice out.
 */
function refusalText({ hasNoVentaToday, hasExistingOrder }: NoSaleModalProps): string {
  if (hasNoVentaToday) {
    return 'El cliente ya tiene no venta registrado hoy, no puedes marcar no venta nuevamente';
  }
  return hasExistingOrder
    ? 'El cliente ya tiene un pedido registrado hoy, no puedes marcar no venta'
    : '';
}

/**
 * The console gets the whole error, the seller just its text.
 */
function tellFailure(error: unknown): void {
  console.error('Error saving no sale:', error);
  showErrorAlert('GENERIC_ERROR_GUARDAR', [getErrorText(error)]);
}

/** The screen on which a seller notes why a shop bought nothing. */
export function NoSaleModal(props: NoSaleModalProps) {
  const { cliente, motivosNoVenta, selectedDate, onSaveNoSale, isLoading } = props;
  // Holds the reason's name rather than its id, since the name is what onSaveNoSale receives.
  const [chosen, setChosen] = useState<string | null>(null);
  const [comment, setComment] = useState('');
  const { isBusy: isSaving, run } = useAction();
  // A ref, because the next tap has to see the new time even before a render. Starting at minus
  // infinity lets the first tap through at any time stamp; from 0, a tap 100 ms after the page's
  // start would fall within the pause.
  const lastTapRef = useRef(Number.NEGATIVE_INFINITY);
  const commentId = useId();
  const reasons = motivosNoVenta.filter(({ nombre }) => toTrimmedText(nombre));
  const refusal = refusalText(props);
  // The caller's loading and this form's own save both lock the confirm button.
  const isBusy = isLoading || isSaving;

  const confirm = (tappedAt: number) => {
    // The pause runs from the last tap that counted: after one at 1000 ms, a tap at 1200 is
    // dropped without moving the mark, and one at 1300 passes this check.
    if (!chosen || tappedAt - lastTapRef.current < PAUSE) return;
    lastTapRef.current = tappedAt;
    // The fields are cleared after the awaited save, so a rejection skips both resets. tellFailure
    // is handed over for that case.
    void run(async () => {
      await onSaveNoSale(chosen, comment.trim());
      setChosen(null);
      setComment('');
    }, tellFailure);
  };

  return (
    <article className={styles.screen}>
      <div className={styles.form}>
        <header className={styles.heading}>
          <span className={styles.badge}>
            <Ban size={22} />
          </span>
          <div>
            <h2>Registro de No Venta</h2>
            <p>Marca el motivo y deja observaciones de la visita</p>
          </div>
        </header>

        <div className={styles.client}>
          <p>
            Cliente: <strong>{cliente.nombre_negocio || cliente.nombre}</strong>{' '}
            <span>(NIT: {cliente.nit || 'N/A'})</span>
          </p>
          <p>Fecha: {formatDay(selectedDate)}</p>
        </div>

        <fieldset className={styles.reasons}>
          <legend className={styles.step}>1. Selecciona el Motivo</legend>
          {reasons.map((reason, place) => {
            // `place` counts the reasons shown, without the blank ones filtered out above.
            const color = resolveNoVentaButtonColor(reason, place);
            // A tap on the pressed reason takes the choice back, which disables confirming again.
            return (
              <button
                key={`${reason.id} ${reason.nombre}`}
                className={styles.reason}
                style={{ '--reason': color, '--on-reason': contrastTextColor(color) }}
                type="button"
                aria-pressed={reason.nombre === chosen}
                onClick={() => setChosen(reason.nombre === chosen ? null : reason.nombre)}
              >
                <NoVentaIcon icon={resolveNoVentaIcon(reason)} />
                {reason.nombre}
              </button>
            );
          })}
        </fieldset>

        <div>
          <label className={styles.step} htmlFor={commentId}>
            2. Comentarios Adicionales
          </label>
          <textarea
            id={commentId}
            className={`input ${styles.comment}`}
            rows={3}
            placeholder="Escribe aquí cualquier observación o detalle adicional de la visita..."
            value={comment}
            disabled={isLoading}
            onChange={(event) => setComment(event.target.value)}
          />
        </div>
      </div>

      <footer className={`action-bar ${styles.decision}`}>
        {refusal && (
          <p className="notice" role="status">
            <TriangleAlert size={20} />
            {refusal}
          </p>
        )}
        <button
          className="btn primary"
          type="button"
          disabled={!chosen || isBusy || !!refusal}
          onClick={(event) => confirm(event.timeStamp)}
        >
          <TriangleAlert size={20} />
          {isBusy ? 'Guardando...' : 'Confirmar No Venta'}
        </button>
      </footer>
    </article>
  );
}
