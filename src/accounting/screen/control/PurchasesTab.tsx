/*
 * Lists the received purchases beside the voucher that stands for each. Purchases and vouchers
 * come from separate lists, so the vouchers are first indexed by source and then looked up by
 * purchase id, both for the count in the heading and for each row. A purchase with a voucher gets
 * a button that opens it; one without gets a button that reprocesses the purchase to create a
 * draft.
 */
import { ControlMessage, NoAccessLine } from '@/accounting/screen/control/ControlMessage';
import { ControlTable } from '@/accounting/screen/control/ControlTable';
import {
  purchaseRows,
  purchaseVoucherState,
  sourceKey,
  vouchersBySource,
} from '@/accounting/screen/control/controlLists';
import {
  AmountCell,
  DayCell,
  NameCell,
  ReprocessButton,
} from '@/accounting/screen/control/OperationCells';
import { useAccountingScreen } from '@/accounting/screen/shell/accountingScreen';
import { useIsAwaited } from '@/controls/app/awaitedLists';
import { LoadingRows } from '@/controls/LoadingRows';
import styles from './Control.module.css';

/**
 * In the order of the cells below, after the tick column.
 */
const HEADINGS = ['Documento', 'Fecha', 'Proveedor', 'Valor', 'Detalle', 'Acción'];

export function PurchasesTab() {
  const { props, comprobantes, vouchers, control } = useAccountingScreen();
  // Read up here and not at the return, because a hook has to run in the same order on every
  // render.
  const isAwaited = useIsAwaited('purchases');
  const rows = purchaseRows(props.facturasCompra);
  const bySource = vouchersBySource(comprobantes);
  // Vouchers name this source `FACTURA_COMPRA`, while the operations of this screen call the same
  // purchase `COMPRA`; mixing the two would find no voucher.
  const voucherOf = (id: string) => bySource.get(sourceKey('FACTURA_COMPRA', id));
  // Counts over all received purchases, before search and date range, so the heading doesn't
  // change with the filters: 12 rows of which 9 have a voucher in any status read "9 de 12".
  const booked = rows.filter(({ id }) => voucherOf(id)).length;

  if (isAwaited) return <LoadingRows />;
  return (
    <>
      <p className="muted on-ground">{`Compras a proveedores · ${booked} de ${rows.length} con comprobante generado`}</p>
      <ControlMessage text={control.reconciliationMessage} />
      {props.puedeVerCompras ? (
        <ControlTable
          label="Compras"
          rows={rows}
          emptyText={
            props.facturasCompra.length === 0
              ? 'No hay facturas de compra cargadas en el ERP.'
              : 'No hay compras con los filtros actuales.'
          }
          headings={HEADINGS}
          tickLabelOf={({ id, record }) => `Seleccionar ${record.numeroFactura || id}`}
          cellsOf={({ id, day, record }) => {
            const voucher = voucherOf(id);
            // Without a voucher this still gives the pill "Sin borrador"; its `action` is then
            // empty and unused, since the reprocess button brings its own text.
            const { label, look, action } = purchaseVoucherState(voucher);
            return (
              <>
                <NameCell kind="COMPRA" id={id} name={record.numeroFactura || id} />
                <DayCell day={day} />
                <td>{record.proveedor || 'Proveedor'}</td>
                <AmountCell amount={record.total} />
                <td className={styles.wide}>
                  <div className={styles.detail}>
                    <span className="muted">Inventario + IVA · proveedores</span>
                    <span className={`pill ${look}`}>{label}</span>
                  </div>
                </td>
                <td className="cell-actions">
                  {voucher ? (
                    <button
                      className="btn small"
                      type="button"
                      onClick={() => vouchers.openVoucher(voucher)}
                    >
                      {action}
                    </button>
                  ) : (
                    <ReprocessButton
                      kind="COMPRA"
                      id={id}
                      text="Crear borrador"
                      runningText="Creando..."
                    />
                  )}
                </td>
              </>
            );
          }}
        />
      ) : (
        <NoAccessLine />
      )}
    </>
  );
}
