/*
 * Lists the open balance of each third party on the accounts it is given. The names come from an
 * index built over contacts, orders, purchases, expenses and vouchers, and the amounts from the
 * voucher lines. The index is the costly half and depends on the record lists alone, so it is kept
 * apart from the sums, which follow the chosen group and period.
 */
import {
  buildThirdPartyIndex,
  computePartyBalances,
} from '@/accounting/screen/auxiliaries/thirdPartyIndex';
import { AmountCells } from '@/accounting/screen/shell/AmountCells';
import shared from '@/accounting/screen/shell/accounting.module.css';
import { LedgerTable } from '@/accounting/screen/shell/LedgerTable';
import type { ComprobanteContable, CuentaContable } from '@/accounting/services/accountingRecords';
import { useIsAwaited } from '@/controls/app/awaitedLists';
import { LoadingRows } from '@/controls/LoadingRows';
import type { Cliente } from '@/core/records/cliente';
import type { GastoGeneral } from '@/core/records/expenseRecord';
import type { Pedido } from '@/core/records/orderRecord';
import type { FacturaCompra } from '@/core/records/purchaseRecords';

/** The records that give third parties their names. */
export interface PartySources {
  contactos: Cliente[];
  pedidos: Pedido[];
  facturasCompra: FacturaCompra[];
  /** Empty until the control section has loaded them. */
  gastos: GastoGeneral[];
}

interface PartyBalancesProps extends PartySources {
  comprobantes: ComprobanteContable[];
  accounts: CuentaContable[];
  /**
   * Last day that counts; undefined sets no limit.
   */
  hasta: string | undefined;
  /**
   * With 1, debits of 500 and credits of 200 give 300; with -1 the same line gives -300.
   */
  sign: 1 | -1;
}

/** A hook of its own, so that another period or group doesn't build it again. */
function useThirdPartyIndex(props: PartyBalancesProps) {
  'use memo';
  // Take only the record lists out of the props here. Reading `hasta`, `accounts` or `sign` would
  // tie the kept index to them.
  const { contactos, pedidos, facturasCompra, gastos, comprobantes } = props;
  return buildThirdPartyIndex(contactos, pedidos, facturasCompra, gastos, comprobantes);
}

export function PartyBalances(props: PartyBalancesProps) {
  const { comprobantes, accounts, hasta, sign } = props;
  const index = useThirdPartyIndex(props);
  const rows = computePartyBalances(index, comprobantes, accounts, { hasta, sign });
  // Without them nobody has a name, and one party may stand here as two.
  const isAwaited = useIsAwaited('clients', 'orders', 'purchases');
  // With nothing open the heading goes too, even while names are awaited. Both early returns must
  // stay below the hooks, which React needs in the same order on each render.
  if (rows.length === 0) return null;
  if (isAwaited) return <LoadingRows />;
  return (
    <>
      <h2 className={`on-ground ${shared.heading}`}>Saldos por tercero</h2>
      <LedgerTable
        label="Saldos por tercero"
        texts={['Nombre', 'Identificación']}
        amounts={['Débitos', 'Créditos', 'Saldo']}
        rows={rows}
        cellsOf={({ nombre, identificacion, debitos, creditos, saldo }) => (
          <>
            <td className={shared.wide}>{nombre}</td>
            <td className={shared.code}>{identificacion}</td>
            <AmountCells amounts={[debitos, creditos, saldo]} />
          </>
        )}
      />
    </>
  );
}
