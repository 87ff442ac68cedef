import { formatCount } from '@/core/formatting/numberFormats';
import { useControlTower } from '@/dispatch/control-tower/controlTowerContext';
import { devicePesos } from '@/dispatch/control-tower/devicePesos';
import { PayReadingNotice } from '@/dispatch/control-tower/PayReadingNotice';
import type { ManifestTariffOptions } from '@/dispatch/manifests/manifestDispatch';
import { buildDispatchTariff } from '@/dispatch/new-dispatch/dispatchTariff';
import type { RouteTravelEstimateState } from '@/dispatch/new-dispatch/useRouteTravelEstimate';
import { lacksPayTerms } from '@/dispatch/pay-schemes/payRules';
import type { RouteTravelEstimate } from '@/dispatch/pay-schemes/routeEstimate';
import styles from './DispatchView.module.css';

type PayBreakdownProps = Pick<RouteTravelEstimateState, 'route' | 'isPending'>;

/** What the deliverer will earn with the selected orders. */
export function PayBreakdown({ route, isPending }: PayBreakdownProps) {
  const tower = useControlTower();
  const isRead = tower.payReading === 'done';
  const { pagoTotal, tarifa } = buildDispatchTariff({ ...tower, route });
  const isUnpaid = isRead && lacksPayTerms(tarifa);
  return (
    <section className={`card ${styles.pay}`} aria-busy={isPending}>
      <h2>Desglose Pago</h2>
      {isRead ? (
        <dl className={isPending ? `${styles.rows} ${styles.changing}` : styles.rows}>
          {listParts(tarifa, route).map(([label, amount]) => (
            <div key={label}>
              <dt>{label}</dt>
              <dd>{devicePesos(amount)}</dd>
            </div>
          ))}
          <div className={styles.sum}>
            <dt>PAGO</dt>
            <dd className={styles.paid}>{devicePesos(pagoTotal)}</dd>
          </div>
        </dl>
      ) : (
        <PayReadingNotice />
      )}
      {isUnpaid && (
        <p className="notice">
          Sin un pago configurado, el entregador no podrá cerrar la jornada. Defínelo en Configurar.
        </p>
      )}
    </section>
  );
}

type Row = [label: string, pesos: number | undefined];

function listParts(tarifa: ManifestTariffOptions, route: RouteTravelEstimate): Row[] {
  const { porcentajeRecaudo = 0, puntosEntrega = 0, valorKm = 0 } = tarifa;
  const { bonoDispersionAplicado = 0 } = tarifa;
  const percent = formatCount(porcentajeRecaudo);
  const share: Row = [`Recaudo (${percent}%)`, tarifa.tarifaCantidad];
  if (tarifa.tipoDespacho === 'VIAJERO') {
    return [
      share,
      [`Km (${route.kmTotal.toFixed(1)})`, tarifa.tarifaKm],
      ['Costo Ruta Ref.', route.totalRuta],
    ];
  }
  const parts: Row[] = [
    ['Base', tarifa.pagoBase],
    share,
    [`Puntos (${puntosEntrega})`, puntosEntrega * valorKm],
  ];
  return bonoDispersionAplicado > 0 ? [...parts, ['Dispersión', bonoDispersionAplicado]] : parts;
}
