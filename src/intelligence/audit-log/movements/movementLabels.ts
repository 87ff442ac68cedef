/*
 * Gives movements the words, signs and badge tones under which rows and timeline cards show them.
 * The labels for origin and kind weigh the codes together with the free text of the detail, which
 * can outrank the codes. Both run through their rules in a fixed order and the first that fits
 * wins, so moving a rule changes labels.
 */
import { firstFilledText } from '@/core/text/trimmedText';
import { type AuditCatalogMaps, findAuditProduct } from '@/intelligence/audit-log/auditCatalog';
import { skuMatchKey, startsWithAny, upperText } from '@/intelligence/audit-log/auditValues';
import type { MovimientoInventario } from '@/intelligence/audit-log/movements/movementRecords';
import {
  isAutomaticOrigin,
  isOrderType,
  isSaleOrigin,
  isStateOrigin,
  isVoidingType,
  movementCode,
  tellsInvoiceEdit,
  tellsReturn,
  tellsStateChange,
} from '@/intelligence/audit-log/movements/movementWords';
import type { Tone } from '@/intelligence/audit-log/table/badgeTones';

type Step = Pick<MovimientoInventario, 'origen' | 'tipo' | 'direccion' | 'detalle'>;

const MOVEMENT_ORIGIN_BADGES = new Map<string, { text: string; tone: Tone }>([
  ['VENTA', { text: 'Venta', tone: 'red' }],
  ['COMPRA', { text: 'Compra', tone: 'green' }],
  ['DEVOLUCIÓN', { text: 'Devolución', tone: 'amber' }],
  ['DEVOLUCION', { text: 'Devolución', tone: 'amber' }],
  ['CAMBIO', { text: 'Cambio', tone: 'orange' }],
  ['EDICION_FACTURA', { text: 'Edición', tone: 'blue' }],
  ['FACTURA_VENTA', { text: 'Edición', tone: 'blue' }],
  ['NOVEDAD_PARCIAL', { text: 'Nov. Parcial', tone: 'violet' }],
  ['NOVEDAD_ANULACION', { text: 'Nov. Anulación', tone: 'purple' }],
  ['ELIMINACION_PEDIDO', { text: 'Elim. Pedido', tone: 'slate' }],
]);

/**
 * An origin without an entry keeps its own text on a grey badge.
 */
export const movementOriginBadge = (origen: string) =>
  MOVEMENT_ORIGIN_BADGES.get(upperText(origen)) ?? { text: origen, tone: 'grey' };

/** "+5" or "-5". */
export const signedUnits = ({ direccion, delta }: MovimientoInventario): string =>
  `${direccion === 'INGRESO' ? '+' : '-'}${Math.abs(delta)}`;

/** The product's name; the catalogue's where the row only repeats its code. */
export function movementProductName(row: MovimientoInventario, maps: AuditCatalogMaps): string {
  // Both sides go through the same key, so a spelling of the code that the key evens out does not
  // pass for a name.
  const own = skuMatchKey(row.producto) === skuMatchKey(row.sku) ? '' : row.producto;
  return firstFilledText(own, findAuditProduct(row.sku, maps)?.nombre, row.sku, '-');
}

/** The detail without the parts that only name the invoice. */
export const stepDetail = ({ detalle }: Step): string =>
  detalle
    .split('|')
    .map((part) => part.trim())
    .filter((part) => part && !/^factura/i.test(part))
    .join(' | ') || '-';

const EDITS = ['EDICIÓN_FACTURA', 'EDICION_FACTURA'];
const MANUAL_RETURNS = ['DEVOLUCIÓN_MANUAL', 'DEVOLUCION_MANUAL'];

/**
 * Whole codes only. `APROBACION_PARCIAL_AUTOMATICA` needs its entry because it has neither of the
 * prefixes that `isManagement` looks for.
 */
const AREAS = new Map([
  ['FACTURA_VENTA', 'Ventas'],
  ['FACTURA_PEDIDOS', 'Pedidos'],
  ['FACTURA_COMPRA', 'Mercancía'],
  ['ENTREGA', 'Entregas'],
  ['AJUSTE_MANUAL', 'Inventario manual'],
  ['APROBACION_PARCIAL_AUTOMATICA', 'Gestiones'],
]);

const isManagement = (origin: string) => startsWithAny(origin, 'GESTION_', 'APROBACION_NOVEDAD_');

/** The part of the business that moved the goods. */
export function movementOriginLabel({ origen, direccion, detalle }: Step): string {
  const origin = movementCode(origen);
  // Stands before the look-up in `AREAS`: an `ENTREGA` whose detail tells of an invoice edit reads
  // "Pedidos", not "Entregas".
  if (tellsInvoiceEdit(detalle)) return origin === 'FACTURA_VENTA' ? 'Ventas' : 'Pedidos';
  if (tellsStateChange(detalle) || isStateOrigin(origin) || EDITS.includes(origin))
    return 'Pedidos';
  if (MANUAL_RETURNS.includes(origin)) {
    return direccion === 'INGRESO' && tellsReturn(detalle) ? 'Pedidos' : 'Devoluciones';
  }
  // An origin that no rule knows is returned as it came, not in its code form.
  return AREAS.get(origin) ?? (isManagement(origin) ? 'Gestiones' : origen);
}

/** What was done. */
export function movementKindLabel({ tipo, origen, direccion, detalle }: Step): string {
  const type = upperText(tipo);
  const origin = movementCode(origen);
  // A partial approval can be told by the detail alone. Since this comes before the test for
  // invoice edits, a row that fits both reads "Automático".
  if (isAutomaticOrigin(origin) || /novedad parcial|parcial aprob/i.test(detalle)) {
    return 'Automático';
  }
  if (tellsInvoiceEdit(detalle)) return 'Edición';
  // Outflows all end here, so the rules below deal with inflows only.
  if (direccion === 'SALIDA') {
    return type === 'SALIDA_FACTURA' || isSaleOrigin(origin) ? 'Facturación' : 'Edición';
  }
  // All conditions are worked out at once and the order alone decides. A detail that tells of a
  // return wins over every code, so a `BORRADO_TOTAL` with such a text reads "Devolución" and not
  // "Borrado". The voiding types appear early, paired with a second sign, and again at the end for
  // those that nothing narrower has claimed.
  const inflowKinds: [applies: boolean, label: string][] = [
    [tellsReturn(detalle), 'Devolución'],
    [isVoidingType(type) && tellsStateChange(detalle), 'Estado'],
    [isVoidingType(type) && isManagement(origin), 'Automático'],
    [type === 'BORRADO_TOTAL' || origin === 'ELIMINACION_PEDIDO', 'Borrado'],
    [isStateOrigin(origin), 'Estado'],
    [isManagement(origin), 'Gestión'],
    [origin === 'FACTURA_COMPRA' || type.includes('COMPRA'), 'Compra'],
    [isSaleOrigin(origin) || isOrderType(type), 'Venta'],
    [MANUAL_RETURNS.includes(origin) || type === 'ENTRADA_DEVOLUCION', 'Devolución'],
    [EDITS.includes(origin) || type.startsWith('AJUSTE_'), 'Edición'],
    [origin === 'AJUSTE_MANUAL' || /^(?:STOCK$|COSTO$|PRECIO)/.test(type), 'Manual'],
    [isVoidingType(type) || type === 'PARCIAL', 'Gestión'],
  ];
  return inflowKinds.find(([applies]) => applies)?.[1] ?? 'Ajuste';
}
