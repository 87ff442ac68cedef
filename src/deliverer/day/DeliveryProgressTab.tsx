/*
 * Shows the deliverer how the route stands, without any way to change it. The home supplies the
 * manifest, its stops and the progress percent, while the counts in the tiles come from the day's
 * stats passed in beside it. With a manifest in progress the tab runs from the overall progress
 * through the four outcomes to a numbered row per stop; with none, a hint to start one takes their
 * place.
 */
import { ChartColumn } from 'lucide-react';
import { EmptyState } from '@/controls/EmptyState';
import {
  type DeliveryDayStats,
  PENDING_CHIP,
  progressChip,
} from '@/deliverer/day/deliveryDayStats';
import type { ClientIndex } from '@/deliverer/home/clientDeliveryInfo';
import shared from '@/deliverer/home/DelivererHome.module.css';
import type { DelivererHome } from '@/deliverer/home/delivererHome';
import { type ParadaEntrega, stopNames } from '@/deliverer/home/deliveryStop';
import { formatDeviceAmount, manifestTitle } from '@/deliverer/home/manifestFigures';
import { ProgressBar } from '@/deliverer/home/ProgressBar';
import { TabHeading } from '@/deliverer/home/TabHeading';
import styles from './DeliveryProgressTab.module.css';

/**
 * Caption, field of DeliveryDayStats and pill class. `as const` keeps the field names as literals,
 * which lets `stats[figure]` be typed as a number; as plain strings they wouldn't index the stats.
 */
const TILES = [
  ['Entregados', 'entregadosTotal', 'ok'],
  ['Parciales', 'entregadosParcial', 'waiting'],
  ['Reenvíos', 'reenvios', 'scheduled'],
  ['Anulados', 'anulados', 'no'],
] as const;

export interface DeliveryProgressTabProps {
  home: DelivererHome;
  stats: DeliveryDayStats;
}

/** The day's figures and every stop with its outcome. */
export function DeliveryProgressTab({ home, stats }: DeliveryProgressTabProps) {
  // The percent is the home's progress, not the `porcentajeEfectividad` of the stats, in which a
  // partial delivery weighs half.
  const { activeManifest, progressPercent, stops } = home;
  return (
    <>
      <TabHeading
        title="Avance de la ruta"
        line="Consulta el estado de tus pedidos antes de cerrar la jornada"
      />
      {activeManifest ? (
        <>
          <section className={`card ${shared.panel}`}>
            <div className={shared.spread}>
              <p>
                <span className={shared.caption}>Manifiesto</span>
                <b className={shared.figure}>{manifestTitle(activeManifest, '#')}</b>
              </p>
              <span className={shared.disc}>{progressPercent}%</span>
            </div>
            <ProgressBar percent={progressPercent} />
            <p className={`muted ${shared.spread}`}>
              <span>{home.handled.length} gestionados</span>
              <span>{stops.length} pedidos</span>
            </p>
          </section>
          <div className={styles.tiles}>
            {TILES.map(([label, figure, tone]) => (
              <p key={label} className={`card ${shared.spread}`}>
                <span className={`pill ${tone}`}>{label}</span>
                <b className={shared.figure}>{stats[figure]}</b>
              </p>
            ))}
          </div>
          <div className={shared.heading}>
            <h2 className={shared.lead}>Estado de los pedidos</h2>
            <span className="badge">SOLO CONSULTA</span>
          </div>
          <ol className={`card ${styles.stops}`}>
            {stops.map((stop, place) => (
              <StopRow
                key={stop.id}
                stop={stop}
                position={place + 1}
                clientIndex={home.clientIndex}
              />
            ))}
          </ol>
        </>
      ) : (
        <div className="card">
          <EmptyState
            list={null}
            icon={<ChartColumn aria-hidden="true" />}
            message="Sin ruta en curso"
            hint="Inicia un manifiesto para consultar su avance"
          />
        </div>
      )}
    </>
  );
}

interface StopRowProps {
  stop: ParadaEntrega;
  /**
   * Counted from 1, in the order of the home's stops.
   */
  position: number;
  clientIndex: ClientIndex;
}

/**
 * One stop with its names, invoice, city, outcome and amount. The chip's tone colours both the
 * position and the outcome, so the two can't disagree. The contact line is left out when stopNames
 * gives none.
 */
function StopRow({ stop, position, clientIndex }: StopRowProps) {
  const { name, contact } = stopNames(stop, clientIndex);
  const chip = progressChip(stop);
  // Compares with the shared PENDING_CHIP object itself, not its label, so progressChip has to
  // return that very object for a pending stop. This holds back the note of a first trip while the
  // order is out again. Otherwise the incident's remark goes before the general comment, and when
  // both are empty no paragraph is rendered.
  const note = chip !== PENDING_CHIP && (stop.novedadObservacion || stop.comentario);
  return (
    <li>
      <span className={`pill ${chip.tone} ${styles.position}`}>{position}</span>
      <p>
        <b>{name}</b>
        {contact && <span className={shared.caption}>{contact}</span>}
        <span className={shared.caption}>
          {stop.facturaNum || 'Sin factura'} · {stop.ciudad || 'Sin ciudad'}
        </span>
      </p>
      <p className={styles.outcome}>
        <span className={`pill ${chip.tone}`}>{chip.label}</span>
        <b>{formatDeviceAmount(stop.total)}</b>
      </p>
      {note && <p className={`${shared.caption} ${styles.note}`}>{note}</p>}
    </li>
  );
}
