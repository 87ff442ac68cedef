import { PAYMENT_ACCOUNT_NAMES } from '@/accounting/screen/configuration/useCompanyConfiguration';
import shared from '@/accounting/screen/shell/accounting.module.css';
import { useAccountingScreen } from '@/accounting/screen/shell/accountingScreen';
import styles from './configuration.module.css';

const CODES = ['1105', '1110'] as const;

export function PaymentAccountCard() {
  const { capabilities, configuration, configurationMessage } = useAccountingScreen();
  const { paymentAccount, setPaymentAccount, savingPaymentAccount, savePaymentAccount } =
    configuration;
  const { canConfigureAutomation } = capabilities;
  return (
    <section className={`card ${shared.panel} ${styles.payment}`}>
      <p>Contrapartida automática para gastos y pagos del ERP.</p>
      <fieldset className="field">
        <legend>Cuenta de salida</legend>
        <div className={styles.options}>
          {CODES.map((code) => (
            <button
              key={code}
              className="btn small"
              type="button"
              aria-pressed={code === paymentAccount}
              disabled={!canConfigureAutomation || savingPaymentAccount}
              onClick={() => setPaymentAccount(code)}
            >
              {`${code} · ${PAYMENT_ACCOUNT_NAMES[code]}`}
            </button>
          ))}
        </div>
      </fieldset>
      {canConfigureAutomation && (
        <button
          className={`btn primary ${styles.decision}`}
          type="button"
          disabled={!paymentAccount || savingPaymentAccount}
          onClick={savePaymentAccount}
        >
          {savingPaymentAccount ? 'Guardando...' : 'Guardar'}
        </button>
      )}
      <p className={shared.message} role="status">
        {configurationMessage}
      </p>
    </section>
  );
}
