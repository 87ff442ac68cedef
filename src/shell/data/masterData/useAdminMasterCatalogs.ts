import { useEffect, useSyncExternalStore } from 'react';
import { keepTrying } from '@/core/live/reachability';
import type { MaestroItem } from '@/core/records/maestroItem';
import { readMasterList } from '@/core/records/storedConfiguration';
import { saveConfigField } from '@/shell/data/configSavers';
import {
  type AdminMasterCatalogs,
  CATALOG_DOCUMENTS,
  changeCatalogs,
  isLoadingCatalogs,
  loadCatalogs,
  readCatalogs,
  subscribeToCatalogs,
} from '@/shell/data/masterData/masterCatalogStore';

export type { AdminMasterCatalogs };

export interface AdminMasterCatalogsState extends AdminMasterCatalogs {
  cargandoCatalogos: boolean;
  // Each writes the whole list and rejects after the failure was shown.
  guardarCategorias(list: MaestroItem[]): Promise<void>;
  guardarPresentaciones(list: MaestroItem[]): Promise<void>;
}

const NO_ITEMS: MaestroItem[] = [];

function saveCatalog(
  sessionKey: string,
  catalog: keyof AdminMasterCatalogs,
  value: MaestroItem[],
): Promise<void> {
  const known = readCatalogs(sessionKey)[catalog];
  return saveConfigField<MaestroItem[]>({
    documentId: CATALOG_DOCUMENTS[catalog],
    field: 'items',
    value,
    setState: (items) => changeCatalogs(sessionKey, { [catalog]: items }),
    readFailed: known === undefined,
    shown: known ?? NO_ITEMS,
    toValue: readMasterList,
  });
}

/** Read once for each session key and page load. */
export function useAdminMasterCatalogs({
  habilitada,
  claveSesion,
}: {
  habilitada: boolean;
  claveSesion: string;
}): AdminMasterCatalogsState {
  const { categorias = NO_ITEMS, presentaciones = NO_ITEMS } = useSyncExternalStore(
    subscribeToCatalogs,
    () => readCatalogs(claveSesion),
  );
  const isLoading = useSyncExternalStore(subscribeToCatalogs, () => isLoadingCatalogs(claveSesion));

  useEffect(() => {
    if (!habilitada || !claveSesion) return;
    return keepTrying((onFailed) => {
      loadCatalogs(claveSesion).catch((error) => {
        console.error('[Administracion] No se pudieron cargar categorias y presentaciones:', error);
        onFailed(error);
      });
      return () => {};
    });
  }, [habilitada, claveSesion]);

  return {
    categorias,
    presentaciones,
    cargandoCatalogos: habilitada && isLoading,
    guardarCategorias: (list) => saveCatalog(claveSesion, 'categorias', list),
    guardarPresentaciones: (list) => saveCatalog(claveSesion, 'presentaciones', list),
  };
}
