/*
 * Keeps a seller's route of one day in scoped storage, one entry for each user and date, so that a
 * start has a route before the cloud answers.
 */
import { isRecord } from '@/core/documents/fieldKinds';
import { readScopedJson, writeScopedJsonOfDay } from '@/core/storage/scopedStorage';
import { type CandidatoRuta, readCandidate } from '@/seller/day-route/sellerRouteCandidates';

const cacheName = (userId: string) => `app_cached_vendor_route_v1:${userId}`;

export function readCachedRoute(userId: string, date: string): CandidatoRuta | null {
  const cached = readScopedJson(`${cacheName(userId)}:${date}`);
  // A stored null reads like a missing copy, so the caller must still ask the cloud.
  return isRecord(cached) && typeof cached.id === 'string' ? readCandidate(cached) : null;
}

/** Null says that the seller has no route that day. */
export function cacheRoute(userId: string, date: string, route: CandidatoRuta | null): void {
  writeScopedJsonOfDay(cacheName(userId), date, route);
}
