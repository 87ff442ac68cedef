/*
 * Narrows the loaded manifests by text and local day, sorts them, adds up their figures and lays
 * out the page buttons. The functions are pure and share no state. A manifest's date is picked by
 * one fallback for both the day filter and the sort, so the two can't disagree. The figures cover
 * just the manifests handed in, so a caller that wants those of a search passes the selected ones.
 */
import { toFiniteNumber } from '@/core/formatting/numbers';
import { getManifestReference, type ManifiestoEntrega } from '@/core/records/manifestRecords';
import { readTimestampMillis } from '@/core/time/timestamps';
import { normalizeStatusText, toLocalDateKey } from '@/dispatch/delivery-rules/deliveryValues';
import { sumOf } from '@/dispatch/history/manifestOrders';
import type { ManifestHistorySummary } from '@/dispatch/manifests/manifestFeed';

const dateOf = ({ fecha, createdAt, fechaISO }: ManifiestoEntrega) =>
  fecha || createdAt || fechaISO;

/**
 * The query must come trimmed and in lower case, since only the manifest's own texts are lowered
 * here.
 */
function matches(manifest: ManifiestoEntrega, query: string): boolean {
  const { entregadorNombre, creadoPorNombre, ciudadRuta, estado, id } = manifest;
  // EN_CURSO is searched as "EN CURSO", so typing "en curso" finds it.
  const state = String(estado ?? '').replaceAll('_', ' ');
  return [
    getManifestReference(manifest),
    entregadorNombre,
    creadoPorNombre,
    ciudadRuta,
    state,
    id,
  ].some((text) =>
    String(text ?? '')
      .toLowerCase()
      .includes(query),
  );
}

/** The first run of digits: "MAN-12" gives 12. */
const numberOf = ({ numeroManifiesto }: ManifiestoEntrega) =>
  Number(/\d+/.exec(numeroManifiesto ?? '')?.[0] ?? 0);

export interface ManifestFilter {
  search: string;
  /** YYYY-MM-DD or "". */
  day: string;
}

/** Highest number first. */
export function selectManifests(
  manifests: readonly ManifiestoEntrega[],
  { search, day }: ManifestFilter,
): ManifiestoEntrega[] {
  const query = search.trim().toLowerCase();
  const found = manifests.filter(
    (manifest) =>
      (!day || toLocalDateKey(dateOf(manifest)) === day) && (!query || matches(manifest, query)),
  );
  // The sort keys are worked out once for each manifest and not again in every comparison.
  const keyed = found.map((manifest) => ({
    manifest,
    number: numberOf(manifest),
    millis: readTimestampMillis(dateOf(manifest)),
  }));
  // Equal numbers, such as the 0 of manifests without one, fall back to the newest first. The sort
  // works in place on the keyed copy, so the caller's list keeps its order.
  return keyed
    .sort((a, b) => b.number - a.number || b.millis - a.millis)
    .map(({ manifest }) => manifest);
}

export function summarizeManifests(
  manifests: readonly ManifiestoEntrega[],
): ManifestHistorySummary {
  const states = manifests.map(({ estado }) => normalizeStatusText(estado));
  return {
    total: manifests.length,
    finalizados: states.filter((state) => state === 'FINALIZADO').length,
    enCurso: states.filter((state) => state === 'EN CURSO' || state === 'ASIGNADO').length,
    recaudo: sumOf(manifests, ({ recaudoTotal }) => toFiniteNumber(recaudoTotal)),
  };
}

/** Up to here every page has its button. */
const SHOWN_WHOLE = 7;

/** Numbers of the page buttons; null stands for a gap. */
export function listPageButtons(pages: number, current: number): (number | null)[] {
  const all = Array.from({ length: pages }, (_, index) => index + 1);
  if (pages <= SHOWN_WHOLE) return all;
  // Page 5 of 10 keeps 1, 4, 5, 6 and 10; the steps from 1 to 4 and from 6 to 10 exceed 1, so a
  // null goes before 4 and before 10.
  const shown = all.filter((page) => page === 1 || page === pages || Math.abs(page - current) <= 1);
  return shown.flatMap((page, index) =>
    index > 0 && page - Number(shown[index - 1]) > 1 ? [null, page] : [page],
  );
}
