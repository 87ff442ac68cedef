import { ChoiceField } from '@/controls/ChoiceField';
import { DatePickerButton } from '@/controls/DatePickerButton';
import { isDebt } from '@/finance/planning/instalmentPlan';
import {
  FREQUENCIES,
  hasAgreedCapital,
  hasTypedAmount,
  instalmentOf,
} from '@/finance/planning/obligationForm';
import type { ScheduledPaymentDue } from '@/finance/planning/scheduledPaymentDue';
import type { ObligationFormState } from '@/finance/planning/useObligationForm';
import { AmountField } from '@/finance/shared/AmountField';
import { Panel } from '@/finance/shared/Panel';
import { formatPesos, sumOf } from '@/finance/shared/pesos';
import styles from './planning.module.css';
import { RateField } from './RateField';

export interface ObligationTermsCardProps {
  form: ObligationFormState;
  /** Of every scheduled payment, in this month; undefined while they aren't known. */
  dues: readonly ScheduledPaymentDue[] | undefined;
}

export function ObligationTermsCard({ form, dues }: ObligationTermsCardProps) {
  const { draft, change, editedId, isBusy, isLoading } = form;
  const sumOfDues = (part: 'totalPendingAmount' | 'currentAmount') =>
    dues ? formatPesos(sumOf(dues, (due) => due[part])) : '—';
  return (
    <Panel
      title="2. Programación y valor"
      aside={
        <div className={styles.total}>
          <span>
            Total programado <b>{sumOfDues('totalPendingAmount')}</b>
          </span>
          <small>Pendiente del mes {sumOfDues('currentAmount')}</small>
        </div>
      }
    >
      <form
        className="form-grid"
        noValidate
        onSubmit={(event) => {
          event.preventDefault();
          form.save();
        }}
      >
        <label className="field whole">
          <span>Detalle</span>
          <input
            className="input"
            placeholder="Ej: Factura #123, contrato, referencia..."
            value={draft.observaciones}
            onChange={({ target }) => change({ observaciones: target.value })}
          />
        </label>
        <div className="field">
          <span>Fecha programada</span>
          <DatePickerButton
            fullWidth
            buttonLabel="Seleccionar fecha"
            value={draft.fechaProgramada}
            onChange={(fechaProgramada) => change({ fechaProgramada })}
          />
        </div>
        <ChoiceField
          label="Frecuencia"
          choices={FREQUENCIES}
          value={draft.frecuencia}
          onChange={(frecuencia) => change({ frecuencia })}
        />
        {isDebt(draft) && draft.modalidadPago !== 'SOLO_CAPITAL' && (
          <RateField
            key={editedId}
            rate={draft.tasaInteresMensual}
            onChange={(tasaInteresMensual) => change({ tasaInteresMensual })}
          />
        )}
        {hasAgreedCapital(draft) && (
          <AmountField
            label="Capital por cuota"
            amount={draft.capitalProgramado}
            onChange={(capitalProgramado) => change({ capitalProgramado })}
          />
        )}
        <AmountField
          label={isDebt(draft) ? 'Pago estimado' : 'Monto'}
          amount={instalmentOf(draft)}
          readOnly={!hasTypedAmount(draft)}
          onChange={(monto) => change({ monto })}
        />
        <div className={styles.decision}>
          <button className="btn primary" type="submit" disabled={isBusy || isLoading}>
            {editedId ? 'Guardar cambios' : 'Programar pago'}
          </button>
          {editedId && (
            <button
              className="btn"
              type="button"
              title="Cancelar edición"
              aria-label="Cancelar edición"
              disabled={isBusy}
              onClick={form.reset}
            >
              ✕
            </button>
          )}
        </div>
      </form>
    </Panel>
  );
}
