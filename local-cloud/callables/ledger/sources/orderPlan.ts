import {
  deliveryDate,
  deliveryOutcome,
  isDelivered,
} from '@/accounting/screen/shell/operationLists';
import { formatAccountingAmount } from '@/accounting/services/accountingAmounts';
import { toFiniteNumber } from '@/core/formatting/numbers';
import { roundToCents } from '@/core/formatting/roundToCents';
import { getLineUnits, isAnnulledOrDeleted, requestedUnits } from '@/core/records/orderReadings';
import type { LineaEntregada, Pedido } from '@/core/records/orderRecord';
import { normalizeSkuKey } from '@/core/records/skuKey';
import { readStoredOrder } from '@/core/records/storedOrder';
import { readTimestampMillis } from '@/core/time/timestamps';
import { readCollected, readDeliveryAmount } from '@/dispatch/manifests/manifestOutcome';
import type { Fields } from '../../../contract';
import { recordOf, recordsOf, unitsOnLine } from '../../orders/fieldReaders';
import { undeliveredOf } from '../../orders/heldStock';
import type { Books } from '../books';
import {
  amountOf,
  describe,
  type Entry,
  type Planner,
  type Problem,
  partyOf,
} from './operationPlan';
import { shareWithoutVat } from './vatRates';

/** An approval from before the delivery was that of an earlier attempt. */
function isApproved({ novedadGestionada, novedadGestionadaAt, entregaInfo }: Pedido): boolean {
  const approvedAt = readTimestampMillis(novedadGestionadaAt) || Number.POSITIVE_INFINITY;
  return novedadGestionada === true && approvedAt >= readTimestampMillis(entregaInfo?.fechaEntrega);
}

/** What the undelivered goods add to the total. One that was edited since doesn't hold them any more. */
function undeliveredValue(source: Fields): number {
  const short = undeliveredOf(recordsOf(source.items), recordOf(source.registroEntrega));
  return short.reduce((sum, { line, units }) => {
    const worth = toFiniteNumber(line.subtotal ?? toFiniteNumber(line.precio) * unitsOnLine(line));
    return units > 0 ? sum + (worth * units) / unitsOnLine(line) : sum;
  }, 0);
}

/** 0 to 1, by value. */
function deliveredShare({ registroEntrega }: Pedido): number {
  const lines = registroEntrega?.items ?? [];
  const worthOf = (unitsOf: (line: LineaEntregada) => number) =>
    lines.reduce((sum, line) => sum + unitsOf(line) * readDeliveryAmount(line.precio), 0);
  const requested = worthOf(requestedUnits);
  return requested ? worthOf((line) => toFiniteNumber(line.cantidadEntregada)) / requested : 1;
}

/** What the goods that came back had cost at their dispatch; null when the order doesn't tell it of each. */
function undeliveredCost({ registroEntrega, costosUnitariosSnapshot }: Pedido): number | null {
  let cost = 0;
  for (const line of registroEntrega?.items ?? []) {
    const missing = requestedUnits(line) - toFiniteNumber(line.cantidadEntregada);
    if (missing <= 0) continue;
    const unitCost = costosUnitariosSnapshot?.[normalizeSkuKey(line.sku)];
    const isReturn = readDeliveryAmount(line.precio) < 0;
    if (unitCost === undefined || isReturn) return null;
    cost += missing * unitCost;
  }
  return cost;
}

/** Prices and stored costs both include the VAT. */
function remission(books: Books, order: Pedido, value: number, cost: number): Entry[] {
  const lines = order.items.map((line) => ({
    share: shareWithoutVat(books, line.sku),
    subtotal: toFiniteNumber(line.subtotal ?? line.precio * getLineUnits(line)),
  }));
  const gross = lines.reduce((sum, { subtotal }) => sum + subtotal, 0);
  const net = lines.reduce((sum, { subtotal, share }) => sum + subtotal * share, 0);
  const share = gross ? net / gross : shareWithoutVat(books, '');
  // Where returns nearly cancel the sales, the share can be any number, and the cost isn't small with it.
  const least = Math.min(shareWithoutVat(books, ''), ...lines.map((line) => line.share));
  const netCost = roundToCents(cost * Math.min(1, Math.max(least, share)));
  const income = Math.round(value * share);
  return [
    ['1305', value],
    ['4135', -income],
    ['240899', income - value],
    ['6135', netCost],
    ['1435', -netCost],
  ];
}

function problemOf(hasCost: boolean, withoutMethod: number): Problem | undefined {
  if (!hasCost) {
    return {
      code: 'COSTO_HISTORICO_FALTANTE',
      message: 'El pedido no tiene guardado el costo de su mercancía: la venta quedó sin costo.',
    };
  }
  if (withoutMethod < 1) return undefined;
  return {
    code: 'RECAUDO_SIN_METODO',
    message: `No se sabe si ${formatAccountingAmount(withoutMethod)} del recaudo fueron en efectivo o por transferencia: quedaron sin contabilizar.`,
  };
}

export const planOrder: Planner = (books, id, source) => {
  const order = readStoredOrder({ ...source, id });
  const isPartial = deliveryOutcome(order) === 'ENTREGADO_PARCIAL';
  if (!isDelivered(order) || isAnnulledOrDeleted(order)) return null;
  if (isPartial && !isApproved(order)) return null;

  const total = amountOf(source.total);
  const value = isPartial ? amountOf(total - undeliveredValue(source)) : total;
  const hasCost = (source.costoMercanciaSnapshot ?? null) !== null;
  const wholeCost = hasCost
    ? amountOf(source.costoMercanciaSnapshot) + amountOf(source.costoAjustesNegativos ?? 0)
    : 0;
  // The books take back what the warehouse takes back; without unit costs, the value's share.
  const returned = isPartial && hasCost ? undeliveredCost(order) : 0;
  const cost = amountOf(
    returned === null ? wholeCost * deliveredShare(order) : wholeCost - returned,
  );
  const { all, cash, transfer } = readCollected(order.registroEntrega);
  const number = order.facturaNum || id;
  return {
    date: deliveryDate(order),
    party: partyOf(order.clienteId, order.clienteNombre),
    problem: problemOf(hasCost, all - cash - transfer),
    vouchers: [
      {
        sourceType: 'REMISION',
        description: describe(`Remisión ${number}`, order.clienteNombre),
        amounts: [value, cost],
        entries: () => remission(books, order, value, cost),
      },
      {
        sourceType: 'RECAUDO',
        description: describe(`Recaudo ${number}`, order.clienteNombre),
        amounts: [cash, transfer],
        entries: () => [
          ['1105', cash],
          ['1110', transfer],
          ['1305', -(roundToCents(cash) + roundToCents(transfer))],
        ],
      },
    ],
  };
};
