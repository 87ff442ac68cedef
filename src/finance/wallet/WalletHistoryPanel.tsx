import { ArrowLeftRight } from 'lucide-react';
import { useState } from 'react';
import { EmptyState } from '@/controls/EmptyState';
import { formatDay } from '@/core/formatting/dateFormats';
import { usePermissions } from '@/core/permissions/usePermissions';
import { WALLET_STYLES } from '@/finance/expenses/list/walletLooks';
import shared from '@/finance/shared/finance.module.css';
import { Panel } from '@/finance/shared/Panel';
import { formatPesos } from '@/finance/shared/pesos';
import { WindowedTable } from '@/finance/shared/WindowedTable';
import { readWalletId, type WalletHistoryRow } from '@/finance/wallet/walletRecords';
import { changeRowWallet } from '@/finance/wallet/walletService';
import { WalletChoiceDialog } from './WalletChoiceDialog';
import styles from './wallet.module.css';

const PURPOSES = {
  COSTOS: 'Costo de mercancia y proveedores',
  UTILIDAD: 'Gastos y utilidad operativa',
  AHORROS: 'Fondo de ahorro',
};

export function WalletHistoryPanel({ rows }: { rows: readonly WalletHistoryRow[] }) {
  const mayMoveExpenses = usePermissions().has('gastos:cambiar_billetera');
  const [inDialog, setInDialog] = useState<WalletHistoryRow | null>(null);

  const cellsOf = (row: WalletHistoryRow) => {
    const wallet = readWalletId(row.wallet);
    const isIncome = row.tipo === 'INGRESO';
    const isMovable =
      row.source === 'MANUAL' || (row.sourceDocType === 'GASTO_GENERAL' && mayMoveExpenses);
    return (
      <>
        <td className="cell-state">
          {formatDay(row.fecha, { followsDevice: true }) || '-'}
          <small>
            <b style={{ color: wallet && WALLET_STYLES[wallet].color }}>{row.wallet}</b>
            {row.source === 'AUTO' && <span className="muted"> · AUTO</span>}
          </small>
        </td>
        <td className={`cell-name ${styles.description}`} title={row.descripcion}>
          {row.descripcion}
        </td>
        <td className="cell-amount num">
          <span
            className={isIncome ? shared.gain : shared.loss}
          >{`${isIncome ? '+' : '-'} ${formatPesos(row.monto)}`}</span>
        </td>
        <td className="cell-actions">
          {isMovable && (
            <button
              className="icon-btn"
              type="button"
              title="Cambiar billetera"
              onClick={() => setInDialog(row)}
            >
              <ArrowLeftRight aria-hidden="true" />
            </button>
          )}
        </td>
      </>
    );
  };

  return (
    <Panel title="Historial de Transacciones">
      {rows.length === 0 ? (
        <EmptyState list={null} message="Sin movimientos registrados" />
      ) : (
        <WindowedTable
          label="Movimientos"
          columns={4}
          rows={rows}
          cellsOf={cellsOf}
          headings={
            <>
              <th>Fecha / Billetera</th>
              <th>Descripcion</th>
              <th className="num">Monto</th>
              <th aria-label="Acciones" />
            </>
          }
        />
      )}
      {inDialog && (
        <WalletChoiceDialog
          subtitle={inDialog.descripcion}
          purposes={PURPOSES}
          present={readWalletId(inDialog.wallet)}
          failureText="Error al actualizar billetera"
          onSave={(wallet) => changeRowWallet(inDialog, wallet)}
          onClose={() => setInDialog(null)}
        />
      )}
    </Panel>
  );
}
