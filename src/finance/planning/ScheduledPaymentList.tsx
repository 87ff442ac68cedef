/*
 * Lists scheduled payments under a chosen filter and hands the wish to pay, edit or cancel one to
 * its parent. The due of each payment that is not cancelled is computed for the month around the
 * working date, and the filter decides on those amounts which rows stay. The same filter supplies
 * the message for an empty result. The component changes no record itself; new data reaches it
 * through its props.
 */
import { Pencil, Trash2 } from 'lucide-react';
import { useState } from 'react';
import { ChoiceField } from '@/controls/ChoiceField';
import { EmptyState } from '@/controls/EmptyState';
import { LoadingRows } from '@/controls/LoadingRows';
import { useWorkingDate } from '@/controls/useWorkingDate';
import { monthAround } from '@/core/calendar/periods';
import type { PagoProgramado } from '@/core/records/scheduledPaymentRecord';
import { dueStatusLabel } from '@/finance/planning/paymentRules';
import {
  computeScheduledPaymentDue,
  payableAmountOf,
  type ScheduledPaymentDue,
} from '@/finance/planning/scheduledPaymentDue';
import shared from '@/finance/shared/finance.module.css';
import { formatPesos } from '@/finance/shared/pesos';
import { WindowedTable } from '@/finance/shared/WindowedTable';
import styles from './planning.module.css';

/**
 * The keys are the filter values, the texts what the user chooses from. `Filter` derives from
 * them, so a key added here does not compile until FILTERS has its entry.
 */
const FILTER_NAMES = { MES: 'Compromisos del mes', VENCIDAS: 'Vencidas', TODAS: 'Todas' };
type Filter = keyof typeof FILTER_NAMES;

/**
 * `keeps` judges the due of the month and `none` is shown when nothing passes. A payment with 0 in
 * both amounts appears under TODAS alone.
 */
const FILTERS: Record<Filter, { keeps(due: ScheduledPaymentDue): boolean; none: string }> = {
  MES: { keeps: (due) => due.currentAmount > 0, none: 'No hay compromisos para este mes.' },
  VENCIDAS: { keeps: (due) => due.carryoverAmount > 0, none: 'No hay cuotas vencidas.' },
  TODAS: { keeps: () => true, none: 'No hay pagos programados.' },
};

export interface ScheduledPaymentListProps {
  payments: readonly PagoProgramado[];
  /**
   * Shows placeholder rows and holds back the empty message, so that data still on its way is not
   * reported as an empty list.
   */
  isLoading: boolean;
  onPay(payment: PagoProgramado): void;
  onEdit(payment: PagoProgramado): void;
  /**
   * Asks for the cancellation; the parent has it confirmed and carries it out.
   */
  onCancel(payment: PagoProgramado): void;
}

export function ScheduledPaymentList({
  payments,
  isLoading,
  onPay,
  onEdit,
  onCancel,
}: ScheduledPaymentListProps) {
  const [filter, setFilter] = useState<Filter>('MES');
  const today = useWorkingDate();
  const month = monthAround(today);
  // The state is tested apart from the filter, so cancelled payments stay out of TODAS too, whose
  // `keeps` accepts any due.
  const listed = payments.filter(
    (payment) =>
      payment.estado !== 'CANCELADO' &&
      FILTERS[filter].keeps(computeScheduledPaymentDue(payment, month.start, month.end)),
  );

  // Gives six cells, in step with `columns` and the headings below. The amount is what is payable
  // for the month or, when that is 0, the full `monto`: a payment of 100,000 with nothing left to
  // pay shows 100,000. A paid one loses its pay button but can still be edited or cancelled.
  const cellsOf = (payment: PagoProgramado) => {
    // Judged against the working day itself, whereas the amount in the row belongs to its month.
    const status = dueStatusLabel(payment, today);
    // Changes the button's text and style; both variants call onPay.
    const isPartial = payment.estado === 'PARCIAL';
    return (
      <>
        <td data-label="Fecha">{payment.fechaProgramada}</td>
        <td className="cell-name">{payment.beneficiario || 'Sin beneficiario'}</td>
        <td data-label="Cuenta">{payment.nombreCuentaContable || payment.concepto || '—'}</td>
        <td className="cell-state">
          <span className={`pill ${status.tone}`}>{status.text}</span>
        </td>
        <td className="cell-amount num">
          {formatPesos(payableAmountOf(payment, month) || payment.monto)}
        </td>
        <td className="cell-actions">
          <div className={styles.actions}>
            {payment.estado !== 'PAGADO' && (
              <button
                className={`btn small ${isPartial ? styles.payRest : styles.pay}`}
                type="button"
                onClick={() => onPay(payment)}
              >
                {isPartial ? 'Abonar' : 'Pagar'}
              </button>
            )}
            <button
              className="icon-btn"
              type="button"
              title="Editar"
              onClick={() => onEdit(payment)}
            >
              <Pencil aria-hidden="true" />
            </button>
            <button
              className="icon-btn danger"
              type="button"
              title="Eliminar"
              onClick={() => onCancel(payment)}
            >
              <Trash2 aria-hidden="true" />
            </button>
          </div>
        </td>
      </>
    );
  };

  // `key={filter}` mounts a new table for each filter, so state kept for the former rows, such as
  // a position in them, does not carry over.
  return (
    <section className="layout-stack-md">
      <div className={shared.tools}>
        <ChoiceField
          label="Filtrar lista"
          isBare
          choices={FILTER_NAMES}
          value={filter}
          onChange={setFilter}
        />
      </div>
      {isLoading && <LoadingRows />}
      {!isLoading && listed.length === 0 && (
        <EmptyState list={null} message={FILTERS[filter].none} />
      )}
      {listed.length > 0 && (
        <WindowedTable
          key={filter}
          label="Pagos programados"
          columns={6}
          rows={listed}
          cellsOf={cellsOf}
          headings={
            <>
              <th>Fecha</th>
              <th>Beneficiario</th>
              <th>Cuenta</th>
              <th>Vencimiento</th>
              <th className="num">Pendiente</th>
              <th className="num">Acciones</th>
            </>
          }
        />
      )}
    </section>
  );
}
