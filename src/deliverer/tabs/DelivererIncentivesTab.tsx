/*
 * Lists the active incentives with their reward, bonus and period, or an empty state when there
 * are none. During an active run it adds the day's effectiveness and collected money below.
 * Everything comes from `home` and `stats`; nothing is loaded or changed here.
 */
import { Trophy } from 'lucide-react';
import { EmptyState } from '@/controls/EmptyState';
import { formatDay } from '@/core/formatting/dateFormats';
import type { DeliveryDayStats } from '@/deliverer/day/deliveryDayStats';
import shared from '@/deliverer/home/DelivererHome.module.css';
import type { DelivererHome } from '@/deliverer/home/delivererHome';
import { Figures } from '@/deliverer/home/Figures';
import { formatDeviceAmount } from '@/deliverer/home/manifestFigures';
import { TabHeading } from '@/deliverer/home/TabHeading';

export interface DelivererIncentivesTabProps {
  home: DelivererHome;
  /**
   * Read only while there is an active manifest; without one the section on today's performance is
   * left out.
   */
  stats: DeliveryDayStats;
}

export function DelivererIncentivesTab({ home, stats }: DelivererIncentivesTabProps) {
  // The bonus is chosen with a conditional and not with `&&`, because React would print a bonus of
  // 0 as a bare "0". The performance section does not depend on the incentives, so it can appear
  // under the empty state too.
  return (
    <>
      <TabHeading title="Incentivos" />
      {home.activeIncentives.length === 0 && (
        <div className="card">
          <EmptyState
            list={null}
            icon={<Trophy aria-hidden="true" />}
            message="Sin incentivos activos"
            hint="No hay retos o bonos vigentes en este momento"
          />
        </div>
      )}
      {home.activeIncentives.map(
        ({ id, title, rewardDescription, bonusAmount, startDate, endDate }) => (
          <article key={id} className={`card ${shared.panel}`}>
            <h2 className={`${shared.lead} ${shared.line}`}>
              <Trophy aria-hidden="true" /> {title}
            </h2>
            {rewardDescription && <p>{rewardDescription}</p>}
            {bonusAmount ? (
              <b className={shared.figure}>+{formatDeviceAmount(bonusAmount)}</b>
            ) : null}
            <p className={shared.caption}>
              {formatDay(startDate)} → {formatDay(endDate)}
            </p>
          </article>
        ),
      )}
      {home.activeManifest && (
        <section className={`card ${shared.panel}`}>
          <h2 className={shared.lead}>Tu rendimiento hoy</h2>
          <Figures
            values={{
              EFECTIVIDAD: `${stats.porcentajeEfectividad}%`,
              RECAUDADO: formatDeviceAmount(stats.dineroRecaudado),
            }}
          />
        </section>
      )}
    </>
  );
}
