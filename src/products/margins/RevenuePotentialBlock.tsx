import type { LucideIcon } from 'lucide-react';
import { formatCOP } from '@/core/formatting/money';
import styles from './ProfitabilityView.module.css';

interface RevenuePotentialBlockProps {
  /** "Potencial de Ingresos Totales" when not given. */
  label?: string;
  /** Pesos. */
  amount: number;
  /** "Valor de venta estimado de todo el stock" when not given. */
  note?: string;
  icon: LucideIcon;
  onClick?(): void;
}

export function RevenuePotentialBlock(props: RevenuePotentialBlockProps) {
  const {
    label = 'Potencial de Ingresos Totales',
    amount,
    note = 'Valor de venta estimado de todo el stock',
    icon: Icon,
    onClick,
  } = props;
  const content = (
    <>
      <Icon aria-hidden="true" />
      <span>{label}</span>
      <b>{formatCOP(amount)}</b>
      <small>{note}</small>
    </>
  );
  return onClick ? (
    <button className={styles.potential} type="button" onClick={onClick}>
      {content}
    </button>
  ) : (
    <div className={styles.potential}>{content}</div>
  );
}
