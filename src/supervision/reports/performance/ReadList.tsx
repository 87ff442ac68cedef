import type { ReactNode } from 'react';
import { EmptyState } from '@/controls/EmptyState';
import { LoadFailure } from '@/controls/LoadFailure';
import { LoadingRows } from '@/controls/LoadingRows';
import type { Read } from '@/controls/useRead';
import { CardWindow } from '@/supervision/crm/controls/CardWindow';

export const LOAD_FAILED = 'Error al cargar datos del colaborador.';

export type ListRead<T> = Pick<Read<T[]>, 'data' | 'failure' | 'retry'>;

export interface ReadListProps<T> {
  read: ListRead<T>;
  whenEmpty: string;
  children(record: T): ReactNode;
}

/** Cards of what was read, or why there are none. */
export function ReadList<T extends { id: string }>({
  read,
  whenEmpty,
  children,
}: ReadListProps<T>) {
  if (read.failure) return <LoadFailure message={LOAD_FAILED} onRetry={read.retry} />;
  if (!read.data) return <LoadingRows />;
  if (read.data.length === 0) return <EmptyState list={null} message={whenEmpty} />;
  return (
    <CardWindow records={read.data} height={104}>
      {children}
    </CardWindow>
  );
}
