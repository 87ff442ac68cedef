/*
 * Builds live Firestore sources for the manifests of a day range and for the payments due by a
 * day. Manifests need two queries, because their `fecha` may be a timestamp or a text; the answers
 * are held side by side, merged by id and passed on as one list.
 */
import { collection, query, Timestamp, where } from 'firebase/firestore';
import { addDays } from '@/core/calendar/calendarDates';
import { db } from '@/core/cloud/cloudClient';
import type { LiveSource } from '@/core/live/useLiveSource';
import type { ManifiestoEntrega } from '@/core/records/manifestRecords';
import { readStoredManifest } from '@/core/records/storedManifest';
import { readStoredScheduledPayment } from '@/finance/planning/storedScheduledPayment';
import type { DayRange } from '@/finance/profitability/summaryPeriod';
import { liveQuery } from '@/finance/shared/liveQuery';

/**
 * The time part makes JavaScript read the day in local time; a bare date would be read as UTC and
 * could shift the bounds by hours.
 */
const midnight = (day: string) => Timestamp.fromDate(new Date(`${day}T00:00`));

/**
 * Both bounds must be of one type, since a Firestore range finds values of the same type as its
 * bound.
 */
const manifestsBetween = (from: unknown, before: unknown) =>
  liveQuery(
    () =>
      query(
        collection(db, 'manifiestos_entrega'),
        where('fecha', '>=', from),
        where('fecha', '<', before),
      ),
    readStoredManifest,
  );

/** A range finds either timestamps or texts, so there are two. */
export const liveManifestsOf =
  ({ start, end }: DayRange): LiveSource<ManifiestoEntrega[]> =>
  (onData, onError) => {
    // The upper bound is exclusive, so the day after is used: a range ending on 31 January still
    // includes a manifest stamped 18:00 that day.
    const dayAfter = addDays(end, 1);
    const sources = [
      manifestsBetween(midnight(start), midnight(dayAfter)),
      manifestsBetween(start, dayAfter),
    ];
    // Keyed by the query's place, so a fresh answer replaces the earlier one of the same query and
    // leaves the other untouched.
    const answers = new Map<number, ManifiestoEntrega[]>();
    const stops = sources.map((source, place) =>
      source((manifests) => {
        // Nothing is passed on until both queries have answered, or the first would look like the
        // full list. From then on each update sends the whole merged list, with an id found twice
        // kept once.
        answers.set(place, manifests);
        if (answers.size < sources.length) return;
        onData([
          ...new Map(
            [...answers.values()].flat().map((manifest) => [manifest.id, manifest]),
          ).values(),
        ]);
      }, onError),
    );
    // Both subscriptions must end together; one left open would go on calling `onData`.
    return () => {
      for (const stop of stops) stop();
    };
  };

/** Without a lower bound: a series that began earlier still falls due. */
export const livePaymentsDueBy = (end: string) =>
  liveQuery(
    () => query(collection(db, 'pagos_programados'), where('fechaProgramada', '<=', end)),
    readStoredScheduledPayment,
  );
