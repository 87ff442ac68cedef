/*
 * Decides which sales strategies suit a purchase and how strongly each one is recommended. The
 * context is first condensed into a situation of flags, counts and ratios, and each rule is a pure
 * function from that situation to a verdict, a priority, execution biases and the texts for the
 * user. Rules don't see one another, so several can hold at once; ranking them and cutting the
 * list is left to the caller. Thresholds used by several rules are applied while the situation is
 * read, which keeps those rules in agreement.
 */
import type { RotationContext, RotationExecutionOptions } from './rotationRecords';

/** What the rules look at. */
export function readSituation(context: RotationContext) {
  // Direct clients feed the buyer, dormant and small-order counts, while prospects are counted
  // apart and never add to the buyers.
  const { unitPrice, unitCost, directClients, companionProducts } = context;
  // Null means there is no monthly demand to divide by. It is read as 0, so such a purchase is not
  // heavy, whatever its quantity.
  const pressure = context.pressureMonths ?? 0;
  // Null, for want of daily demand, is read as a neutral 1: neither a need for lift nor slack.
  // Otherwise 60 units in 30 days against a demand of 1.5 a day give 1.33, which needs lift but
  // not strong lift.
  const lift = context.requiredDemandLift ?? 1;
  // The margin is a fraction and goes below 0 when the cost exceeds the price; 10,000 against a
  // cost of 7,500 gives 0.25, just enough for the bonus rule. A client whose last purchase has no
  // known age counts as 0 days and so isn't dormant, and one without a known frequency isn't
  // counted as frequent.
  return {
    /** Of the price, without the extra cost. */
    margin: unitPrice > 0 ? (unitPrice - unitCost) / unitPrice : 0,
    hasLowPrice: unitPrice > 0 && unitPrice <= 12_000,
    buyers: directClients.length,
    prospects: context.prospectClients.length,
    dormant: directClients.filter(({ daysSincePurchase }) => (daysSincePurchase ?? 0) >= 45).length,
    smallAndFrequent: directClients.filter(
      ({ ticketPromedio: ticket, frequencyDays }) =>
        ticket > 0 && ticket <= 50_000 && frequencyDays !== null && frequencyDays <= 15,
    ).length,
    /** Names of the first two; "" for none. */
    companions: companionProducts
      .slice(0, 2)
      .map(({ nombre }) => nombre)
      .join(' + '),
    /** Months of demand in the purchase. */
    pressure,
    isHeavy: pressure >= 1.35,
    needsLift: lift > 1.12,
    needsStrongLift: lift > 1.45,
    hasSlack: lift <= 0.9,
  };
}

/**
 * Derived from the reader, so a fact added there reaches the rules without a second declaration.
 */
type Situation = ReturnType<typeof readSituation>;

/**
 * One rule's answer for one situation. The inherited options go on to the execution plan together
 * with it, so the biases and the window set here shape the suggested order, the clients to reach
 * and the days. The id has to match a template, or the strategy is never suggested.
 */
interface StrategyRule extends RotationExecutionOptions {
  /** Of a strategy template. */
  id: string;
  /**
   * The whole object is built even when this is false, so the texts must cope with any situation,
   * such as no dormant clients or no companions. For a heavy purchase the margin decides between
   * DOCENA_13 and REMATAZO, so those two never hold together.
   */
  holds: boolean;
  /**
   * A base per strategy plus bonuses, with no upper limit. At a pressure of 2 and a lift of 1.5,
   * BARRIDO gets 88 + 8 + 8 = 104, DOCENA_13 gets 90 + 7 + 6 = 103 and REMATAZO 90 + 10 + 10 =
   * 110. PLAN_SEMILLA and PASAPORTE work the other way round and gain as pressure falls.
   */
  priority: number;
  /**
   * A full sentence, since the current goal is appended after it.
   */
  reason: string;
  /**
   * Also a full sentence; the units per order, the clients and the review interval follow it.
   */
  action: string;
}

/** Whole points for an excess; none for a shortfall. */
const points = (weight: number, excess: number) => Math.round(weight * Math.max(0, excess));

/** The margin that can give goods away. */
const BONUS_MARGIN = 0.25;

