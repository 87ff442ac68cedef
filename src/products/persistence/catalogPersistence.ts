import { doc } from 'firebase/firestore';
import type { AppHandlerContext } from '@/controls/app/appHandlerContext';
import { db } from '@/core/cloud/cloudClient';
import { stripUndefinedDeep } from '@/core/documents/cleanPayload';
import { requireDocumentId } from '@/core/documents/documentIds';
import {
  type DocumentWrite,
  MAX_ATOMIC_WRITES,
  writeAtomically,
  writeInBatches,
} from '@/core/documents/writeAtomically';
import { showErrorAlert } from '@/core/messages/alertService';
import type { Producto } from '@/core/records/producto';
import type { Actor } from '@/core/users/actors';
import type { NuevoCambioInventario } from '@/products/costing/cambioInventario';
import { toLogWrites } from '@/products/costing/changeLog';
import {
  type CatalogChange,
  findCatalogChanges,
  withOwnChanges,
} from '@/products/persistence/catalogChanges';

export interface SetCatalogoOptions {
  /** Written in the same batch as the products. */
  inventoryLogs?: NuevoCambioInventario[];
}

/**
 * Stores what differs between the whole new catalogue and the present one; never deletes a product.
 * Rejects after the failure was shown.
 */
export type SetCatalogo = (products: Producto[], options?: SetCatalogoOptions) => Promise<void>;

function toProductWrite({ documentId, isNew, fields, prices }: CatalogChange): DocumentWrite {
  requireDocumentId(documentId);
  const document = doc(db, 'productos', documentId);
  return isNew
    ? { action: 'merge', document, fields: stripUndefinedDeep(fields) }
    : {
        action: 'update',
        document,
        fields: stripUndefinedDeep(fields),
        entries: { precios: stripUndefinedDeep(prices) },
      };
}

async function storeChanges(
  changes: readonly CatalogChange[],
  logs: readonly NuevoCambioInventario[],
  actor: Actor,
): Promise<void> {
  if (!logs.length) {
    await writeInBatches(changes, toProductWrite, { size: MAX_ATOMIC_WRITES });
    return;
  }
  if (changes.length + logs.length > MAX_ATOMIC_WRITES) {
    throw new Error(
      'La importación supera el límite de 500 operaciones atómicas. No se guardó ningún cambio.',
    );
  }
  await writeAtomically([...changes.map(toProductWrite), ...toLogWrites(logs, actor)]);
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
