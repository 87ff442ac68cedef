import { useState } from 'react';
import type { SoporteTicket } from '@/settings/support/supportRecords';

/** The first ticket until another is chosen. The selection stays when the order changes, and falls back when it leaves the list. */
export function useSelectedTicket(tickets: readonly SoporteTicket[]) {
  const [selectedId, select] = useState('');
  const selected = tickets.find(({ id }) => id === selectedId) ?? tickets[0] ?? null;
  if ((selected?.id ?? '') !== selectedId) select(selected?.id ?? '');
  return { selected, select };
}
