import { useState } from 'react';
import type { ContactKind } from '@/admin/dashboard/ContactKindChooser';
import type { AdminNavigation } from '@/admin/dashboard/useAdminNavigation';
import type { ScreenId } from '@/controls/navigation/screenIds';

/** The kind of the contact that is being created, and the question for it. */
export interface NewContact {
  kind: ContactKind;
  isAsking: boolean;
  ask(): void;
  cancel(): void;
  choose(kind: ContactKind): void;
}

export function useNewContact(
  adminView: ScreenId,
  navigateWithClient: AdminNavigation['navigateWithClient'],
): NewContact {
  const [kind, setKind] = useState<ContactKind>('CLIENT');
  const [isAsking, setIsAsking] = useState(false);
  // The phone's back gesture may leave the list under the open question.
  if (isAsking && adminView !== 'CLIENTES_LIST') setIsAsking(false);

  return {
    kind,
    isAsking,
    ask: () => setIsAsking(true),
    cancel: () => setIsAsking(false),
    choose(chosen) {
      setKind(chosen);
      setIsAsking(false);
      void navigateWithClient('CLIENTES_CREATE', '');
    },
  };
}
