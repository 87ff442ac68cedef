import { Banknote, FileText, ShoppingCart, Truck } from 'lucide-react';
import { humanizeCode } from '@/accounting/screen/shell/accountingTexts';
import { voucherNumber } from '@/accounting/screen/statements/generalLedger';
import { formatVoucherTotal } from '@/accounting/screen/vouchers/voucherTotal';
import type { ComprobanteContable } from '@/accounting/services/accountingRecords';
import styles from './vouchers.module.css';

export interface VoucherRowProps {
  voucher: ComprobanteContable;
  isSelected: boolean;
  onSelect(id: string): void;
}

const TYPE_ICONS = new Map([
  ['REMISION', <Truck key="icon" aria-hidden="true" />],
  ['RECAUDO', <Banknote key="icon" aria-hidden="true" />],
  ['FACTURA_COMPRA', <ShoppingCart key="icon" aria-hidden="true" />],
]);

const STATE_LOOKS: Partial<Record<string, string>> = {
  BORRADOR: 'scheduled',
  CONTABILIZADO: 'ok',
  BLOQUEADO: 'no',
};

export function VoucherRow({ voucher, isSelected, onSelect }: VoucherRowProps) {
  const { id, description, date, sourceType } = voucher;
  const number = voucherNumber(voucher);
  const state = voucher.bloqueado ? 'BLOQUEADO' : voucher.status;
  return (
    <button
      className={styles.row}
      type="button"
      aria-pressed={isSelected}
      onClick={() => onSelect(id)}
    >
      <span className="cut" title={number}>
        {number}
      </span>
      <strong className="cut" title={description}>
        {description}
      </strong>
      <span>{date || '—'}</span>
      <span className="with-icon">
        {TYPE_ICONS.get(sourceType) ?? <FileText aria-hidden="true" />}
        <span className="cut">{humanizeCode(sourceType).toLowerCase()}</span>
      </span>
      <span>
        <span className={`pill ${STATE_LOOKS[state] ?? ''}`}>{humanizeCode(state)}</span>
      </span>
      <strong className="num">{formatVoucherTotal(voucher, 'debit')}</strong>
      <span className="num">{formatVoucherTotal(voucher, 'credit')}</span>
    </button>
  );
}
