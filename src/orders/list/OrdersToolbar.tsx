import {
  ArrowRightLeft,
  CalendarDays,
  Download,
  FilePlus,
  Funnel,
  type LucideIcon,
  Plus,
  Printer,
  ReceiptText,
  Table,
  Trash2,
  Upload,
} from 'lucide-react';
import { useState } from 'react';
import { DateRangePickerButton } from '@/controls/DateRangePickerButton';
import { useAction } from '@/controls/useAction';
import type { OrderFilters } from '@/orders/list/orderSearch';
import { SearchBox } from '@/orders/list/SearchBox';
import type { OrderFiltersView } from '@/orders/list/useOrderFilters';
import styles from './PedidosList.module.css';

interface FindBarProps {
  filters: OrderFilters;
  setFilter: OrderFiltersView['setFilter'];
  isPhone: boolean;
  /** Phones only. */
  onOpenFilters?(): void;
  /** Absent where nobody may add an order. */
  onAdd?(): void;
  addButtonIconName?: string;
}

const ADD_ICONS = new Map<string, LucideIcon>([['invoice-plus', FilePlus]]);

export function FindBar({
  filters,
  setFilter,
  isPhone,
  onOpenFilters,
  onAdd,
  addButtonIconName = 'invoice-plus',
}: FindBarProps) {
  const AddIcon = ADD_ICONS.get(addButtonIconName) ?? Plus;
  return (
    <div className={`layout-toolbar ${styles.find}`}>
      <SearchBox value={filters.search} onSearch={(text) => setFilter('search', text)} />
      {onOpenFilters ? (
        <button
          className={`btn small${filters.invoice || filters.client ? ' active' : ''}`}
          type="button"
          title="Filtros"
          aria-label="Filtros"
          onClick={onOpenFilters}
        >
          <Funnel aria-hidden="true" />
        </button>
      ) : null}
      {onAdd ? (
        <button
          className="btn small primary"
          type="button"
          title="Pedido"
          aria-label="Pedido"
          onClick={onAdd}
        >
          <AddIcon aria-hidden="true" />
          <span>Pedido</span>
        </button>
      ) : null}
      <DateRangePickerButton
        start={filters.start}
        end={filters.end}
        onChangeStart={(day) => setFilter('start', day)}
        onChangeEnd={(day) => setFilter('end', day)}
        buttonClassName="btn small"
        buttonContent={<CalendarDays aria-hidden="true" />}
        active={Boolean(filters.start || filters.end)}
        minWidth={isPhone ? 40 : 32}
        ariaLabel="Filtrar por fecha"
      />
    </div>
  );
}

/** The buttons beside the list's own; absent ones aren't offered. */
export interface BulkActions {
  onChangeState?(): void;
  onPrintReceipts?(): void;
  onPrintLetters?(): void;
  onDelete?(): void;
  onExportSummary?(): Promise<void>;
  onImport?(): void;
  onExportAll?(): Promise<void>;
}

const TOOLS: {
  action: keyof BulkActions;
  title: string;
  Icon: LucideIcon;
  needsSelection?: boolean;
  /** Takes a while with many orders; one export runs at a time. */
  isExport?: boolean;
}[] = [
  {
    action: 'onChangeState',
    title: 'Cambiar Estado',
    Icon: ArrowRightLeft,
    needsSelection: true,
  },
  {
    action: 'onPrintReceipts',
    title: 'Imprimir Tirillas',
    Icon: ReceiptText,
    needsSelection: true,
  },
  { action: 'onPrintLetters', title: 'Imprimir Cartas', Icon: Printer, needsSelection: true },
  {
    action: 'onDelete',
    title: 'Eliminar Pedidos Seleccionados',
    Icon: Trash2,
    needsSelection: true,
  },
  { action: 'onExportSummary', title: 'Resumen Plano', Icon: Table, isExport: true },
  { action: 'onImport', title: 'Importar', Icon: Upload },
  { action: 'onExportAll', title: 'Exportar Excel Completo', Icon: Download, isExport: true },
];

export function BulkToolbar({ actions, selected }: { actions: BulkActions; selected: number }) {
  const exporting = useAction();
  const [exported, setExported] = useState<keyof BulkActions>();
  const startExport = (action: keyof BulkActions) =>
    void exporting.run(() => {
      setExported(action);
      return actions[action]?.();
    });
  const offered = TOOLS.filter(({ action }) => actions[action]);
  if (offered.length === 0) return null;
  return (
    <div className={`layout-toolbar ${styles.tools}`}>
      {offered.map(({ action, title, Icon, needsSelection = false, isExport = false }) => (
        <button
          key={action}
          className={`btn small ${needsSelection ? '' : styles.ofList}`}
          type="button"
          disabled={(needsSelection && selected === 0) || (isExport && exporting.isBusy)}
          onClick={isExport ? () => startExport(action) : actions[action]}
        >
          <Icon aria-hidden="true" />
          {exporting.isBusy && action === exported ? 'Exportando…' : title}
        </button>
      ))}
    </div>
  );
}
