/*
 * Reconciles the money collected on manifests with the cost of the merchandise for one chosen
 * period. The selected preset and the working date become a day range, and that range cuts the
 * manifest history down to rows. The same rows feed the totals in the tiles and the table below,
 * so both describe the same manifests. Manifests come from a hook with its own loading and error
 * flags, while orders and products arrive as props whose readiness is asked for separately. The
 * tiles wait for all of these, the table for the manifests alone.
 */
import { useState } from 'react';
import { useIsAwaited } from '@/controls/app/awaitedLists';
import { EmptyState } from '@/controls/EmptyState';
import { LoadFailure } from '@/controls/LoadFailure';
import { LoadingRows } from '@/controls/LoadingRows';
import { ScreenHeader } from '@/controls/ScreenHeader';
import { TabMenu } from '@/controls/TabMenu';
import { useWorkingDate } from '@/controls/useWorkingDate';
import { ViewIcon } from '@/controls/ViewIcon';
import { formatDay } from '@/core/formatting/dateFormats';
import { formatCOP } from '@/core/formatting/money';
import { toFiniteNumber } from '@/core/formatting/numbers';
import type { ManifiestoEntrega } from '@/core/records/manifestRecords';
import type { Pedido } from '@/core/records/orderRecord';
import type { Producto } from '@/core/records/producto';
import { useIsMobile } from '@/core/viewport/viewportStore';
import { useManifestHistory } from '@/dispatch/manifests/useManifestHistory';
import {
  type CashFlowPreset,
  computeCashFlowTotals,
  deliveredManifests,
  getCashFlowRange,
} from '@/finance/profitability/cashFlow';
import shared from '@/finance/shared/finance.module.css';
import { Panel } from '@/finance/shared/Panel';
import { WindowedTable } from '@/finance/shared/WindowedTable';
import { SummaryStatTile } from './SummaryStatTile';

export interface CashFlowViewProps {
  allPedidos: Pedido[];
  catalogo: Producto[];
}

/**
 * The ids have to be CashFlowPreset values, since a chosen tab goes straight into `setPreset`. `as
 * const` keeps them literal; without it they would widen to plain strings.
 */
const PERIODS = [
  { id: 'hoy', label: 'Hoy' },
  { id: 'mes_actual', label: 'Mes' },
  { id: 'mes_anterior', label: 'Mes Anterior' },
  { id: 'ano_actual', label: 'Año' },
  { id: 'ano_pasado', label: 'Año Pasado' },
] as const;

/**
 * Same order and number as the cells drawn by `cellsOf`; a new column also means raising `columns`
 * on the table.
 */
const HEADINGS = (
  <>
    <th>Manifiesto / Entregador</th>
    <th>Fecha</th>
    <th>Estado</th>
    <th className="num">Recaudo Total</th>
  </>
);

/**
 * A manifest without a number is shown by the last six characters of its id, so an id ending in
 * "x9876543" reads "N° 876543". The collected amount goes through `toFiniteNumber` before it is
 * formatted.
 */
const cellsOf = ({
  id,
  entregadorNombre,
  numeroManifiesto,
  fecha,
  estado,
  recaudoTotal,
}: ManifiestoEntrega) => (
  <>
    <td className="cell-name">
      {entregadorNombre || 'Sin Nombre'}
      <small className="muted">N° {numeroManifiesto || id.slice(-6)}</small>
    </td>
    <td data-label="Fecha">{formatDay(fecha, 'padded') || '-'}</td>
    <td className="cell-state">
      <span className={`pill ${estado === 'FINALIZADO' ? 'ok' : 'waiting'}`}>{estado}</span>
    </td>
    <td className="cell-amount num">{formatCOP(toFiniteNumber(recaudoTotal))}</td>
  </>
);

export function CashFlowView({ allPedidos, catalogo }: CashFlowViewProps) {
  const isAwaited = useIsAwaited('orders', 'products');
  const [preset, setPreset] = useState<CashFlowPreset>('hoy');
  const isNarrow = useIsMobile(769);
  const today = useWorkingDate();
  // The period is applied here, after loading, so a history cut short would drop rows and lower
  // the totals without any sign of it.
  const { manifiestos, cargando, error } = useManifestHistory({
    habilitado: true,
    requiereColeccionCompleta: true,
    calcularResumenExacto: false,
  });
  // Worked out at each render from the preset and the working date, so a change of either needs no
  // effect and leaves no stale copy in state.
  const rows = deliveredManifests(manifiestos, getCashFlowRange(preset, today));
  const totals = computeCashFlowTotals(rows, allPedidos, catalogo);

  // Gives the value and note that are spread into a tile. The error is tested first, so a failed
  // load shows a dash instead of a sum over missing manifests, and a load under way shows "…"
  // instead of a zero that looks real.
  const figure = (amount: number, note: string) => {
    if (error) return { value: '—' };
    return cargando || isAwaited
      ? { value: '…', note: 'Sincronizando período completo' }
      : { value: formatCOP(amount), note };
  };
  // Emptiness is tested last: before the history is in, an empty list means "not known yet", and
  // the message that there are no manifests would be false.
  const drawList = () => {
    if (error) return <LoadFailure message={error} />;
    if (cargando) return <LoadingRows label="Sincronizando manifiestos completos…" />;
    if (rows.length === 0)
      return <EmptyState list={null} message="No hay manifiestos para el rango seleccionado." />;
    // The key ties the table to the preset. Picking another period makes React mount a new table,
    // so nothing the old one kept in its state carries over to the new rows.
    return (
      <WindowedTable
        key={preset}
        label="Manifiestos"
        headings={HEADINGS}
        columns={4}
        rows={rows}
        cellsOf={cellsOf}
      />
    );
  };

  // The profit tile turns to 'danger' below zero; a profit of exactly zero stays 'moving'. With
  // 200,000 collected and 150,000 of cost, the profit is 50,000 and its note reads "Utilidad:
  // 25.0%".
  return (
    <div className="view-container layout-page">
      <ScreenHeader
        icon={<ViewIcon name="FLUJO_DE_CAJA" />}
        color="#059669"
        title="Flujo de Caja Diario"
        subtitle={
          isNarrow ? 'Conciliación de recaudo' : 'Conciliación de Recaudo vs Costo de Mercancía'
        }
        hasTabs
      >
        <TabMenu<CashFlowPreset>
          tabs={PERIODS}
          active={preset}
          onSelect={setPreset}
          label="Periodo"
        />
      </ScreenHeader>
      <div className={shared.columns}>
        <SummaryStatTile
          label="Ingresos - Recaudo Real"
          tone="success"
          isHighlighted
          {...figure(totals.ingresosReales, `Entregas Efectivas: ${totals.entregasEfectivas}`)}
        />
        <SummaryStatTile
          label="Costo Mercancía"
          tone="warning"
          isHighlighted
          {...figure(totals.costoMercancia, 'Costo de lo entregado')}
        />
        <SummaryStatTile
          label="Utilidad Bruta"
          tone={totals.utilidadBruta < 0 ? 'danger' : 'moving'}
          isHighlighted
          {...figure(totals.utilidadBruta, `Utilidad: ${totals.porcentajeUtilidad.toFixed(1)}%`)}
        />
      </div>
      <Panel title="Registro de Entregas">{drawList()}</Panel>
    </div>
  );
}
