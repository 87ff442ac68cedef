import { LoadingRows } from '@/controls/LoadingRows';

/** Stands in place of whatever half of the orders would tell wrongly. */
export function SalesHistoryLoading() {
  return (
    <div className="card">
      <LoadingRows label="Cargando el historial de ventas..." />
    </div>
  );
}
