import { type DocumentData, doc, writeBatch } from 'firebase/firestore';
import { db } from '@/core/cloud/cloudClient';
import { stripUndefinedDeep } from '@/core/documents/cleanPayload';
import { requireDocumentId } from '@/core/documents/documentIds';
import { showErrorAlert } from '@/core/messages/alertService';
import type { NuevoCambioInventario } from '@/products/costing/cambioInventario';
import { addToChangeLog, MAX_BATCH_WRITES } from '@/products/costing/changeLog';
import {
  type CatalogChange,
  findCatalogChanges,
  withOwnChanges,
} from '@/products/persistence/catalogChanges';
import type { Producto } from '@/products/record/producto';
import type { AppHandlerContext } from '@/shell/app/appHandlerContext';
import type { Actor } from '@/shell/handlers/actors';

export interface SetCatalogoOptions {
  /** Written in the same batch as the products. */
  inventoryLogs?: NuevoCambioInventario[];
}

/**
 * Stores what differs between the whole new catalogue and the present one; never deletes a product.
 * Rejects after the failure was shown.
 */
export type SetCatalogo = (products: Producto[], options?: SetCatalogoOptions) => Promise<void>;

async function storeChanges(
  changes: readonly CatalogChange[],
  logs: readonly NuevoCambioInventario[],
  actor: Actor,
): Promise<void> {
  if (logs.length && changes.length + logs.length > MAX_BATCH_WRITES) {
    throw new Error(
      'La importación supera el límite de 500 operaciones atómicas. No se guardó ningún cambio.',
    );
  }
  for (let start = 0; start < Math.max(changes.length, logs.length); start += MAX_BATCH_WRITES) {
    const batch = writeBatch(db);
    for (const { documentId, isNew, fields } of changes.slice(start, start + MAX_BATCH_WRITES)) {
      requireDocumentId(documentId);
      const product = doc(db, 'productos', documentId);
      const data: DocumentData = stripUndefinedDeep(fields);
      if (isNew) batch.set(product, data, { merge: true });
      else batch.update(product, data);
    }
    addToChangeLog(batch, logs, actor);
    await batch.commit();
  }
}

/** The catalogue saver that the App hands to its screens. */
export function useCatalogSaver(app: AppHandlerContext): SetCatalogo {
  // Calls no hook, so the compiler has to be told to keep the saver's identity.
  'use memo';
  const { catalogo, establecerCatalogo, currentActor } = app;
  return async (products, options) => {
    const changes = findCatalogChanges(catalogo, products);
    try {
      await storeChanges(changes, options?.inventoryLogs ?? [], currentActor());
    } catch (error) {
      showErrorAlert('CATALOGO_GUARDAR_ERROR_CRITICO');
      throw error;
    }
    establecerCatalogo((live) => withOwnChanges({ live, before: catalogo, products, changes }));
  };
}
