import { toTitleCase } from '@/orders/list/orderText';

/** Green, red, amber, blue and violet pills; every other state is grey. */
const LOOKS = new Map([
  ['FACTURADO', 'ok'],
  ['ANULADO', 'no'],
  ['PENDIENTE', 'waiting'],
  ['ENTREGADO', 'scheduled'],
  ['ENVIADO', 'scheduled'],
  ['EN RUTA', 'moving'],
  ['EN TRÁNSITO', 'moving'],
  ['EN TRANSITO', 'moving'],
]);

export function OrderStatusBadge({ state }: { state?: string }) {
  const name = (state ?? '').toUpperCase();
  return <span className={`pill ${LOOKS.get(name) ?? ''}`}>{toTitleCase(name)}</span>;
}
