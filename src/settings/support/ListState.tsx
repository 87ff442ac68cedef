/*
 * Chooses what a support list shows: placeholder rows while loading, then the children if there
 * are rows. A failure appears above any rows already held, and replaces the empty text when there
 * are none.
 */
import type { ReactNode } from 'react';
import { LoadFailure } from '@/controls/LoadFailure';
import { LoadingRows } from '@/controls/LoadingRows';
import type { SupportList } from '@/settings/support/useSupportList';

interface ListStateProps {
  list: SupportList<unknown>;
  /** Said in place of the rows when the list has come and holds none. */
  empty: string;
  children: ReactNode;
}

export function ListState({
  list: { rows, isLoading, failure, retry },
  empty,
  children,
}: ListStateProps) {
  if (isLoading) return <LoadingRows rows={2} />;
  return (
    <>
      {failure ? <LoadFailure message={failure} onRetry={retry} /> : null}
      {rows.length > 0 ? children : null}
      {rows.length > 0 || failure ? null : <p className="muted">{empty}</p>}
    </>
  );
}
