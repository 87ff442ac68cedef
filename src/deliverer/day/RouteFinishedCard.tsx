/*
 * Sums up a finished route and offers the button that closes the day. The figures arrive computed
 * and are only laid out here; whether every stop is handled is for the caller to decide before
 * showing the card. The button hands over to `close`, which asks for confirmation and reports its
 * own result.
 */
import type { DeliveryDayStats } from '@/deliverer/day/deliveryDayStats';
import type { DayClose } from '@/deliverer/day/useDayClose';
import shared from '@/deliverer/home/DelivererHome.module.css';
import { Figures } from '@/deliverer/home/Figures';
import { formatDeviceAmount } from '@/deliverer/home/manifestFigures';

export interface RouteFinishedCardProps {
  stats: DeliveryDayStats;
  /** Null for somebody who may not close the day. */
  close: DayClose | null;
}

/** Shown once every stop is handled. */
export function RouteFinishedCard({ stats, close }: RouteFinishedCardProps) {
  // A null `close` leaves the button out altogether, while a running close only disables it, so a
  // second tap does nothing.
  return (
    <section className={`card ${shared.panel}`} aria-label="Ruta Finalizada">
      <div>
        <h2 className={shared.lead}>Ruta Finalizada</h2>
        <p className="muted">Has completado todas las entregas.</p>
      </div>
      <Figures
        className="facts"
        values={{
          'Total Pedidos:': stats.total,
          'Entregados:': stats.entregadosTotal,
          'Parciales:': stats.entregadosParcial,
          'Reenvíos:': stats.reenvios,
          'Anulados:': stats.anulados,
          'Recaudo Total:': (
            <b className={shared.lead}>{formatDeviceAmount(stats.dineroRecaudado)}</b>
          ),
        }}
      />
      {close && (
        <button
          type="button"
          className={`btn whole ${shared.dark}`}
          disabled={close.isClosing}
          onClick={close.closeDeliveryDay}
        >
          CERRAR JORNADA
        </button>
      )}
    </section>
  );
}
