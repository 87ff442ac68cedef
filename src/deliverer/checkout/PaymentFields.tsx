/*
 * Lets the deliverer choose cash, transfer or both, enter the amounts and pick a bank for a
 * transfer. The payment belongs to the parent: each control passes up a complete new one, and the
 * fields shown follow from it. In it, null means that a method isn't used, while 0 means that it
 * is chosen with no amount yet.
 */
import { Check, CreditCard, Smartphone } from 'lucide-react';
import { useId } from 'react';
import { type Payment, paidAmount, toggleMethod } from '@/deliverer/checkout/checkoutPayment';
import { WholeNumberInput } from '@/deliverer/checkout/WholeNumberInput';
import home from '@/deliverer/home/DelivererHome.module.css';
import { formatDeviceAmount } from '@/deliverer/home/manifestFigures';
import styles from './Checkout.module.css';

/**
 * `method` is also the name of the field in `Payment`, so the same entry serves to read, toggle
 * and write the amount. `as const` keeps these names as literal types.
 */
const METHODS = [
  { method: 'cash', label: 'Efectivo', field: 'Monto efectivo', Icon: CreditCard, look: home.lime },
  {
    method: 'transfer',
    label: 'Transfer',
    field: 'Monto transferencia',
    Icon: Smartphone,
    look: styles.magenta,
  },
] as const;

/**
 * The first text is stored as the payment's bank, the second is only shown on the button.
 */
const BANKS = [
  ['NEQUI', 'Nequi'],
  ['DAVIPLATA', 'DaviP'],
  ['BANCOLOMBIA', 'Bancol'],
] as const;

export interface PaymentFieldsProps {
  payment: Payment;
  total: number;
  onChange(payment: Payment): void;
}

export function PaymentFields({ payment, total, onChange }: PaymentFieldsProps) {
  // Joined with the method it links each label to its input, and stays unique if the form is drawn
  // twice.
  const id = useId();
  // Tests for null, not for zero: emptying a field gives `Number('')`, which is 0, so the field
  // stays on screen, and 0 is shown as blank.
  const used = METHODS.filter(({ method }) => payment[method] !== null);
  // Must equal the total exactly for the "ok" pill: against 50000, both 40000 and 60000 show "no".
  // The pill only informs and blocks nothing here.
  const paid = paidAmount(payment);
  return (
    <>
      <fieldset className="field">
        <legend>Método de Pago</legend>
        <div className={styles.pair}>
          {METHODS.map(({ method, label, Icon, look }) => (
            <button
              key={method}
              type="button"
              className={payment[method] === null ? 'btn' : `btn ${look}`}
              aria-pressed={payment[method] !== null}
              onClick={() => onChange(toggleMethod(payment, method, total))}
            >
              <Icon aria-hidden="true" /> {label}
            </button>
          ))}
        </div>
      </fieldset>
      {used.length > 0 && (
        <>
          <div className={styles.pair}>
            {used.map(({ method, field }) => (
              <div key={method} className="field">
                <label htmlFor={id + method}>{field}</label>
                <WholeNumberInput
                  kind="pesos"
                  id={id + method}
                  value={payment[method] || ''}
                  onType={(pesos) => onChange({ ...payment, [method]: Number(pesos) })}
                />
              </div>
            ))}
          </div>
          <p className="num" role="status">
            <span className={paid === total ? 'pill ok' : 'pill no'}>
              Recaudo ingresado: {formatDeviceAmount(paid)}
            </span>
          </p>
        </>
      )}
      {payment.transfer !== null && (
        <fieldset className="field">
          <legend>Seleccione Banco:</legend>
          <div className={styles.pair}>
            {BANKS.map(([bank, label]) => (
              <button
                key={bank}
                type="button"
                className={bank === payment.bank ? `btn small ${styles.magenta}` : 'btn small'}
                aria-pressed={bank === payment.bank}
                onClick={() => onChange({ ...payment, bank })}
              >
                {bank === payment.bank && <Check aria-hidden="true" />}
                {label}
              </button>
            ))}
          </div>
        </fieldset>
      )}
    </>
  );
}
