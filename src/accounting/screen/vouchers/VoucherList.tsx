import { VoucherRow } from '@/accounting/screen/vouchers/VoucherRow';
import type { VoucherGroup } from '@/accounting/screen/vouchers/voucherGroups';
import styles from './vouchers.module.css';

export interface VoucherListProps {
  groups: VoucherGroup[];
  selectedId: string | undefined;
  onSelect(id: string): void;
}

export function VoucherList({ groups, selectedId, onSelect }: VoucherListProps) {
  return (
    <div className={styles.list}>
      <div className={styles.heads} aria-hidden="true">
        <span>N.º</span>
        <span>Nombre</span>
        <span>Fecha</span>
        <span>Tipo</span>
        <span>Estado</span>
        <span className="num">Débito</span>
        <span className="num">Crédito</span>
      </div>
      <ul>
        {groups.map((group) => (
          <li key={group.id}>
            {group.esEntrega && (
              <p className={styles.delivery}>
                <span className="cut">{`Pedido ${group.sourceId}`}</span>
                <span className="badge">{group.etiquetaRelacion}</span>
              </p>
            )}
            {group.comprobantes.map((voucher) => (
              <VoucherRow
                key={voucher.id}
                voucher={voucher}
                isSelected={voucher.id === selectedId}
                onSelect={onSelect}
              />
            ))}
          </li>
        ))}
      </ul>
    </div>
  );
}