/** Of equal priorities the earlier comes first. */
export const STRATEGY_RULES: readonly ((situation: Situation) => StrategyRule)[] = [
  ({ dormant, isHeavy, needsLift, buyers, pressure }) => ({
    id: 'BARRIDO',
    holds: dormant > 0 && (isHeavy || needsLift || buyers <= 3),
    priority: 88 + points(8, pressure - 1) + (needsLift ? 8 : 0),
    aggressive: true,
    clientBias: 1,
    qtyBias: -1,
    windowDays: 10,
    reason: `${dormant} cliente${dormant > 1 ? 's' : ''} ya compraron este producto y llevan mas de 45 dias sin repetir.`,
    action: 'Recuperar clientes dormidos con una prueba de bajo riesgo o reactivacion.',
    note: `Reactiva primero a los clientes dormidos con una entrada corta, ${Math.min(4, dormant)} a ${Math.min(6, dormant)} cuentas, y no abras precio a toda la base. Arranca con recompra facil y revisa respuesta en una semana.`,
  }),
  ({ companions, prospects, pressure, needsLift }) => ({
    id: 'COMBO_CANDADO',
    holds: companions !== '' && prospects > 0,
    priority: 84 + points(10, pressure - 0.8) + (needsLift ? 4 : 0),
    preservePrice: true,
    clientBias: 2,
    qtyBias: 1,
    windowDays: 14,
    reason: `El producto suele venderse junto a ${companions}; tienes prospectos que ya compran ese combo natural.`,
    action: 'Armar paquete lider + lento para abrir clientes o subir ticket.',
    note: `No vendas este SKU solo. Amarralo con ${companions} y ofrece una salida de combo a clientes que ya conocen ese universo; eso te protege precio y acelera prueba.`,
  }),
  ({ isHeavy, margin, pressure, needsLift }) => ({
    id: 'DOCENA_13',
    holds: isHeavy && margin >= BONUS_MARGIN,
    priority: 90 + points(10, pressure - 1.3) + (needsLift ? 6 : 0),
    preservePrice: true,
    clientBias: 0,
    qtyBias: 2,
    windowDays: 14,
    reason: 'La compra planeada es pesada para la demanda actual y el margen soporta bonificacion.',
    action: 'Usar bonificacion en especie para evacuar rapido sin romper el precio base.',
    note: 'Si vas pesado, protege el precio de lista y entrega valor por cantidad. Mejor bonificar 13 por 12 que recortar margen de entrada.',
  }),
  ({ isHeavy, margin, pressure, needsLift, needsStrongLift }) => ({
    id: 'REMATAZO',
    holds: isHeavy && margin < BONUS_MARGIN,
    priority: 90 + points(12, pressure - 1.2) + (needsStrongLift ? 10 : needsLift ? 6 : 0),
    aggressive: true,
    clientBias: 3,
    qtyBias: 2,
    windowDays: 7,
    reason: 'La compra planeada supera claramente la demanda mensual estimada.',
    action: 'Mover lote rapido con activacion digital o remate controlado.',
    note: 'Este lote necesita velocidad, no discurso largo. Define precio de salida, meta de clientes y una ventana corta de empuje para convertir caja antes de que el inventario se enfrie.',
  }),
  ({ smallAndFrequent, pressure, hasSlack }) => ({
    id: 'PLAN_SEMILLA',
    holds: smallAndFrequent >= 2 && pressure <= 1.8,
    priority: 74 + points(10, 1.4 - pressure) + (hasSlack ? 6 : 0),
    preservePrice: true,
    clientBias: 2,
    qtyBias: -1,
    windowDays: 15,
    reason: `${smallAndFrequent} clientes de compra corta y frecuente encajan con una salida ligera de mostrador.`,
    action: 'Apoyarte en exhibidores pequenos o surtido semilla para rotacion constante.',
    note: 'Mete pocas unidades por punto, pero a mas clientes. El objetivo aqui es repeticion y visibilidad, no descargar inventario en una sola factura.',
  }),
  ({ buyers, margin, pressure, needsLift }) => ({
    id: 'ESCALERA_VOL',
    holds: buyers >= 3 && margin > 0.12,
    priority: 76 + points(8, pressure - 0.9) + (needsLift ? 3 : 0),
    aggressive: margin < 0.2,
    clientBias: 0,
    qtyBias: 3,
    windowDays: 12,
    reason: 'Ya existe base de compradores recurrentes suficiente para empujar volumen por tramos.',
    action: 'Subir el pedido promedio con descuentos por cantidad o escalas.',
    note: 'No bajes precio de una. Marca escalones claros para que el cliente entienda que el beneficio aparece al subir pedido, no por preguntar descuento.',
  }),
  ({ hasLowPrice, needsLift, pressure, buyers }) => ({
    id: 'TIRA_IMPULSO',
    holds: hasLowPrice && (needsLift || pressure >= 0.85 || buyers <= 2),
    priority: 72 + points(8, pressure - 0.8) + (needsLift ? 10 : 0),
    preservePrice: true,
    clientBias: 4,
    qtyBias: -2,
    windowDays: 7,
    reason: 'El precio del producto es bajo y puede funcionar bien en caja o compra por impulso.',
    action: 'Moverlo con exhibicion rapida o venta de ultimo momento.',
    note: 'Este SKU debe moverse por impulso. Trabaja ticket chico, alta repeticion y una vitrina que lo ponga al alcance de la ultima decision de compra.',
  }),
  ({ buyers, needsStrongLift, hasSlack, pressure }) => ({
    id: 'PASAPORTE',
    holds: buyers >= 4 && !needsStrongLift,
    priority: 68 + points(8, 1.2 - pressure) + (hasSlack ? 10 : 0),
    preservePrice: true,
    clientBias: 1,
    qtyBias: 0,
    windowDays: 30,
    reason: 'Hay varios compradores repetitivos; puedes convertir la recompra en habito.',
    action: 'Premiar constancia para sostener la rotacion durante todo el mes.',
    note: 'Usa esta mecanica para que el cliente vuelva antes de irse con la competencia. Prefiere continuidad mensual sobre una sola venta grande.',
  }),
];
