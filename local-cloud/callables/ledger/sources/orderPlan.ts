import {
  deliveryDate,
  deliveryOutcome,
  isDelivered,
} from '@/accounting/screen/shell/operationLists';
import { formatAccountingAmount } from '@/core/formatting/accountingAmounts';
import { toFiniteNumber } from '@/core/formatting/numbers';
import { roundToCents } from '@/core/formatting/roundToCents';
import {
  isAnnulledOrDeleted,
  isLastDeliverySettled,
  requestedUnits,
} from '@/core/records/orderReadings';
import type { LineaEntregada, Pedido } from '@/core/records/orderRecord';
import { readStoredOrder } from '@/core/records/storedOrder';
import {
  costTakenBack,
  findUnitCost,
  type KeptLine,
  undeliveredOf,
} from '@/core/rules/deliveredGoods';
import { readCollected, readDeliveryAmount } from '@/dispatch/manifests/manifestOutcome';
import type { Fields } from '../../../contract';
import { recordOf, recordsOf, unitsOnLine } from '../../orders/fieldReaders';
import type { Books } from '../books';
import {
  amountOf,
  describe,
  type Entry,
  type Planner,
  type Problem,
  partyOf,
} from './operationPlan';
import { shareOfLine, shareWithoutVat } from './vatRates';

/** What the client has of a present line of the order; pesos. */
interface BookedLine extends KeptLine<Fields> {
  worth: number;
  /** Worth of what wasn't delivered. */
  missing: number;
}

function keptLines(source: Fields, isPartial: boolean): BookedLine[] {
  const lines = recordsOf(source.items);
  const undelivered = new Map(
    isPartial
      ? undeliveredOf(lines, recordsOf(recordOf(source.registroEntrega).items)).map(
          ({ line, units }) => [line, units],
        )
      : [],
  );
  return lines.map((line) => {
    const ordered = unitsOnLine(line);
    const short = undelivered.get(line) ?? 0;
    const worth = toFiniteNumber(line.subtotal ?? toFiniteNumber(line.precio) * ordered);
    const missing = short && (worth * short) / ordered;
    return { line, units: ordered - short, worth: worth - missing, missing };
  });
}

/** 0 to 1, by value. */
function deliveredShare({ registroEntrega }: Pedido): number {
  const lines = registroEntrega?.items ?? [];
  const worthOf = (unitsOf: (line: LineaEntregada) => number) =>
    lines.reduce((sum, line) => sum + unitsOf(line) * readDeliveryAmount(line.precio), 0);
  const requested = worthOf(requestedUnits);
  return requested ? worthOf((line) => toFiniteNumber(line.cantidadEntregada)) / requested : 1;
}

/** Prices and stored costs both include the VAT. */
function remission(
  books: Books,
  unitCosts: Readonly<Record<string, number>>,
  kept: BookedLine[],
  value: number,
  cost: number,
): Entry[] {
  const lines = kept.map(({ line, units, worth }) => ({
    share: shareOfLine(books, line),
    worth,
    cost: units * (findUnitCost(unitCosts, line) ?? Number.NaN),
  }));
  const meanShare = (weightOf: (line: (typeof lines)[number]) => number) => {
    const whole = lines.reduce((sum, line) => sum + weightOf(line), 0);
    const net = lines.reduce((sum, line) => sum + weightOf(line) * line.share, 0);
    return whole ? net / whole : shareWithoutVat(books, '');
  };
  const income = Math.round(value * meanShare(({ worth }) => worth));
  // Exempt goods earn another margin than the rest, so the costs themselves tell how much VAT is in them.
  const areCostsKnown = lines.every((line) => Number.isFinite(line.cost));
  const costShare = meanShare((line) => Math.abs(areCostsKnown ? line.cost : line.worth));
  const netCost = roundToCents(cost * costShare);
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
  if (isPartial && !isLastDeliverySettled(order)) return null;

  const total = amountOf(source.total);
  const kept = keptLines(source, isPartial);
  // One that was edited since doesn't hold the undelivered goods any more.
  const value = amountOf(kept.reduce((sum, { missing }) => sum - missing, total));
  const hasCost = (source.costoMercanciaSnapshot ?? null) !== null;
  const wholeCost = hasCost
    ? amountOf(source.costoMercanciaSnapshot) + amountOf(source.costoAjustesNegativos ?? 0)
    : 0;
  // The books take back what the warehouse takes back; without unit costs, the value's share.
  const sent = order.registroEntrega?.items ?? [];
  const returned = hasCost ? costTakenBack(sent, kept, order.costosUnitariosSnapshot) : 0;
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
        entries: () => remission(books, order.costosUnitariosSnapshot ?? {}, kept, value, cost),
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
