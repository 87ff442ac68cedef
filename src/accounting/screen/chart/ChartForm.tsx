/*
 * Shows the one form that creates a subaccount, renames an account or changes its colour. The
 * `kind` of the change picks the texts and the fields. The form keeps nothing itself: each edit
 * sends a whole new change to `onChange`, null cancels, and `onSubmit` leaves the saving to the
 * owner.
 */
import { natureLabel } from '@/accounting/screen/chart/accountTree';
import { ColorField, NameField, SubaccountFields } from '@/accounting/screen/chart/ChartFields';
import type { ChartChange } from '@/accounting/screen/chart/chartChanges';
import styles from './chart.module.css';

export interface ChartFormProps {
  form: ChartChange;
  isBusy: boolean;
  /** Null closes it. */
  onChange(form: ChartChange | null): void;
  onSubmit(): void;
}

/**
 * All three sets are built and `kind` picks one, so a new kind of change needs its entry here.
 */
function textsOf({ kind, account }: ChartChange) {
  const { code, name, accountClass } = account;
  return {
    subaccount: {
      title: 'Nueva subcuenta',
      line: [code, name, accountClass, natureLabel(account)].join(' · '),
      decision: 'Crear subcuenta',
      progress: 'Creando...',
    },
    name: {
      title: 'Editar nombre',
      line: `Cuenta ${code}; el código contable no cambiará.`,
      decision: 'Guardar nombre',
      progress: 'Guardando...',
    },
    color: {
      title: 'Color de la cuenta',
      line: `${code} · ${name}`,
      decision: 'Guardar color',
      progress: 'Guardando...',
    },
  }[kind];
}

/** It opens above the chart, which may be far from the pressed row. */
function bringIntoView(form: HTMLFormElement | null) {
  // React calls a ref again whenever it gets another function. This one lives outside the
  // component, so it runs when the form appears and, with null, when it goes; written inline it
  // would take the focus back at every keystroke.
  form?.scrollIntoView({ block: 'nearest' });
  // In a subaccount form the code is the first input, so the name is sought first. The colour form
  // has no name and falls back to its only input.
  const field = form?.querySelector<HTMLElement>('[name="name"]') ?? form?.querySelector('input');
  // The scroll above has already placed the form; a focus that scrolls too would move it again.
  field?.focus({ preventScroll: true });
}

export function ChartForm({ form, isBusy, onChange, onSubmit }: ChartFormProps) {
  const { title, line, decision, progress } = textsOf(form);
  // Only a rename is held back for a blank name; the button for a new subaccount stays enabled.
  const isBlank = form.kind === 'name' && !form.value.trim();
  return (
    <form
      ref={bringIntoView}
      className={styles.form}
      aria-label={title}
      onSubmit={(event) => {
        // Otherwise the browser would send the form itself and load the page anew.
        event.preventDefault();
        onSubmit();
      }}
    >
      <header>
        <h3>{title}</h3>
        <p className="muted">{line}</p>
      </header>
      {form.kind === 'subaccount' && (
        <SubaccountFields
          parentCode={form.account.code}
          draft={form.draft}
          onChange={(patch) => onChange({ ...form, draft: { ...form.draft, ...patch } })}
        />
      )}
      {form.kind === 'name' && (
        <NameField
          label="Nombre de la cuenta"
          value={form.value}
          onChange={(value) => onChange({ ...form, value })}
        />
      )}
      {form.kind === 'color' && (
        <ColorField
          label="Color identificador"
          value={form.value}
          onChange={(value) => onChange({ ...form, value })}
        />
      )}
      <footer>
        <button className="btn" type="button" disabled={isBusy} onClick={() => onChange(null)}>
          Cancelar
        </button>
        <button className="btn primary" type="submit" disabled={isBusy || isBlank}>
          {isBusy ? progress : decision}
        </button>
      </footer>
    </form>
  );
}
