import { formatDeviceCount } from '@/core/formatting/numberFormats';
import { usePermissions } from '@/core/permissions/usePermissions';
import { useControlTower } from '@/dispatch/control-tower/controlTowerContext';
import { devicePesos } from '@/dispatch/control-tower/devicePesos';
import { useCreateDispatch } from '@/dispatch/new-dispatch/useCreateDispatch';
import type { RouteTravelEstimateState } from '@/dispatch/new-dispatch/useRouteTravelEstimate';
import styles from './DispatchView.module.css';

interface DispatchConfirmationProps {
  whenRouteSettled: RouteTravelEstimateState['whenSettled'];
}

/** The selected orders in figures, and the button that sends them out. */
export function DispatchConfirmation({ whenRouteSettled }: DispatchConfirmationProps) {
  const { delivererId, selectionSummary, selectedOrderIds, isBusy } = useControlTower();
  const { has } = usePermissions();
  const { handleCrearDespacho } = useCreateDispatch(whenRouteSettled);
  if (!delivererId) return null;
  const { total, skus, units, orders } = selectionSummary;
  const figures = [
    ['Valor Declarado', devicePesos(total)],
    ['Refs', skus],
    ['Unidades', formatDeviceCount(units)],
    ['Pedidos', orders],
  ];
  return (
    <section className={`card ${styles.confirm}`} aria-label="Confirmación">
      <dl className="figures">
        {figures.map(([label, figure]) => (
          <div key={label}>
            <dt>{label}</dt>
            <dd>{figure}</dd>
          </div>
        ))}
      </dl>
      {has('entregas:crear_manifiesto') && selectedOrderIds.length ? (
        <button
          className="btn primary"
          type="button"
          disabled={isBusy}
          onClick={() => void handleCrearDespacho()}
        >
          {isBusy ? 'Procesando...' : 'Confirmar Entrega'}
        </button>
      ) : null}
    </section>
  );
}
