/*
 * Shows the delivery indicators of a chosen period, with a summary and a day-by-day log as tabs.
 * useLogisticsReport supplies the range, the loading state and the figures; the components here
 * lay them out and send range changes back to it. Cards and summary read the same kpis object, so
 * figures shown in both places agree.
 */
import { Truck } from 'lucide-react';
import { useState } from 'react';
import { DateRangePickerButton } from '@/controls/DateRangePickerButton';
import { LoadFailure } from '@/controls/LoadFailure';
import { LoadingRows } from '@/controls/LoadingRows';
import { ScreenHeader } from '@/controls/ScreenHeader';
import { TabMenu } from '@/controls/TabMenu';
import { formatCOP } from '@/core/formatting/money';
import type { Pedido } from '@/core/records/orderRecord';
import { ProgressBar } from '@/deliverer/home/ProgressBar';
import { FigureCard } from '@/deliverer/reports/FigureCard';
import type { DeliveryKpiSummary } from '@/deliverer/reports/logistics/deliveryKpis';
import { TrackingLogTab } from '@/deliverer/reports/logistics/TrackingLogTab';
import { DATE_PRESETS } from '@/deliverer/reports/logistics/trackingEvents';
import {
  type LogisticsReport,
  useLogisticsReport,
} from '@/deliverer/reports/logistics/useLogisticsReport';
import styles from '@/deliverer/reports/Reports.module.css';

export interface LogisticaSatisfaccionProps {
  allPedidos: readonly Pedido[];
}

/** Screen LOGISTICA_SATISFACCION of the reports hub. */
export function LogisticaSatisfaccion({ allPedidos }: LogisticaSatisfaccionProps) {
  // The single report object is shared by the range bar, the cards and the log, so a new range
  // reaches them together.
  const report = useLogisticsReport(allPedidos);
  // Kept above the conditional content, so the chosen tab survives while a reload hides the tabs.
  const [tab, setTab] = useState<'RESUMEN' | 'BITACORA'>('RESUMEN');
  // The range bar stands outside the conditions: the period can still be changed during loading or
  // after a failure. Cards and tabs need both to be absent, so figures of an unfinished read are
  // not shown. The number on the log tab counts days, not events.
  return (
    <div className="global-view-container layout-page">
      <ScreenHeader
        icon={<Truck />}
        color="#1e40af"
        title="Logística y Satisfacción"
        subtitle="KPIs de entregas y experiencia del cliente"
      />
      <RangeBar report={report} />
      {report.isLoading && <LoadingRows label="Cargando datos..." />}
      {report.failure && <LoadFailure message={report.failure} onRetry={report.retry} />}
      {!report.isLoading && !report.failure && (
        <>
          <IndicatorCards kpis={report.kpis} />
          <TabMenu<typeof tab>
            tabs={[
              { id: 'RESUMEN', label: 'Resumen' },
              { id: 'BITACORA', label: `Bitacora (${report.days.length} dias)` },
            ]}
            active={tab}
            onSelect={setTab}
          />
          {tab === 'RESUMEN' ? (
            <PeriodSummary kpis={report.kpis} />
          ) : (
            <TrackingLogTab report={report} />
          )}
        </>
      )}
    </div>
  );
}

/**
 * Keeps no state of its own. The dates and the pressed preset both come from the report, so the
 * picker and the buttons cannot hold differing ranges.
 */
function RangeBar({ report }: { report: LogisticsReport }) {
  // changeRange receives just the end that was edited, as in { start }, and leaves combining it
  // with the other end to the report. The picker counts as active as soon as one end is filled, so
  // a range open on one side is marked too.
  const { range, preset, changeRange, applyDatePreset } = report;
  return (
    <div className="layout-stack-sm">
      <div className="layout-toolbar">
        <DateRangePickerButton
          start={range.start}
          end={range.end}
          active={Boolean(range.start || range.end)}
          onChangeStart={(start) => changeRange({ start })}
          onChangeEnd={(end) => changeRange({ end })}
        />
        <div className={styles.presets}>
          {DATE_PRESETS.map(({ label, period }) => (
            <button
              key={period}
              type="button"
              className={period === preset ? 'btn small secondary' : 'btn small'}
              aria-pressed={period === preset}
              onClick={() => applyDatePreset(period)}
            >
              {label}
            </button>
          ))}
        </div>
      </div>
      <small className="muted on-ground">Conectado con el modulo de entregas</small>
    </div>
  );
}

/**
 * Sets each main figure beside a related one, such as effectiveness beside the failure rate.
 * Percentages and averages are printed as they arrive; rounding them is left to whoever computes
 * the kpis.
 */
function IndicatorCards({ kpis }: { kpis: DeliveryKpiSummary }) {
  // The bar needs a number, so the effectiveness is converted for it: a text of 87.5 gives a bar
  // of 87.5 and the label 87.5%. The &nbsp; after Trans: keeps the space that JSX would drop at
  // the line break.
  return (
    <div className={styles.figureCards}>
      <FigureCard label="Operaciones" value={kpis.totalManifiestos}>
        <p>{kpis.entregasFinalizadas} entregas</p>
      </FigureCard>
      <FigureCard label="Efectividad" value={`${kpis.efectividadPromedio}%`}>
        <ProgressBar percent={Number(kpis.efectividadPromedio)} />
        <p>Falla: {kpis.tasaFalla}%</p>
      </FigureCard>
      <FigureCard label="Recaudo Total" value={formatCOP(kpis.totalRecaudo)}>
        <p>
          Efec: {formatCOP(kpis.totalRecaudoEfectivo)} | Trans:&nbsp;
          {formatCOP(kpis.totalRecaudoTransferencia)}
        </p>
      </FigureCard>
      <FigureCard label="Calidad NPS" value={`${kpis.npsPromedio} / 5`}>
        <p>Satisfacción: {kpis.porcentajeSatisfaccion}%</p>
      </FigureCard>
      <FigureCard label="Pedidos" value={kpis.totalPedidosGestionados}>
        <p>{kpis.pedidosFallidos} con falla</p>
      </FigureCard>
      <FigureCard label="Tiempo Prom." value={`${kpis.tiempoPromedioHoras}h`}>
        <p>Por entrega</p>
      </FigureCard>
    </div>
  );
}

/**
 * Repeats the main figures as plain labelled tiles, without bars or secondary values.
 */
function PeriodSummary({ kpis }: { kpis: DeliveryKpiSummary }) {
  // The labels serve as object keys and as React keys, so they must differ. Object.entries keeps
  // the written order for such text keys; a label made of digits alone would move to the front.
  const tiles = {
    'Manifiestos Creados': kpis.totalManifiestos,
    'Entregas Completadas': kpis.entregasFinalizadas,
    'Entregas Fallidas': kpis.pedidosFallidos,
    'Recaudo Efectivo': formatCOP(kpis.totalRecaudoEfectivo),
    'Recaudo Transferencia': formatCOP(kpis.totalRecaudoTransferencia),
    'Satisfacción promedio': `${kpis.porcentajeSatisfaccion}%`,
  };
  return (
    <section className="layout-stack-md">
      <h2 className="card-title on-ground">Resumen del Periodo</h2>
      <div className={styles.figureCards}>
        {Object.entries(tiles).map(([label, value]) => (
          <p key={label} className="seguimiento-item">
            {label} <strong>{value}</strong>
          </p>
        ))}
      </div>
    </section>
  );
}
