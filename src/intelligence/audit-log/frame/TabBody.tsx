import type { ReactNode } from 'react';
import { EmptyState } from '@/controls/EmptyState';
import { LoadFailure } from '@/controls/LoadFailure';
import { LoadingRows } from '@/controls/LoadingRows';
import type { LoadState } from '@/intelligence/audit-log/useAuditQueries';

interface TabBodyProps {
  /** The reads that the tab rests on. */
  loads: readonly LoadState[];
  hasRows: boolean;
  /** The rows are still being worked out. */
  isWorking?: boolean;
  whenEmpty: string;
  /** The table. */
  children: ReactNode;
}

/** A tab is called empty only once the server has answered all its reads. */
export function TabBody({ loads, hasRows, isWorking, whenEmpty, children }: TabBodyProps) {
  const failed = loads.filter(({ hasFailed }) => hasFailed);
  const retry = () => {
    for (const load of failed) load.retry();
  };
  const withoutRows =
    isWorking || loads.some(({ isLoading }) => isLoading) ? (
      <LoadingRows />
    ) : (
      <EmptyState list={null} message={whenEmpty} />
    );
  return (
    <>
      {failed.length > 0 && (
        <LoadFailure message="No fue posible cargar los registros." onRetry={retry} />
      )}
      {hasRows ? children : failed.length === 0 && withoutRows}
    </>
  );
}
