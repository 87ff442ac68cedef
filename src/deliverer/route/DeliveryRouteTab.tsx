/*
 * Draws the deliverer's screen for the active run from the `home` state, the day's `stats` and the
 * `close` handed in by the parent. With no active manifest it hands over to a card that leads back
 * to the start tab. Otherwise it shows progress and collected money, then the incentives, then the
 * queue. The number of pending stops decides the end of the screen: the draggable queue while some
 * are left, the closing card once there are none. It keeps no state of its own, so a change
 * reaches it through new props.
 */
import { Trophy } from 'lucide-react';
import type { DeliveryDayStats } from '@/deliverer/day/deliveryDayStats';
import { RouteFinishedCard } from '@/deliverer/day/RouteFinishedCard';
import type { DayClose } from '@/deliverer/day/useDayClose';
import shared from '@/deliverer/home/DelivererHome.module.css';
import type { DelivererHome } from '@/deliverer/home/delivererHome';
import type { ParadaEntrega } from '@/deliverer/home/deliveryStop';
import { Figures } from '@/deliverer/home/Figures';
import { formatDeviceAmount, manifestTitle } from '@/deliverer/home/manifestFigures';
import { ProgressBar } from '@/deliverer/home/ProgressBar';
import { greeting, TabHeading } from '@/deliverer/home/TabHeading';
import { NoActiveRouteCard } from '@/deliverer/route/NoActiveRouteCard';
import { OptimizeRouteButton } from '@/deliverer/route/OptimizeRouteButton';
import { StopQueue } from '@/deliverer/route/StopQueue';
import styles from './Route.module.css';

export interface DeliveryRouteTabProps {
  home: DelivererHome;
  stats: DeliveryDayStats;
  /**
   * Reaches the closing card only when nothing is pending and `home.canRegister` holds; without
   * that right the card gets null in its place.
   */
  close: DayClose;
  /**
   * Passed down unchanged through the queue to the button on each stop card, which is drawn only
   * when `home.canRegister` holds.
   */
  onDeliver(stop: ParadaEntrega): void;
}

/** The working screen of a run: the day so far and the stops that are left. */
export function DeliveryRouteTab({ home, stats, close, onDeliver }: DeliveryRouteTabProps) {
  const { activeManifest: manifest, delivererName, pending, activeIncentives } = home;
  // The title, the load value and the optimize button below all read the manifest, so the screen
  // must leave here without one. The count of assigned manifests lets the card tell "none
  // assigned" from "assigned but not started".
  if (!manifest) {
    return (
      <NoActiveRouteCard
        assignedCount={home.assignedManifests.length}
        onGoToStart={() => home.openTab('INICIO')}
      />
    );
  }

  // The name is trimmed before its first letter is taken, so " Ana" puts "A" in the disc and not a
  // blank. The two tests on `pending.length` exclude each other: 3 pending stops draw the queue, 0
  // draw the closing card. An incentive whose bonus is 0 or absent shows its title without an
  // amount.
  return (
    <>
      <TabHeading
        title={greeting(delivererName)}
        line={`Ruta activa ${manifestTitle(manifest, '#')}`}
      >
        <span className={shared.disc} aria-hidden="true">
          {delivererName.trim().charAt(0)}
        </span>
      </TabHeading>
      <section className={`card ${shared.panel}`}>
        <p className={shared.spread}>
          Progreso <b>{home.progressPercent}%</b>
        </p>
        <ProgressBar percent={home.progressPercent} />
        <div className={shared.spread}>
          <p>
            <span className={shared.caption}>Tu Efectividad</span>
            <b className={`${shared.figure} ${styles.above}`}>{stats.porcentajeEfectividad}%</b>
            <span className="badge tag-base">
              + Est. {formatDeviceAmount(stats.gananciaEstimada)}
            </span>
          </p>
          <Figures
            className="facts"
            values={{
              Pendientes: pending.length,
              'Valor Carga': formatDeviceAmount(manifest.totalValorDeclarado),
            }}
          />
        </div>
      </section>
      <section className={`card ${shared.panel}`}>
        <div className={shared.spread}>
          <p>
            <span className={shared.caption}>Total Recaudado</span>
            <b className={shared.figure}>{formatDeviceAmount(stats.dineroRecaudado)}</b>
          </p>
          <Figures
            className={`facts ${styles.methods}`}
            values={{
              Efectivo: formatDeviceAmount(stats.recaudoEfectivo),
              Transferencia: formatDeviceAmount(stats.recaudoTransferencia),
            }}
          />
        </div>
      </section>
      {activeIncentives.length > 0 && (
        <section className={`card ${shared.panel} ${styles.incentives}`}>
          <b className={shared.line}>
            <Trophy aria-hidden="true" /> Incentivos Activos
          </b>
          {activeIncentives.map(({ id, title, bonusAmount }) => (
            <p key={id}>
              • {title} {bonusAmount ? <b>{formatDeviceAmount(bonusAmount)}</b> : null}
            </p>
          ))}
        </section>
      )}
      <div className={shared.heading}>
        <h2 className={shared.lead}>Pedidos en Cola</h2>
        <OptimizeRouteButton home={home} manifest={manifest} />
      </div>
      {pending.length > 0 && <StopQueue home={home} onDeliver={onDeliver} />}
      {/* Also when the office has taken back every order: the next run waits for the end of this one. */}
      {pending.length === 0 && (
        <RouteFinishedCard stats={stats} close={home.canRegister ? close : null} />
      )}
    </>
  );
}
