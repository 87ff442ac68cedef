/*
 * Finds the daily KPI document of one seller and day when it isn't known under which name it was
 * stored. dayRecordOwners gathers the candidate names; readStoredDayRecord builds one id per name,
 * reads them all at once and keeps a single record.
 */
import { doc, getDoc } from 'firebase/firestore';
import { db } from '@/core/cloud/cloudClient';
import { requireDocumentId } from '@/core/documents/documentIds';
import { recordOf } from '@/core/documents/fieldKinds';
import { toFiniteNumber } from '@/core/formatting/numbers';
import { distinctTexts } from '@/core/text/trimmedText';
import { DAILY_ROUTE_KPI_COLLECTION } from '@/routes/services/routeDailySnapshot';
import type { KpiRutaDiaria } from '@/routes/services/routeRecords';
import { presentValues } from '@/seller/identity/clientIdentity';
import type { SignedInSeller } from '@/seller/identity/signedInSeller';

const NAMING_FIELDS = ['id', 'authUid', 'authEmail', 'username', 'email', 'name', 'displayName'];

const FIGURES = [
  'totalVisitas',
  'visitasRealizadas',
  'visitasPendientes',
  'clientesCompraron',
  'metaDinero',
  'especializados',
  'intermedios',
  'distribucion',
  'recuperar',
  'potencial',
  'inactivos',
];

/**
 * Negative figures count as 0, so a stored -3 reads as 0.
 */
const figure = (stored: unknown) => Math.max(toFiniteNumber(stored), 0);

const readRecord = recordOf<Partial<KpiRutaDiaria>>({
  ...Object.fromEntries(FIGURES.map((field) => [field, figure])),
  routeName: 'text',
});

/**
 * Ranks by total visits, then visits done, then clients who bought, as long as the last two stay
 * below 100: 12, 9 and 4 give 120,904.
 */
const fullness = (record: Partial<KpiRutaDiaria>) =>
  10_000 * (record.totalVisitas ?? 0) +
  100 * (record.visitasRealizadas ?? 0) +
  (record.clientesCompraron ?? 0);

/** The names under which the seller's days may have been stored. */
export const dayRecordOwners = ({ userId, profile, name }: SignedInSeller): string[] =>
  distinctTexts([userId, ...presentValues(profile, NAMING_FIELDS), name]);

/** The fullest record of the day. Never rejects: a name that makes no id, or a failed read, gives no record. */
export async function readStoredDayRecord(
  owners: readonly string[],
  day: string,
): Promise<Partial<KpiRutaDiaria> | undefined> {
  // With allSettled one rejected read doesn't discard the others.
  const reads = await Promise.allSettled(
    owners.map(async (owner) => {
      // Inside the async callback a throw here rejects this owner's read only.
      const id = `${requireDocumentId(owner)}_${day}`;
      return readRecord((await getDoc(doc(db, DAILY_ROUTE_KPI_COLLECTION, id))).data());
    }),
  );
  // Equal fullness keeps the order of `owners`, so the earlier name wins.
  return reads
    .flatMap((read) => (read.status === 'fulfilled' && read.value?.fecha === day ? read.value : []))
    .sort((a, b) => fullness(b) - fullness(a))[0];
}
