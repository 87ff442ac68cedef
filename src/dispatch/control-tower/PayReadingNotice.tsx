import { LoadFailure } from '@/controls/LoadFailure';
import { LoadingRows } from '@/controls/LoadingRows';
import { useControlTower } from '@/dispatch/control-tower/controlTowerContext';

/** In place of pay that follows from rates which aren't read yet. */
export function PayReadingNotice() {
  const { payReading, ensurePayRead } = useControlTower();
  if (typeof payReading === 'string') return <LoadingRows rows={2} />;
  return (
    <LoadFailure
      message={`No se pudieron leer las tarifas de entrega. ${payReading.failure}`}
      // A second failure shows here again.
      onRetry={() => void ensurePayRead().catch(() => {})}
    />
  );
}
