/*
 * Holds the state of the exchange and return panel and turns it into order lines. A pick (search
 * text, SKU, units) becomes a staged line through `add`, and `process` checks the staged lines as
 * a whole, appends them to the current order and clears the panel. Product, price, units and
 * limits are worked out anew on each render instead of being stored, so they follow the catalogue
 * and the props. Both steps leave the state as it was when a rule refuses, so the user can correct
 * the entry.
 */
import { use, useDeferredValue, useState } from 'react';
import { AwaitedListsContext } from '@/controls/app/awaitedLists';
import { formatCOP } from '@/core/formatting/money';
import { showErrorAlert, showSuccessAlert, showWarningAlert } from '@/core/messages/alertService';
import type { Producto } from '@/core/records/producto';
import { getPriceInList } from '@/core/rules/priceLists';
import type { CambiosDevolucionesProps } from '@/orders/returns/CambiosDevoluciones';
import {
  checkStagedLines,
  type Refusal,
  type ReturnKind,
  readReturnLimits,
  type StagedLine,
  stagedValue,
  stageProduct,
  toOrderLines,
} from '@/orders/returns/returnLines';

const MIN_SEARCH = 3;
const MAX_SUGGESTIONS = 10;

function tellRefusal({ kind, title, details }: Refusal) {
  (kind === 'error' ? showErrorAlert : showWarningAlert)(title, details);
}

export const suggestionText = ({ nombre, presentacion, sku }: Producto) =>
  `${nombre}${presentacion ? ` - ${presentacion}` : ''} (${sku})`;

/** The first products whose name or SKU holds the text; null while the text is too short. */
function searchProducts(catalogo: readonly Producto[], text: string): Producto[] | null {
  if (text.length < MIN_SEARCH) return null;
  const wanted = text.toLowerCase();
  const found: Producto[] = [];
  for (const product of catalogo) {
    // Missing values become empty text and numbers become digits, so a record with an incomplete
    // name or a numeric SKU doesn't break the search.
    const holds = (value: unknown) =>
      String(value ?? '')
        .toLowerCase()
        .includes(wanted);
    if (holds(product.nombre) || holds(product.sku)) found.push(product);
    // Stops the walk early; with more than ten matches, the catalogue's order decides which are
    // offered.
    if (found.length === MAX_SUGGESTIONS) break;
  }
  return found;
}

/** Whole units from the start of what was typed; 1 when it says none. */
const readUnits = (typed: string) => Number.parseInt(typed, 10) || 1;

const NO_PICK = { sku: '', search: '', typedUnits: '1' };

/** State of the panel: what is picked, what is staged, and what becomes of it. */
export function useReturnsPanel(props: CambiosDevolucionesProps) {
  const { catalogo, currentListaPrecios, currentListaPreciosId, totalFactura } = props;
  // Blocks adding while the price lists are awaited, because a staged line keeps the price it was
  // given and would not pick up a later one.
  const awaitsPrices = use(AwaitedListsContext).priceLists;
  // Staged lines don't record a kind: the one in force when `process` runs applies to all of them.
  const [kind, setKind] = useState<ReturnKind>('Cambio');
  const [reason, setReason] = useState('');
  const [pick, setPick] = useState(NO_PICK);
  const [staged, setStaged] = useState<StagedLine[]>([]);

  const limits = readReturnLimits(
    props.sinRestriccionesCambioDevolucion ?? false,
    props.porcentajeMaximoCambioDevolucion ?? 20,
    props.unidadesMaximasCambioDevolucion ?? 3,
  );
  // The deferred text lets typing go ahead of the catalogue walk, so the suggestions may lag
  // briefly behind the field.
  const suggestions = searchProducts(catalogo, useDeferredValue(pick.search));
  // Looked up by SKU each time: if the product leaves the catalogue, `canAdd` turns false.
  const product = pick.sku ? catalogo.find(({ sku }) => sku === pick.sku) : undefined;
  // Never the price of another list: what isn't sold in this one takes nothing off the order.
  const price = getPriceInList(product, {
    id: currentListaPreciosId,
    nombre: currentListaPrecios,
  });
  // "12abc" gives 12, and "0" or a blank gives 1, but "-2" stays -2, which is why `canAdd` still
  // asks for more than zero.
  const units = readUnits(pick.typedUnits);

  // Merges into the latest state, so two changes within one event don't overwrite each other.
  const changePick = (change: Partial<typeof NO_PICK>) =>
    setPick((present) => ({ ...present, ...change }));

  function add() {
    const result = stageProduct(staged, { product, units, price, kind }, limits);
    if (!Array.isArray(result)) {
      tellRefusal(result);
      return;
    }
    setStaged(result);
    setPick(NO_PICK);
  }

  function process() {
    const refusal = checkStagedLines(staged, totalFactura, limits);
    if (refusal) {
      tellRefusal(refusal);
      return;
    }
    const lines = toOrderLines(staged, kind);
    // The updater form appends to the order as it is at that moment and starts a new one when
    // there is none.
    props.setOrdenActual((present) => [...(present ?? []), ...lines]);
    if (kind === 'Cambio') {
      showSuccessAlert('Cambio agregado', [
        `Se agregaron ${lines.length} ítems a la factura.`,
        'El inventario se ajustará al guardar la factura.',
      ]);
    } else {
      // Units, not lines: 2 of one product and 1 of another, both kept out of stock, make 3.
      const spoilt = staged
        .filter((line) => !line.reintegrarInventario)
        .reduce((sum, line) => sum + line.unidades, 0);
      showSuccessAlert('Devolución agregada', [
        `Valor descontado: ${formatCOP(stagedValue(staged))}`,
        spoilt > 0
          ? `${spoilt} unidad(es) en mal estado no ingresarán al inventario.`
          : 'Los productos se reintegrarán al inventario al guardar la factura.',
      ]);
    }
    setKind('Cambio');
    setReason('');
    setStaged([]);
    setPick(NO_PICK);
    props.onBack?.();
  }

  return {
    kind,
    setKind,
    reason,
    setReason,
    limits,
    picker: {
      search: pick.search,
      typedUnits: pick.typedUnits,
      pickedSku: pick.sku,
      suggestions,
      price,
      canAdd: Boolean(product) && units > 0 && !awaitsPrices,
      // Editing the text drops the pick; otherwise the form could add a product that the field no
      // longer names.
      type: (search: string) => changePick({ search, sku: '' }),
      choose: (chosen: Producto) => changePick({ search: suggestionText(chosen), sku: chosen.sku }),
      typeUnits: (typedUnits: string) => changePick({ typedUnits }),
      /** Shows the number that counts in place of what was typed. */
      settleUnits: () => changePick({ typedUnits: String(units) }),
      add,
    },
    staged,
    remove: (sku: string) => setStaged(staged.filter((line) => line.sku !== sku)),
    toggleRestock: (sku: string) =>
      setStaged(
        staged.map((line) =>
          line.sku === sku ? { ...line, reintegrarInventario: !line.reintegrarInventario } : line,
        ),
      ),
    canProcess: staged.length > 0 && !props.isOrdenLocked,
    process,
  };
}

export type ReturnsPanel = ReturnType<typeof useReturnsPanel>;
