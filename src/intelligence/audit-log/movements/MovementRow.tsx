/*
 * Draws one movement as a table row and, while its timeline is open, a second row of full width
 * beneath it. It keeps no state of its own: `steps` tells whether the timeline is open, and clicks
 * go back to the table through the callbacks. When the table marks the row as the target of a
 * jump, an effect scrolls it into view.
 */
import { useEffect, useRef } from 'react';
import type { AuditCatalogMaps } from '@/intelligence/audit-log/auditCatalog';
import {
  movementKindLabel,
  movementOriginBadge,
  movementOriginLabel,
  movementProductName,
  signedUnits,
  stepDetail,
} from '@/intelligence/audit-log/movements/movementLabels';
import type { MovimientoInventario } from '@/intelligence/audit-log/movements/movementRecords';
import type { AuditColumn } from '@/intelligence/audit-log/table/AuditTable';
import { LongTextCell, UnfoldCell, WideRow } from '@/intelligence/audit-log/table/auditCells';
import { Badge } from '@/intelligence/audit-log/table/Badge';
import { Timeline } from '@/intelligence/audit-log/table/Timeline';
import { formatAuditDay, formatAuditTime } from '@/products/cost-audit/auditDates';
import styles from './Movements.module.css';

/**
 * The order must match the cells that `MovementRow` draws. The length is also the span of the
 * timeline row and of the day headers, so a new column needs its cell but no other number changed.
 */
export const MOVEMENT_COLUMNS: readonly AuditColumn[] = [
  { name: 'Fecha / Hora', width: 148 },
  { name: 'Tipo', width: 100 },
  { name: 'Origen', width: 156 },
  { name: 'Factura', width: 112 },
  { name: 'SKU / Producto' },
  { name: 'Cantidad', width: 76, isFigure: true },
  { name: 'Detalle', width: 264 },
  { name: 'Ver', width: 112 },
];

interface MovementRowProps {
  row: MovimientoInventario;
  maps: AuditCatalogMaps;
  /** Of its timeline; null while that is closed. */
  steps: readonly MovimientoInventario[] | null;
  /** A jump has just led here. */
  isTarget: boolean;
  onToggle(): void;
  /**
   * Gets the step chosen in the timeline, which may belong to another row than this one.
   */
  onJump(step: MovimientoInventario): void;
}

function drawStep(step: MovimientoInventario) {
  // Only `stockAntes` is tested, because the two stocks are filled together. The test is for
  // undefined and not for a falsy value, so a stock of 0 still prints, as in "0 -> 5".
  const { stockAntes, stockDespues } = step;
  return (
    <>
      <span className={styles.stepUnits} data-direction={step.direccion}>
        {signedUnits(step)}
      </span>
      <b>{step.referencia?.toUpperCase() ?? '-'}</b>
      <small>
        {movementOriginLabel(step)} · {movementKindLabel(step)}
      </small>
      <small>Usuario: {step.usuario}</small>
      <b>Stock: {stockAntes === undefined ? '-' : `${stockAntes} -> ${stockDespues}`}</b>
      <small title={stepDetail(step)}>{stepDetail(step)}</small>
    </>
  );
}

export function MovementRow({ row, maps, steps, isTarget, onToggle, onJump }: MovementRowProps) {
  const rowRef = useRef<HTMLTableRowElement>(null);
  // Effects run once the row is in the document, so a row that the jump itself has just unfolded
  // can be scrolled to as well. With `isTarget` as the only dependency, other renders do not pull
  // the page back to it.
  useEffect(() => {
    if (isTarget) rowRef.current?.scrollIntoView({ behavior: 'smooth', block: 'center' });
  }, [isTarget]);

  const origin = movementOriginBadge(row.origen);
  // `movementProductName` falls back to the code and then to a dash, just as this does. Comparing
  // the two below keeps a product without a name from showing its code twice.
  const sku = row.sku.trim() || '-';
  const name = movementProductName(row, maps);
  return (
    <>
      <tr ref={rowRef} className={styles.row} data-marked={isTarget}>
        <td>
          {formatAuditDay(row.timestamp)}
          <small>{formatAuditTime(row.timestamp)}</small>
        </td>
        <td data-direction={row.direccion}>
          {row.direccion === 'INGRESO' ? '↑ INGRESO' : '↓ SALIDA'}
        </td>
        <td>
          <Badge tone={origin.tone}>{origin.text}</Badge>
        </td>
        <td>{row.referencia ?? 'No disponible'}</td>
        <td>
          <b>{sku}</b>
          {name !== sku && ` ${name}`}
          <small>{row.presentacion}</small>
        </td>
        <td className="num" data-direction={row.direccion}>
          {signedUnits(row)}
        </td>
        <LongTextCell text={row.detalle} />
        <UnfoldCell
          isOpen={steps !== null}
          title="Ver/Ocultar línea de tiempo del ítem"
          onToggle={onToggle}
        />
      </tr>
      {steps && (
        <WideRow columns={MOVEMENT_COLUMNS.length}>
          <Timeline
            title={`Seguimiento inventario · SKU ${sku} · ${row.direccion}`}
            steps={steps}
            drawCard={drawStep}
            jump={{ title: 'Ir a este movimiento puntual', to: onJump }}
          />
        </WideRow>
      )}
    </>
  );
}
