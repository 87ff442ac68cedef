import { useControlTower } from '@/dispatch/control-tower/controlTowerContext';
import { devicePesos } from '@/dispatch/control-tower/devicePesos';
import { buildDispatchTariff } from '@/dispatch/new-dispatch/dispatchTariff';
import type { RouteTravelEstimateState } from '@/dispatch/new-dispatch/useRouteTravelEstimate';
import styles from './DispatchView.module.css';

type PayBreakdownProps = Pick<RouteTravelEstimateState, 'route' | 'isPending'>;

/** What the deliverer will earn with the selected orders. */
export function PayBreakdown({ route, isPending }: PayBreakdownProps) {
  const tower = useControlTower();
  const { pagoTotal, tarifa } = buildDispatchTariff({ ...tower, route });
  const { porcentajeRecaudo = 0, puntosEntrega = 0, valorKm = 0 } = tarifa;
  const { bonoDispersionAplicado = 0 } = tarifa;
  const share: Row = [
    `Recaudo (${porcentajeRecaudo.toLocaleString('es-CO')}%)`,
    tarifa.tarifaCantidad,
  ];
  const rows: Row[] =
    tarifa.tipoDespacho === 'VIAJERO'
      ? [
          share,
          [`Km (${route.kmTotal.toFixed(1)})`, tarifa.tarifaKm],
          ['Costo Ruta Ref.', route.totalRuta],
        ]
      : [
          ['Base', tarifa.pagoBase],
          share,
          [`Puntos (${puntosEntrega})`, puntosEntrega * valorKm],
          ...(bonoDispersionAplicado > 0 ? [['Dispersión', bonoDispersionAplicado] as Row] : []),
        ];
  return (
    <section className={`card ${styles.pay}`} aria-busy={isPending}>
      <h2>Desglose Pago</h2>
      <dl className={isPending ? `${styles.rows} ${styles.changing}` : styles.rows}>
        {rows.map(([label, amount]) => (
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
    </section>
  );
}

type Row = [label: string, pesos: number | undefined];
