import { ChoiceField } from '@/controls/ChoiceField';
import type { Cliente } from '@/core/records/cliente';
import type { ObligationPaymentMode } from '@/core/records/scheduledPaymentRecord';
import { AccountingAccountSelect } from '@/finance/expenses/accounts/AccountingAccountSelect';
import { accountColorStyle } from '@/finance/expenses/accounts/accountColors';
import { ExpenseBeneficiaryField } from '@/finance/expenses/form/ExpenseBeneficiaryField';
import { isDebt } from '@/finance/planning/instalmentPlan';
import { DEBT_MODES, savingNoteOf } from '@/finance/planning/obligationForm';
import type { ObligationFormState } from '@/finance/planning/useObligationForm';
import { AmountField } from '@/finance/shared/AmountField';
import { Panel } from '@/finance/shared/Panel';
import { WALLET_CHOICES } from '@/finance/wallet/walletRecords';

const KINDS = {
  GASTO_OPERATIVO: 'Gasto o compromiso recurrente',
  DEUDA: 'Deuda u obligación financiera',
};

export interface ObligationPartyCardProps {
  form: ObligationFormState;
  contactsSource: Cliente[] | undefined;
}

export function ObligationPartyCard({ form, contactsSource }: ObligationPartyCardProps) {
  const { draft, options, account, change } = form;
  const accountLabel = isDebt(draft) ? 'Cuenta de la obligación' : 'Cuenta del gasto';
  const savingNote = savingNoteOf(draft);
  return (
    <Panel title="1. Beneficiario y contabilidad">
      <div className="form-grid">
        <ChoiceField
          label="Tipo de compromiso"
          choices={KINDS}
          value={draft.tipoObligacion}
          onChange={form.changeKind}
        />
        <ExpenseBeneficiaryField
          label="Beneficiario"
          value={draft.beneficiario}
          contactsSource={contactsSource}
          contactTypeOnly
          requireSearch
          showCreateButton={false}
          onChange={(beneficiario) => change({ beneficiario, beneficiarioContactoId: '' })}
          onSelectContact={({ id, codigo }) =>
            change({ beneficiarioContactoId: String(id || codigo) })
          }
        />
        <div className="field">
          <span>{accountLabel}</span>
          {options.length === 0 ? (
            <input
              className="input"
              aria-label={accountLabel}
              value="Cargando catálogo..."
              disabled
            />
          ) : (
            <AccountingAccountSelect
              cuentas={options}
              value={draft.codigoCuentaContable}
              ariaLabel={accountLabel}
              buttonStyle={account && accountColorStyle(account.color)}
              onChange={(codigoCuentaContable) => change({ codigoCuentaContable })}
            />
          )}
        </div>
        <div>
          <ChoiceField
            label="Billetera"
            choices={WALLET_CHOICES}
            value={draft.billetera}
            onChange={(billetera) => change({ billetera })}
          />
          {savingNote && <small className="muted">{savingNote}</small>}
        </div>
        {isDebt(draft) && (
          <>
            <AmountField
              label="Capital pendiente"
              amount={draft.capitalInicial}
              onChange={(capitalInicial) => change({ capitalInicial })}
            />
            <ChoiceField<ObligationPaymentMode>
              label="Modalidad"
              choices={DEBT_MODES}
              value={draft.modalidadPago}
              onChange={(modalidadPago) => change({ modalidadPago })}
            />
          </>
        )}
      </div>
    </Panel>
  );
}
