/*
 * Shows the tracking events of the range as one collapsible card per day. Deliverer names are read
 * separately, and amounts come from the manifests and order data of the report; both are bound
 * into the column definitions that the day tables share. Which days are open, and the deletion of
 * a day, are handled by the report, not here.
 */
import { ChevronRight, Trash2 } from 'lucide-react';
import { EmptyState } from '@/controls/EmptyState';
import { useRead } from '@/controls/useRead';
import { formatMoment } from '@/core/formatting/dateFormats';
import { formatCOP } from '@/core/formatting/money';
import type { RegistroRastreo } from '@/core/records/manifestRecords';
import { normalizeStatusCode } from '@/core/text/foldText';
import { toTrimmedText } from '@/core/text/trimmedText';
import {
  embeddedAmounts,
  eventAmounts,
  type LogAmounts,
} from '@/deliverer/reports/logistics/logAmounts';
import { loadDelivererNames } from '@/deliverer/reports/logistics/trackingLogServices';
import {
  formatTrackingEventText,
  manifestLookups,
  resolveEventDeliverer,
  type TrackingLookups,
} from '@/deliverer/reports/logistics/trackingText';
import type { LogisticsReport } from '@/deliverer/reports/logistics/useLogisticsReport';
import styles from '@/deliverer/reports/Reports.module.css';
import { type ReportColumn, ReportTable } from '@/deliverer/reports/ReportTable';

/** Label and class of the pill. */
const MILESTONES = new Map([
  ['ASIGNADO_ENTREGADOR', ['Inicio Ruta', 'moving']],
  ['EN_TRANSITO', ['En Camino', 'scheduled']],
  ['ENTREGA_FALLIDA', ['Intento Fallido', 'no']],
  ['NO_ENTREGADO', ['Intento Fallido', 'no']],
  ['FINALIZADO', ['Entregado Total', 'ok']],
  ['DEVOLUCION_PARCIAL', ['Entrega Parcial', 'waiting']],
  ['REPROGRAMADO', ['Reprogramado', 'waiting']],
  ['ANULADO', ['Anulado', 'no']],
  ['RECHAZADO', ['Anulado', 'no']],
  ['NOVEDAD', ['Novedad', 'waiting']],
]);

/**
 * Stands in until the names are read, so the table can appear before them.
 */
const NO_NAMES: ReadonlyMap<string, string> = new Map();

/**
 * Takes the lookups and the amount function as arguments, so the columns need no knowledge of
 * where names and money come from. Both money columns use the same amountsOf, which keeps value
 * and collection of a row consistent.
 */
function logColumns(
  lookups: TrackingLookups,
  amountsOf: (event: RegistroRastreo) => LogAmounts,
): ReportColumn<RegistroRastreo>[] {
  return [
    { title: 'Hora', cell: ({ timestamp }) => formatMoment(timestamp, 'clock') },
    {
      title: 'Pedido',
      // The last six characters are enough to recognise an order. A hyphen left at the front by
      // the cut is dropped: pedido-12345 gives -12345, then 12345. Shorter ids appear whole.
      cell: ({ pedidoId }) => toTrimmedText(pedidoId).slice(-6).replace(/^-/, ''),
    },
    { title: 'Valor', kind: 'amount', cell: (event) => formatCOP(amountsOf(event).total) },
    {
      title: 'Recaudo',
      kind: 'amount',
      cell(event) {
        // Highlights positive collections; zero or less appears as a muted zero.
        const { recaudo } = amountsOf(event);
        return recaudo > 0 ? (
          <b className={styles.collected}>{formatCOP(recaudo)}</b>
        ) : (
          <span className="muted">{formatCOP(0)}</span>
        );
      },
    },
    {
      title: 'Estado',
      cell({ hito }) {
        // An unlisted milestone falls back to an empty pair, so the defaults apply: its own stored
        // text as label and the preventive tone. The lookup uses the normalised code, but the
        // fallback label keeps the original spelling.
        const [label = hito, tone = 'preventive'] = MILESTONES.get(normalizeStatusCode(hito)) ?? [];
        return <span className={`pill ${tone}`}>{label}</span>;
      },
    },
    { title: 'Entregador', cell: (event) => resolveEventDeliverer(event, lookups) },
    {
      title: 'Observacion',
      kind: 'text',
      cell: (event) => formatTrackingEventText(event, lookups),
    },
  ];
}

/**
 * Gathers deliverers from several lists, since an event and a manifest may each name one that the
 * other lacks. Ids are trimmed before the set removes duplicates.
 */
function delivererIds(...lists: (readonly { entregadorId: string }[])[]): string[] {
  const ids = new Set(
    lists.flatMap((list) => list.map(({ entregadorId }) => toTrimmedText(entregadorId))),
  );
  // Sorting makes the result independent of the order of events, so the same deliverers give the
  // same read key. Blank ids are dropped.
  return [...ids].filter(Boolean).sort();
}

/** The events of the range, day by day. */
export function TrackingLogTab({ report }: { report: LogisticsReport }) {
  const { days, manifests, rangeEvents, rangeManifests, orderInfo, openDays } = report;
  const ids = delivererIds(rangeEvents, rangeManifests);
  // The ids form a new array on each render, so their JSON text serves as the key: equal contents
  // compare equal, while another deliverer in the range changes it.
  const names = useRead(JSON.stringify(ids), () => loadDelivererNames(ids));
  const embedded = embeddedAmounts(manifests);
  // Events are resolved against the report's manifests, not just those of the range used for the
  // names.
  const columns = logColumns(
    { ...manifestLookups(manifests), delivererNames: names.data ?? NO_NAMES },
    (event) => eventAmounts(event, embedded, orderInfo),
  );

  // This return has to stay below useRead, because React requires hooks to run in the same order
  // on each render.
  if (days.length === 0)
    return (
      <EmptyState
        list={null}
        message="No hay movimientos registrados"
        hint="Seleccione otro rango de fechas"
      />
    );
  // A day's table is mounted just while the day is open, which spares rendering the rows of closed
  // days. Deleting passes the day's events along with its date, so the report knows which records
  // were shown under it.
  return (
    <div className="layout-stack-md">
      {days.map(({ day, events }) => (
        <section key={day} className="card" aria-label={day}>
          <div className={styles.dayHead}>
            <button
              type="button"
              aria-expanded={openDays.includes(day)}
              onClick={() => report.toggleDay(day)}
            >
              <ChevronRight size={18} aria-hidden="true" />
              <b>{day}</b>
              <span className="badge">{events.length} eventos</span>
            </button>
            <button
              type="button"
              className="icon-btn danger"
              title="Eliminar registros"
              onClick={() => report.deleteDay({ day, events })}
            >
              <Trash2 aria-hidden="true" />
            </button>
          </div>
          {openDays.includes(day) && (
            <ReportTable columns={columns} rows={events} keyOf={({ id }) => id} />
          )}
        </section>
      ))}
    </div>
  );
}
