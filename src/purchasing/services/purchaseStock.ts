/*
 * Moves product stock from one set of invoice lines to another within the caller's transaction.
 * Both sets are grouped by SKU and compared; each difference becomes a product update and, where
 * units change, an inventory movement. Receipt, correction and withdrawal thus take the same path,
 * with an empty list on one side when goods first arrive or all leave.
 */
import { serverTimestamp, type Transaction } from 'firebase/firestore';
import { groupPurchaseLinesBySku, normalizePurchaseLines } from '@/core/rules/purchaseLines';
import {
  findMovementDocument,
  type InventoryMovementInput,
  logInventoryMovement,
} from '@/purchasing/services/inventoryMovements';
import { buildMovementKey } from '@/purchasing/services/movementKey';
import { resolveProductRefsBySku } from '@/purchasing/services/productRefs';
import {
  listStockChanges,
  productAfter,
  type StockChange,
} from '@/purchasing/services/stockChanges';

export interface PurchaseStockMove {
  /** The lines whose goods are in stock now, and those that are to be. */
  currentLines: readonly unknown[];
  nextLines: readonly unknown[];
  /** Names the operation in a refusal. */
  contextLabel: string;
  /** What every movement key begins with. */
  keyParts: readonly string[];
  /**
   * Shared by all movements of the operation; `toMovement` fills in the omitted fields for each
   * SKU.
   */
  movement: Omit<
    InventoryMovementInput,
    'tipo' | 'sku' | 'producto' | 'presentacion' | 'cantidad' | 'movementKey'
  >;
}

function toMovement(move: PurchaseStockMove, change: StockChange): InventoryMovementInput {
  const { sku, units, producto, presentacion } = change;
  // The sign goes into `tipo`: from 10 units to 12 is INGRESO 2, from 12 to 10 is SALIDA 2. Both
  // are part of the key, so a repeat of the same change arrives at the same key.
  const tipo = units > 0 ? 'INGRESO' : 'SALIDA';
  const cantidad = Math.abs(units);
  const movementKey = buildMovementKey(move.keyParts, sku, tipo, cantidad);
  return { ...move.movement, tipo, sku, producto, presentacion, cantidad, movementKey };
}

/**
 * Reads the products in the transaction, then writes their new stock and cost with the movements; the caller's own
 * reads must come before. Gives the change of stock by SKU.
 */
export async function applyPurchaseStockDeltas(
  transaction: Transaction,
  move: PurchaseStockMove,
): Promise<Map<string, number>> {
  const changes = listStockChanges(
    groupPurchaseLinesBySku(normalizePurchaseLines(move.currentLines)),
    groupPurchaseLinesBySku(normalizePurchaseLines(move.nextLines)),
  );
  const skus = changes.map(({ sku }) => sku);
  // This lookup runs outside the transaction and serves only to find the documents; stock is
  // computed from the transaction's own read below.
  const refs = await resolveProductRefsBySku(skus);
  const missing = skus.filter((sku) => !refs.has(sku));
  if (missing.length) {
    throw new Error(`No se pudo encontrar SKU(s) en catálogo: ${missing.join(', ')}.`);
  }

  // Made anew on each call, so a rerun of the transaction starts with no ids claimed.
  const claimedIds = new Set<string>();
  // All reads must end before the first update, since Firestore refuses a transaction read after a
  // write.
  const read = await Promise.all(
    changes.map(async (change) => {
      const ref = refs.get(change.sku);
      if (!ref) throw new Error(`Producto ${change.sku} no encontrado (${move.contextLabel}).`);
      const movement = toMovement(move, change);
      const [product, log] = await Promise.all([
        transaction.get(ref),
        change.units ? findMovementDocument(transaction, movement.movementKey, claimedIds) : null,
      ]);
      return { change, product, movement, log };
    }),
  );

  for (const { change, product, movement, log } of read) {
    const stored = product.data();
    // The product may have been deleted between the lookup and this read.
    if (!stored) throw new Error(`Producto ${change.sku} no existe (${move.contextLabel}).`);
    transaction.update(product.ref, {
      ...productAfter(stored, change),
      updatedAt: serverTimestamp(),
    });
    if (log) logInventoryMovement(transaction, log, movement);
  }
  return new Map(changes.map(({ sku, units }) => [sku, units]));
}
