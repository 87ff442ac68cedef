/*
 * Chooses the home's indicators from the live definitions, or from a cache while there are none,
 * and derives the goal from the same choice. Live choices are written back for the next visit.
 */
import { useEffect, useState } from 'react';
import { findMonthGoal, selectInicioKpis } from '@/admin/home/homeIndicators';
import { readCachedList } from '@/core/storage/cachedList';
import type { StorageScope } from '@/core/storage/scopedStorage';
import { writeScopedJson } from '@/core/storage/scopedStorage';
import { readStoredDefinition } from '@/kpi/dashboard/definitions/storedDefinition';
import type { SysKpiDefinition } from '@/kpi/dashboard/definitions/sysKpiDefinition';

const HOME_CACHE = 'admin-dashboard:inicio-kpis-v1';
/** All definitions, as the App keeps them. */
const APP_CACHE = 'app_cached_kpis_v1';
const SCOPES: readonly StorageScope[] = ['runtime-user', 'runtime'];

function readCachedIndicators(): SysKpiDefinition[] {
  // The home's own cache comes before the App's, each in both scopes. The first list with any
  // entry decides, even if none of its entries is marked for the home.
  for (const key of [HOME_CACHE, APP_CACHE]) {
    for (const scope of SCOPES) {
      const definitions = readCachedList(key, scope).map(readStoredDefinition);
      if (definitions.length) return selectInicioKpis(definitions);
    }
  }
  return [];
}

/** The indicators that the home shows, those of the last visit until the definitions have come, and their goal. */
export function useHomeIndicators(definitions: readonly SysKpiDefinition[]) {
  const [cached] = useState(readCachedIndicators);
  const live = selectInicioKpis(definitions);

  useEffect(() => {
    // Writing before the definitions have come would replace the remembered indicators with an
    // empty list.
    if (!definitions.length) return;
    for (const scope of SCOPES) writeScopedJson(HOME_CACHE, live, { scope });
  }, [definitions, live]);

  const indicators = definitions.length ? live : cached;
  return { indicators, monthGoal: findMonthGoal(indicators) };
}
