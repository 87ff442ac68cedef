import { useControlTower } from '@/dispatch/control-tower/controlTowerContext';

/** Narrows the orders that can go out: on a desk beside the tabs, on a phone above the list. */
export function DispatchSearch({ className = '' }: { className?: string }) {
  const { dispatchSearch, setDispatchSearch } = useControlTower();
  return (
    <input
      className={`input ${className}`}
      type="search"
      placeholder="Buscar"
      aria-label="Buscar pedidos"
      value={dispatchSearch}
      onChange={(event) => setDispatchSearch(event.target.value)}
    />
  );
}
