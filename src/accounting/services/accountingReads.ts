import {
  collection,
  doc,
  getCountFromServer,
  getDoc,
  getDocs,
  getDocsFromCache,
  type QuerySnapshot,
  query,
  where,
} from 'firebase/firestore';
import { accountingPaths } from '@/accounting/services/accountingPaths';
import type {
  CuentaContable,
  Empresa,
  IncidenciaContable,
  PeriodoContable,
} from '@/accounting/services/accountingRecords';
import {
  compareAccountCodes,
  readStoredAccount,
  readStoredCompany,
  readStoredIncident,
  readStoredPeriod,
} from '@/accounting/services/storedLedger';
import { db } from '@/core/cloud/cloudClient';
import { readTimestampMillis } from '@/core/time/timestamps';

/** The document's id only stands in for a missing one. */
const fieldsOf = (snapshot: QuerySnapshot) =>
  snapshot.docs.map((document) => ({ id: document.id, ...document.data() }));

const toAccounts = (snapshot: QuerySnapshot) =>
  fieldsOf(snapshot)
    .map(readStoredAccount)
    .sort((one, other) => compareAccountCodes(one.code, other.code));

const toPeriods = (snapshot: QuerySnapshot) =>
  fieldsOf(snapshot)
    .map(readStoredPeriod)
    .sort((one, other) => other.startDate.localeCompare(one.startDate));

/** What the device holds of a collection; none when it can't be read. */
function readFromDevice<T>(path: string, toList: (snapshot: QuerySnapshot) => T[]) {
  return getDocsFromCache(collection(db, path)).then(toList, (): T[] => []);
}

/** Null when accounting was never set up. */
export async function getAccountingCompany(companyId: string): Promise<Empresa | null> {
  const company = await getDoc(doc(db, accountingPaths(companyId).empresa));
  return company.exists() ? readStoredCompany({ id: company.id, ...company.data() }) : null;
}

/** By code, compared as numbers. */
export async function listAccounts(companyId: string): Promise<CuentaContable[]> {
  return toAccounts(await getDocs(collection(db, accountingPaths(companyId).cuentas)));
}

/** From the device alone; empty when nothing is held there. */
export async function listAccountsCached(companyId: string): Promise<CuentaContable[]> {
  return readFromDevice(accountingPaths(companyId).cuentas, toAccounts);
}

/** Newest first. */
export async function listAccountingPeriods(companyId: string): Promise<PeriodoContable[]> {
  return toPeriods(await getDocs(collection(db, accountingPaths(companyId).periodos)));
}

/** From the device alone; empty when nothing is held there. */
export async function listAccountingPeriodsCached(companyId: string): Promise<PeriodoContable[]> {
  return readFromDevice(accountingPaths(companyId).periodos, toPeriods);
}

const openFirst = ({ status }: IncidenciaContable) => (status === 'ABIERTA' ? 0 : 1);

/** Open ones first, then the latest change first. */
export async function listAccountingIncidents(companyId: string): Promise<IncidenciaContable[]> {
  return fieldsOf(await getDocs(collection(db, accountingPaths(companyId).incidencias)))
    .map(readStoredIncident)
    .sort(
      (one, other) =>
        openFirst(one) - openFirst(other) ||
        readTimestampMillis(other.updatedAt) - readTimestampMillis(one.updatedAt),
    );
}

export async function countOpenAccountingIncidents(companyId: string): Promise<number> {
  const incidents = collection(db, accountingPaths(companyId).incidencias);
  const answer = await getCountFromServer(query(incidents, where('status', '==', 'ABIERTA')));
  return answer.data().count;
}
