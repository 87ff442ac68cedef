/*
 * A card that opens into a form for a manual voucher and creates it as a draft. All input lives in
 * one draft object; totals and the open-period check are worked out from it on each render.
 * Creating goes through planManualVoucher, which returns either a refusal to show or the voucher
 * to send, and after success the form resets and tells the parent.
 */
import { Plus } from 'lucide-react';
import { useState } from 'react';
import { failureText } from '@/accounting/screen/shell/accountingTexts';
import { ManualLineFields } from '@/accounting/screen/vouchers/ManualLineFields';
import {
  changeLine,
  emptyManualLine,
  findOpenPeriod,
  formTotals,
  type ManualLineDraft,
  type ManualVoucherDraft,
  NO_OPEN_PERIOD,
  planManualVoucher,
  withEmptyLine,
} from '@/accounting/screen/vouchers/manualVoucher';
import { createManualJournalEntry } from '@/accounting/services/accountingOperations';
import type { CuentaContable, PeriodoContable } from '@/accounting/services/accountingRecords';
import { DatePickerButton } from '@/controls/DatePickerButton';
import { useAction } from '@/controls/useAction';
import { useAttemptId } from '@/controls/useAttemptId';
import { useTurnOfDay } from '@/controls/useWorkingDate';
import { todayBogotaISODate } from '@/core/calendar/bogotaDate';
import { formatCount } from '@/core/formatting/numberFormats';
import type { Cliente } from '@/core/records/cliente';
import styles from './ManualJournalEntryForm.module.css';

export interface ManualJournalEntryFormProps {
  companyId: string;
  cuentas: CuentaContable[];
  periodos: PeriodoContable[];
  contactsSource: Cliente[];
  puedeCrear: boolean;
  /** Awaited; the voucher exists already. */
  onCreado(comprobanteId: string): Promise<void>;
}

/**
 * A function, so that the date is today's each time a draft starts, both on mount and after a
 * voucher is created.
 */
const newDraft = (): ManualVoucherDraft => ({
  date: todayBogotaISODate(),
  description: '',
  rows: [emptyManualLine(1), emptyManualLine(2)],
});

export function ManualJournalEntryForm(props: ManualJournalEntryFormProps) {
  const { companyId, cuentas, periodos, contactsSource, puedeCrear, onCreado } = props;
  const [isOpen, setIsOpen] = useState(false);
  const [draft, setDraft] = useState(newDraft);
  const [message, setMessage] = useState('');
  const { isBusy, run } = useAction();
  const attempt = useAttemptId();
  // Moves an untouched draft on to the new day. Only the description decides this: once it has
  // text the date stays, and without it the date is replaced while the rows are kept.
  useTurnOfDay(() => {
    if (!draft.description) setDraft({ ...draft, date: todayBogotaISODate() });
  });
  // Must stay below the hooks: React needs the same hooks on every render, even if puedeCrear
  // changes.
  if (!puedeCrear) return null;

  const totals = formTotals(draft.rows);
  // Follows the date in the draft, so picking another date can enable or disable the create button
  // at once.
  const hasOpenPeriod = findOpenPeriod(periodos, draft.date) !== undefined;
  // Works on the latest rows, not those of the last render, so several changes made before the
  // next render build on each other instead of overwriting one another.
  const changeRows = (change: (rows: ManualLineDraft[]) => ManualLineDraft[]) =>
    setDraft((last) => ({ ...last, rows: change(last.rows) }));

  // The order matters. A refusal stops before anything is sent. If the request fails, the lines
  // after it don't run, so the draft stays filled in and the attempt unsettled for another try.
  const create = async () => {
    const plan = planManualVoucher(draft, cuentas, periodos);
    // Also clears the message of an earlier try once the plan goes through.
    setMessage('refusal' in plan ? plan.refusal : '');
    if ('refusal' in plan) return;
    const { voucher } = plan;
    const created = await createManualJournalEntry(companyId, attempt.take(voucher), voucher);
    attempt.settle();
    // Reset before onCreado is awaited, because the voucher exists by now: if that callback fails,
    // the same draft isn't left in the form to be sent again.
    setDraft(newDraft());
    setIsOpen(false);
    await onCreado(created.comprobanteId);
  };
  // Turns a failure into the text of the alert line, with a general sentence to fall back on.
  const tell = (error: unknown) =>
    setMessage(failureText(error, 'No fue posible crear el borrador manual.'));

  // Lines are matched by id, not by place, so removing one leaves the others' input alone while
  // their numbers close up. Removal is offered from three lines on, which keeps at least two. In
  // the alert line a missing open period takes precedence over message while the form is open.
  return (
    <section className={`card ${styles.card}`} aria-label="Comprobante manual">
      <header>
        <div>
          <strong>Comprobante manual</strong>
          <p className="muted">Registra ajustes contables manuales.</p>
        </div>
        <button
          className="btn small"
          type="button"
          aria-expanded={isOpen}
          onClick={() => {
            // Closing hides the fields but keeps the draft, so opening again shows what was typed;
            // only the message is dropped.
            setIsOpen(!isOpen);
            setMessage('');
          }}
        >
          {isOpen ? 'Cerrar' : 'Nuevo ajuste'}
        </button>
      </header>
      {isOpen && (
        <>
          <fieldset className={styles.fields} disabled={isBusy}>
            <div className={styles.head}>
              <fieldset className="field">
                <legend>Fecha</legend>
                <DatePickerButton
                  showCalendarIcon
                  fullWidth
                  align="left"
                  buttonLabel="Seleccionar fecha"
                  value={draft.date}
                  onChange={(date) => setDraft({ ...draft, date })}
                />
              </fieldset>
              <label className="field">
                <span>Descripción</span>
                <input
                  className="input"
                  placeholder="Ej. Registro de capital inicial"
                  value={draft.description}
                  onChange={({ target }) => setDraft({ ...draft, description: target.value })}
                />
              </label>
            </div>
            {draft.rows.map((row, place) => (
              <ManualLineFields
                key={row.id}
                number={place + 1}
                row={row}
                accounts={cuentas}
                contacts={contactsSource}
                canRemove={draft.rows.length > 2}
                onChange={(change) =>
                  changeRows((rows) =>
                    rows.map((one) => (one.id === row.id ? changeLine(one, change) : one)),
                  )
                }
                onRemove={() => changeRows((rows) => rows.filter(({ id }) => id !== row.id))}
              />
            ))}
          </fieldset>
          <footer>
            <button
              className="btn small"
              type="button"
              disabled={isBusy}
              onClick={() => changeRows(withEmptyLine)}
            >
              <Plus aria-hidden="true" />
              Agregar línea
            </button>
            <p className={styles.totals}>
              <span>{`Débitos: $${formatCount(totals.debit)}`}</span>
              <span>{`Créditos: $${formatCount(totals.credit)}`}</span>
              <strong className={totals.isBalanced ? undefined : styles.wrong}>
                {`Diferencia: $${formatCount(totals.difference)}`}
              </strong>
            </p>
            <button
              className="btn primary"
              type="button"
              disabled={isBusy || !totals.isBalanced || !hasOpenPeriod}
              onClick={() => run(create, tell)}
            >
              {isBusy ? 'Creando...' : 'Crear borrador'}
            </button>
          </footer>
        </>
      )}
      <p className={`${styles.wrong} ${styles.message}`} role="alert">
        {isOpen && !hasOpenPeriod ? NO_OPEN_PERIOD : message}
      </p>
    </section>
  );
}
