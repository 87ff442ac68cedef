/*
 * Turns stored activation rules into readable rows and supplies the choices for new ones. A rule's
 * value is either a plain value or a record with a quantity, and `RuleValue` picks the wording by
 * that shape and by the criterion. Plain values that are ids get their names from the master
 * lists, the same lists that `masterChoices` reduces to one choice per name. Nothing here keeps
 * state: removing a rule or switching the combination is reported to the parent, which must pass
 * the new value back.
 */
import { isRecord } from '@/core/documents/fieldKinds';
import { formatCOP } from '@/core/formatting/money';
import { toFiniteNumber } from '@/core/formatting/numbers';
import type { Producto } from '@/core/records/producto';
import type {
  ActivationCriterion,
  ReglaActivacion,
  RuleCombination,
} from '@/offers/record/activationRules';
import type { NamedItem } from '@/offers/record/namedItem';
import styles from './PlanDialogs.module.css';
import { type Choice, ChoiceButtons, RemoveButton } from './PlanFields';

/** What rules choose from. */
export interface RuleLists {
  catalogo: Producto[];
  segmentos: NamedItem[];
  canales: NamedItem[];
  rutas: NamedItem[];
  listasPrecios: NamedItem[];
}

/**
 * Criteria outside this map have no master list, so their choices are empty and their values are
 * shown without a name lookup. Leaving out `catalogo` guarantees that a looked-up list holds named
 * items, not products.
 */
const LIST_OF_CRITERION = new Map<string, Exclude<keyof RuleLists, 'catalogo'>>([
  ['CLIENTE_SEGMENTO', 'segmentos'],
  ['CLIENTE_CANAL', 'canales'],
  ['CLIENTE_RUTA', 'rutas'],
  ['CLIENTE_LISTA_PRECIO', 'listasPrecios'],
]);

/** The items of the master list that a criterion is about. */
function masterItems(criterio: string, lists: RuleLists): NamedItem[] {
  const name = LIST_OF_CRITERION.get(criterio);
  return name ? lists[name] : [];
}

/** Each name once, by its first item: a later one only names the rules that were stored with its id. */
export function masterChoices(criterio: string, lists: RuleLists): Choice[] {
  // A Map keeps insertion order, so the choices follow the order of the master list.
  const firstOfName = new Map<string, Choice>();
  for (const { id, nombre } of masterItems(criterio, lists)) {
    // The normalised name serves for comparison alone. "TIENDA" with id "seg-1" followed by
    // "Tienda" with id "older" yields the single choice ["seg-1", "TIENDA"].
    const name = nombre.trim().toUpperCase();
    // Choice values are strings, so the id is converted; `RuleValue` converts in the same way when
    // it looks an id up.
    if (!firstOfName.has(name)) firstOfName.set(name, [String(id), nombre]);
  }
  return [...firstOfName.values()];
}

/**
 * Wording for values that need a unit or a format: 30 under MAX_CARTERA reads "30 Días de Mora".
 * An entry here wins over a master name, so a criterion that stores ids must not be added.
 */
const VALUE_TEXTS = new Map<string, (value: string) => string>([
  ['PEDIDO_MIN_VAL', (value) => formatCOP(toFiniteNumber(value))],
  ['MAX_CARTERA', (value) => `${value} Días de Mora`],
  ['CLIENTE_NUEVO', (value) => `Máx. ${value} Días de Antigüedad`],
  ['CLIENTE_INACTIVO', (value) => `Mín. ${value} Días de Inactividad`],
  ['CONDICION_PAGO', (value) => (value === 'CONTADO' ? 'CONTADO/Efectivo' : value)],
]);

interface RuleLook {
  criteria: readonly ActivationCriterion[];
  lists: RuleLists;
  /**
   * Matters for product rules alone, and then just if the product is in the catalogue and has a
   * presentation.
   */
  showsPresentation?: boolean;
}

/**
 * Plain values go through three steps: the criterion's own wording, the name from the master list,
 * then the bare code. A deleted segment therefore shows its id instead of an empty row.
 */
export function RuleValue({
  rule,
  lists,
  showsPresentation,
}: Omit<RuleLook, 'criteria'> & { rule: ReglaActivacion }) {
  // Widened to `unknown` so that `isRecord` decides by the stored data and not by the declared
  // type.
  const value: unknown = rule.valor;
  if (!isRecord(value)) {
    // A null or missing value becomes '', while the number 0 stays "0", because `??` doesn't
    // replace it.
    const code = String(value ?? '');
    // Searches the full list and not `masterChoices`: a rule stored with the id of a repeated name
    // would find nothing in the reduced one.
    const item = masterItems(rule.criterio, lists).find(({ id }) => String(id) === code);
    return <b>{VALUE_TEXTS.get(rule.criterio)?.(code) ?? item?.nombre ?? code}</b>;
  }
  // For `{ sku: 'A', cantidad: 6 }` this gives " (x6)".
  const units = ` (x${value.cantidad})`;
  if (rule.criterio === 'CATEGORIA_MIN_QTY') {
    return (
      <>
        Categoría <b>{value.categoriaId === 'N/A' ? 'Sin Categoría' : String(value.categoriaId)}</b>
        {units}
      </>
    );
  }
  // A record under any criterion other than the category one is read as a product rule. If the
  // catalogue lacks the product, or its name is empty, the stored SKU is shown.
  const product = lists.catalogo.find(({ sku }) => sku === value.sku);
  return (
    <>
      Producto <b>{product?.nombre || String(value.sku ?? '')}</b>
      {showsPresentation && product?.presentacion && (
        <>
          {' '}
          <span className="badge">{product.presentacion}</span>
        </>
      )}
      {units}
    </>
  );
}

/**
 * A stored criterion that `criteria` doesn't know gives an empty label, so its row is still drawn
 * and can be removed.
 */
export const criterionLabel = (criteria: readonly ActivationCriterion[], criterio: string) =>
  criteria.find(({ id }) => id === criterio)?.label ?? '';

interface RuleListProps extends RuleLook {
  rules: ReglaActivacion[];
  onChange(rules: ReglaActivacion[]): void;
}

/**
 * Rules are told apart by position, since two can be equal: removing the second of two twins
 * leaves the first. `toSpliced` returns a new array, so the parent's `rules` stay untouched until
 * it accepts the change.
 */
export function RuleList({ rules, onChange, criteria, ...look }: RuleListProps) {
  return (
    <ul className={styles.rows}>
      {rules.map((rule, place) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: two rules can be equal, and a row holds no state
        <li key={place} className={styles.line}>
          <span>
            {criterionLabel(criteria, rule.criterio)}:{' '}
            <span className="badge">{rule.operador}</span> <RuleValue rule={rule} {...look} />
          </span>
          <RemoveButton
            title="Eliminar regla"
            onClick={() => onChange(rules.toSpliced(place, 1))}
          />
        </li>
      ))}
    </ul>
  );
}

const COMBINATIONS: Choice<RuleCombination>[] = [
  ['AND', 'TODAS (AND)'],
  ['OR', 'CUALQUIERA (OR)'],
];

export function CombinationSwitch(props: {
  value: RuleCombination;
  onChange(value: RuleCombination): void;
}) {
  return <ChoiceButtons {...props} label="La oferta aplica si se cumple:" options={COMBINATIONS} />;
}
