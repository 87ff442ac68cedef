import { DelivererCard } from '@/dispatch/new-dispatch/DelivererCard';
import { DispatchConfirmation } from '@/dispatch/new-dispatch/DispatchConfirmation';
import { DispatchOrderList } from '@/dispatch/new-dispatch/DispatchOrderList';
import { PayBreakdown } from '@/dispatch/new-dispatch/PayBreakdown';
import { useRouteTravelEstimate } from '@/dispatch/new-dispatch/useRouteTravelEstimate';
import styles from './DispatchView.module.css';

/** Prepares an urban or a travelling dispatch, after the view of the control tower. */
export function DispatchView() {
  const { route, isPending, whenSettled } = useRouteTravelEstimate();
  return (
    <div className={`grid grid-2 ${styles.dispatch}`}>
      <DispatchOrderList />
      <aside className={styles.side}>
        <DelivererCard />
        <PayBreakdown route={route} isPending={isPending} />
        <DispatchConfirmation whenRouteSettled={whenSettled} />
      </aside>
    </div>
  );
}
