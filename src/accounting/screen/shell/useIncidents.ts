/*
 * Reads a company's incidents when the control or the summary opens, and holds the answers in one
 * state. As each answer is merged into what was held, the list survives a visit to the summary,
 * and the count is at hand before either section has read again.
 */
import { useEffect, useState } from 'react';
import type { AccountingScreen } from '@/accounting/screen/shell/accountingScreen';
import {
  countOpenAccountingIncidents,
  listAccountingIncidents,
} from '@/accounting/services/accountingReads';
import type { IncidenciaContable } from '@/accounting/services/accountingRecords';
import type { AccountingSection } from '@/core/permissions/accountingCapabilities';

interface HeldIncidents {
  list: IncidenciaContable[];
  openCount: number;
  state: AccountingScreen['incidentsState'];
}

async function readIncidents(companyId: string): Promise<HeldIncidents> {
  const list = await listAccountingIncidents(companyId);
  return {
    list,
    openCount: list.filter(({ status }) => status === 'ABIERTA').length,
    state: 'ready',
  };
}

/** The control reads the list and the summary only its count, on each visit; nothing is read for the id "". */
export function useIncidents(companyId: string, section: AccountingSection) {
  const [held, setHeld] = useState<HeldIncidents>({ list: [], openCount: 0, state: 'loading' });

  useEffect(() => {
    if (!companyId || (section !== 'CONTROL' && section !== 'RESUMEN')) return;
    // Turns false when the section or company changes, so that a late answer can't overwrite a
    // newer one.
    let isCurrent = true;
    // The summary's answer has only `openCount`, so merging it leaves the list and its state as
    // they were.
    const read =
      section === 'CONTROL'
        ? readIncidents(companyId)
        : countOpenAccountingIncidents(companyId).then((openCount) => ({ openCount }));
    read.then(
      (answer) => isCurrent && setHeld((last) => ({ ...last, ...answer })),
      // What was known stays until the next visit.
      () => {
        // A failed count changes nothing. A failed list is marked as failed only when no list had
        // arrived before.
        if (!isCurrent || section !== 'CONTROL') return;
        setHeld((last) => (last.state === 'ready' ? last : { ...last, state: 'failed' }));
      },
    );
    return () => {
      isCurrent = false;
    };
  }, [companyId, section]);

  // Replaces everything held. If the read fails, the caller gets the error and the state stays as
  // it was.
  const reload = async () => {
    if (companyId) setHeld(await readIncidents(companyId));
  };
  return { ...held, reload };
}
