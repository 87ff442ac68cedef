import { BarChart3, CalendarDays, ClipboardX, Download, MessageSquareX, Users } from 'lucide-react';
import { useDeferredValue, useState } from 'react';
import { useIsAwaited } from '@/controls/app/awaitedLists';
import { DateRangePickerButton } from '@/controls/DateRangePickerButton';
import { EmptyState } from '@/controls/EmptyState';
import { LoadingRows } from '@/controls/LoadingRows';
import { Pager } from '@/controls/Pager';
import { ScreenHeader } from '@/controls/ScreenHeader';
import { usePages } from '@/controls/usePages';
import { useConfigDocument } from '@/core/live/useConfigDocument';
import { showErrorAlert } from '@/core/messages/alertService';
import type { MaestroItem } from '@/core/records/maestroItem';
import { readMasterList } from '@/core/records/storedConfiguration';
import type { VisitaCliente } from '@/core/records/visitRecords';
import { useIsMobile } from '@/core/viewport/viewportStore';
import { type NoSaleDraft, NoSaleTable } from '@/routes/no-sales/NoSaleTable';
import type { NoSaleRecord } from '@/routes/no-sales/noSaleRecords';
import {
  createReasonThemes,
  filterNoSales,
  type NoSaleFilter,
  rankReasons,
  rankSellers,
} from '@/routes/no-sales/noSaleSummary';
import { downloadNoSales } from '@/routes/no-sales/noSaleWorkbook';
import { RankedList } from '@/routes/no-sales/RankedList';
import { ReasonChart } from '@/routes/no-sales/ReasonChart';
import { useNoSales } from '@/routes/no-sales/useNoSales';
import styles from './NoVentaRegistros.module.css';

export interface NoVentaRegistrosProps {
  /** Absent or null: the records of all clients. */
  cliente?: { codigo: string; nombre_negocio?: string; nombre?: string } | null;
  allVisitas: readonly VisitaCliente[];
}

const PAGE_SIZE = 20;
const NO_REASONS: MaestroItem[] = [];

/** A hook of its own, so that a typed letter waits for no pass over the records. */
function useFound(records: readonly NoSaleRecord[], filter: NoSaleFilter) {
  const settled = useDeferredValue(filter);
  return filterNoSales(records, settled);
}

/** Loaded on demand. It has no control for leaving: a host that needs one draws its own. */
export function NoVentaRegistros({ cliente, allVisitas }: NoVentaRegistrosProps) {
  const isMobile = useIsMobile();
  const { records, loading, correct, remove } = useNoSales(
    allVisitas,
    cliente ? String(cliente.codigo ?? '') : null,
  );
  const isCounted = !useIsAwaited('visits') && (!loading || records.length > 0);
  const { data: storedReasons } = useConfigDocument(
    'configuracion/maestroMotivosNoVenta',
    'items',
    NO_REASONS,
  );
  const reasons = readMasterList(storedReasons);
  const [filter, setFilter] = useState<NoSaleFilter>({ search: '', start: '', end: '' });

  const [draft, setDraft] = useState<NoSaleDraft | null>(null);
  const [chartShown, setChartShown] = useState(false);

  const found = useFound(records, filter);
  const { page, rows, onPage } = usePages(found, PAGE_SIZE, [filter]);
  const ranking = rankReasons(found);
  const themeOf = createReasonThemes(ranking);

  const narrow = (part: Partial<NoSaleFilter>) => setFilter((earlier) => ({ ...earlier, ...part }));
  const save = async (correction: NoSaleDraft) => {
    if (await correct(correction.id, correction)) setDraft(null);
  };

  return (
    <div className="global-view-container layout-page">
      <ScreenHeader
        icon={<ClipboardX aria-hidden="true" />}
        color="#dc2626"
        className={cliente ? styles.besideClose : undefined}
        title={cliente ? 'No Ventas Cliente' : 'No Ventas'}
        subtitle={
          cliente
            ? cliente.nombre_negocio || cliente.nombre || 'Detalle del cliente'
            : 'Gestión y operación del módulo'
        }
      >
        {cliente && isMobile ? null : (
          <div className={`search-bar ${styles.tools}`}>
            <input
              placeholder="Buscar"
              aria-label="Buscar"
              value={filter.search}
              onChange={(event) => narrow({ search: event.target.value })}
            />
            <DateRangePickerButton
              start={filter.start}
              end={filter.end}
              onChangeStart={(start) => narrow({ start })}
              onChangeEnd={(end) => narrow({ end })}
              buttonClassName={toolClass(filter.start !== '' || filter.end !== '')}
              buttonLabel="Fecha"
              buttonContent={isMobile ? <CalendarDays aria-hidden="true" /> : undefined}
              ariaLabel={isMobile ? 'Fecha' : undefined}
              minWidth={40}
            />
            <button
              className={toolClass(chartShown)}
              type="button"
              aria-pressed={chartShown}
              onClick={() => setChartShown(!chartShown)}
            >
              <BarChart3 aria-hidden="true" />
              <span>Gráfico</span>
            </button>
            <button
              className="btn small"
              type="button"
              onClick={() =>
                downloadNoSales(found).catch(() =>
                  showErrorAlert('No se pudo crear el archivo. Intente de nuevo.'),
                )
              }
            >
              <Download aria-hidden="true" />
              <span>Exportar</span>
            </button>
          </div>
        )}
      </ScreenHeader>
      <div className={styles.summary}>
        <section className={`card ${styles.total}`}>
          <h2>Total Registros</h2>
          <b>{isCounted ? found.length : '…'}</b>
          <p>En el período seleccionado</p>
        </section>
        <RankedList
          title="Desglose por Motivo"
          icon={<MessageSquareX aria-hidden="true" />}
          color="#dc2626"
          entries={ranking}
          isCounted={isCounted}
          themeOf={themeOf}
        />
        <RankedList
          title="Desglose por Vendedor"
          icon={<Users aria-hidden="true" />}
          color="#f97316"
          entries={rankSellers(found)}
          isCounted={isCounted}
        />
      </div>
      {chartShown ? <ReasonChart ranking={ranking} /> : null}
      <section className="card table-frame">
        {loading ? <LoadingRows rows={6} /> : null}
        {!loading && rows.length === 0 ? (
          <EmptyState
            list="visits"
            message="No se encontraron registros"
            hint="Pruebe ajustando los filtros o revisando si hay datos disponibles."
          />
        ) : null}
        {!loading && rows.length > 0 ? (
          <NoSaleTable
            records={rows}
            ofOneClient={Boolean(cliente)}
            reasons={reasons.map(({ nombre }) => nombre)}
            themeOf={themeOf}
            draft={draft}
            onDraft={setDraft}
            onSave={save}
            onRemove={remove}
          />
        ) : null}
      </section>
      {!loading && found.length > PAGE_SIZE ? (
        <Pager page={page} pageSize={PAGE_SIZE} total={found.length} onPage={onPage} />
      ) : null}
    </div>
  );
}

const toolClass = (isOn: boolean) => (isOn ? 'btn small secondary' : 'btn small');

export default NoVentaRegistros;
