/*
 * The fields of one line of a manual voucher: account with search, detail, debit and credit, and
 * third party. It holds no state of its own; each input sends the parent a patch with just the
 * fields that changed, and the new row comes back through the props. Fields that depend on each
 * other are changed in the same patch.
 */
import {
  formatAmountInput,
  type ManualLineDraft,
  parseAmountInput,
} from '@/accounting/screen/vouchers/manualVoucher';
import type { CuentaContable } from '@/accounting/services/accountingRecords';
import { ContactBeneficiaryField } from '@/clients/contact-field/ContactBeneficiaryField';
import type { Cliente } from '@/core/records/cliente';
import { foldText } from '@/core/text/foldText';
import { firstFilledText } from '@/core/text/trimmedText';
import styles from './ManualJournalEntryForm.module.css';

export interface ManualLineFieldsProps {
  /** The line's place in the form, from 1. */
  number: number;
  row: ManualLineDraft;
  accounts: CuentaContable[];
  contacts: Cliente[];
  canRemove: boolean;
  onChange(change: Partial<ManualLineDraft>): void;
  onRemove(): void;
}

/**
 * Sets the order of the groups in the account list. An account whose class is missing here would
 * not be offered at all.
 */
const ACCOUNT_CLASS_LABELS = [
  ['ACTIVO', 'Activos'],
  ['PASIVO', 'Pasivos'],
  ['PATRIMONIO', 'Patrimonio'],
  ['INGRESO', 'Ingresos'],
  ['GASTO', 'Gastos'],
  ['COSTO', 'Costos'],
  ['ORDEN', 'Cuentas de orden'],
] as const;

/**
 * The first item is the name of the row's field, used both to read the amount and as the key of
 * the patch.
 */
const SIDES = [
  ['valorDebito', 'Débito'],
  ['valorCredito', 'Crédito'],
] as const;

/**
 * Options for the account select, grouped by class. Inactive accounts and those that don't allow
 * posting are left out, even when chosen.
 */
function AccountOptions(props: { accounts: CuentaContable[]; search: string; chosenId: string }) {
  const search = foldText(props.search);
  // The chosen account stays in the list when the search doesn't match it, since otherwise the
  // select would have a value without an option. The search may match anywhere in code and name:
  // 35 finds both 4135 and 519535.
  const offered = props.accounts.filter(
    ({ id, code, name, active, allowsPosting }) =>
      active &&
      allowsPosting &&
      (id === props.chosenId || foldText(`${code} ${name}`).includes(search)),
  );
  return ACCOUNT_CLASS_LABELS.map(([accountClass, label]) => {
    const group = offered.filter((account) => account.accountClass === accountClass);
    // A class without a match gets no heading.
    return group.length === 0 ? null : (
      <optgroup key={accountClass} label={label}>
        {group.map(({ id, code, name }) => (
          <option key={id} value={id}>{`${code} · ${name}`}</option>
        ))}
      </optgroup>
    );
  });
}

/**
 * Choosing an account clears its search, which brings back the full list. Typing in the
 * third-party field empties thirdPartyId, so an id picked earlier can't stay behind with another
 * name; picking a contact sets both, taking the first filled of nit, codigo and id.
 */
export function ManualLineFields(props: ManualLineFieldsProps) {
  const { number, row, accounts, contacts, canRemove, onChange, onRemove } = props;
  // Amounts are parsed on each keystroke and formatted again from the row, so the input shows what
  // the row holds and not the raw text.
  return (
    <fieldset className={styles.line} aria-label={`Línea ${number}`}>
      <div className={`field ${styles.account}`}>
        <span>Cuenta contable</span>
        <input
          type="search"
          placeholder="Buscar"
          aria-label="Buscar cuenta"
          value={row.busquedaCuenta}
          onChange={({ target }) => onChange({ busquedaCuenta: target.value })}
        />
        <select
          aria-label="Cuenta contable"
          value={row.accountId}
          onChange={({ target }) => onChange({ accountId: target.value, busquedaCuenta: '' })}
        >
          <option value="">Seleccionar cuenta</option>
          <AccountOptions
            accounts={accounts}
            search={row.busquedaCuenta}
            chosenId={row.accountId}
          />
        </select>
      </div>
      <label className={`field ${styles.whole}`}>
        <span>Detalle</span>
        <input
          className="input"
          placeholder="Concepto de esta línea"
          value={row.description}
          onChange={({ target }) => onChange({ description: target.value })}
        />
      </label>
      {SIDES.map(([side, label]) => (
        <label key={side} className="field">
          <span>{label}</span>
          <input
            className="input num"
            inputMode="decimal"
            placeholder="0"
            value={formatAmountInput(row[side])}
            onChange={({ target }) => onChange({ [side]: parseAmountInput(target.value) })}
          />
        </label>
      ))}
      <fieldset className={`field ${styles.whole}`}>
        <legend>Tercero</legend>
        <ContactBeneficiaryField
          requireSearch
          showCreateButton={false}
          contactsSource={contacts}
          value={row.busquedaTercero}
          onChange={(busquedaTercero) => onChange({ busquedaTercero, thirdPartyId: '' })}
          onSelectContact={({ nombre_negocio, nombre, nit, codigo, id }) =>
            onChange({
              busquedaTercero: firstFilledText(nombre_negocio, nombre),
              thirdPartyId: firstFilledText(nit, codigo, id),
            })
          }
        />
      </fieldset>
      <button
        className={`btn small ${styles.whole}`}
        type="button"
        disabled={!canRemove}
        onClick={onRemove}
      >
        Quitar
      </button>
    </fieldset>
  );
}
