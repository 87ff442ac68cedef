import type { LucideIcon } from 'lucide-react';
import type { ReactNode } from 'react';
import { LoadFailure } from '@/controls/LoadFailure';
import { LoadingRows } from '@/controls/LoadingRows';
import { InventoryTable } from '@/intelligence/inventory-health/shared/InventoryTable';
import { ListTitle } from '@/intelligence/inventory-health/shared/ListTitle';
import type { CostRecords } from '@/products/cost-audit/useCostRecords';

interface CostingListProps {
  icon: LucideIcon;
  title: string;
  accent: string;
  columns: readonly string[];
  wordColumns: number;
  emptyText: string;
  records: CostRecords<unknown>;
  children: ReactNode;
}

/** Says that there is nothing only after the server has said so. */
export function CostingList({
  icon,
  title,
  accent,
  columns,
  wordColumns,
  emptyText,
  records,
  children,
}: CostingListProps) {
  const { rows, isLoading, hasFailed, retry } = records;
  const isEmpty = rows.length === 0;
  const isAnswered = !isLoading && !hasFailed;
  return (
    <section className="layout-stack-md">
      <ListTitle icon={icon} title={title} accent={accent} />
      {hasFailed && <LoadFailure message="No fue posible cargar los registros." onRetry={retry} />}
      {isEmpty && isLoading && <LoadingRows />}
      {(isAnswered || !isEmpty) && (
        <InventoryTable
          label={title}
          columns={columns}
          wordColumns={wordColumns}
          minWidth={820}
          maxHeight={520}
          emptyText={isEmpty && emptyText}
        >
          {children}
        </InventoryTable>
      )}
    </section>
  );
}
