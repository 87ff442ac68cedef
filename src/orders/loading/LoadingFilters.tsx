import { ChevronsDownUp, ChevronsUpDown, FileSpreadsheet, ListChecks } from 'lucide-react';
import { DateRangePickerButton } from '@/controls/DateRangePickerButton';
import { ALL_SELLERS, type LoadingOrder } from '@/orders/loading/loadingList';
import { OptionFilter } from '@/orders/loading/OptionFilter';
import type { DailyLoading } from '@/orders/loading/useDailyLoading';
import styles from './CargueDiario.module.css';

const ORDERS: Record<LoadingOrder, string> = {
  categoria: 'Categoría',
  nombre: 'Nombre',
  cantidad: 'Cantidad',
};

export function LoadingFilters({ loading }: { loading: DailyLoading }) {
  const { filters, change } = loading;
  const { municipalities } = filters;
  const chooseSeller = (seller: string) => change({ seller, sellerSearch: '' });
  return (
    <div className={styles.filters}>
      <div className="field">
        <span>Rango</span>
        <DateRangePickerButton
          start={filters.start}
          end={filters.end}
          onChangeStart={loading.changeStart}
          onChangeEnd={loading.changeEnd}
          active={Boolean(filters.start || filters.end)}
          ariaLabel="Rango"
          className={styles.range}
        />
      </div>
      <OptionFilter
        label="Vendedor"
        placeholder="Filtrar por vendedor"
        search={filters.sellerSearch}
        onSearch={(sellerSearch) => change({ sellerSearch })}
        options={loading.sellers}
        isChosen={({ valor }) => valor === filters.seller}
        onChoose={({ valor }) => chooseSeller(valor)}
      >
        {(close) => (
          <button
            className={styles.option}
            type="button"
            aria-pressed={filters.seller === ALL_SELLERS}
            onClick={() => {
              chooseSeller(ALL_SELLERS);
              close();
            }}
          >
            <b>🌐 Todos</b>
          </button>
        )}
      </OptionFilter>
      <OptionFilter
        label="Municipio"
        placeholder="Filtrar por municipio"
        search={filters.municipalitySearch}
        onSearch={(municipalitySearch) => change({ municipalitySearch })}
        options={loading.municipalityOptions}
        isMultiple
        isChosen={({ valor }) => municipalities.includes(valor)}
        onChoose={({ valor }) => {
          const others = municipalities.filter((other) => other !== valor);
          const isChosen = others.length < municipalities.length;
          change({ municipalities: isChosen ? others : [...others, valor] });
        }}
      >
        {() => (
          <div className={styles.bulk}>
            <button
              className="btn small"
              type="button"
              onClick={() =>
                change({ municipalities: loading.municipalityOptions.map(({ valor }) => valor) })
              }
            >
              Todos
            </button>
            <button
              className="btn small"
              type="button"
              onClick={() => change({ municipalities: [] })}
            >
              Ninguno
            </button>
          </div>
        )}
      </OptionFilter>
      <label className="field">
        <span>Buscar Producto</span>
        <input
          className="input"
          placeholder="SKU, nombre..."
          value={filters.search}
          onChange={(event) => change({ search: event.target.value })}
        />
      </label>
      <label className="field">
        <span>Ordenar</span>
        <select
          value={filters.order}
          onChange={(event) => change({ order: event.target.value as LoadingOrder })}
        >
          {Object.entries(ORDERS).map(([order, name]) => (
            <option key={order} value={order}>
              {name}
            </option>
          ))}
        </select>
      </label>
      <LoadingActions loading={loading} />
    </div>
  );
}

function LoadingActions({ loading }: { loading: DailyLoading }) {
  const { rows, blocks, areAllMarked, openCategories } = loading;
  const areAllClosed = openCategories.size === 0;
  const BlocksIcon = areAllClosed ? ChevronsUpDown : ChevronsDownUp;
  return (
    <div className={styles.actions}>
      <button
        className="btn small"
        type="button"
        title={areAllMarked ? 'Desmarcar Todos' : 'Marcar Todos'}
        disabled={!rows.length}
        onClick={() => loading.markAll(!areAllMarked)}
      >
        <ListChecks aria-hidden="true" />
        Seleccionar
      </button>
      <button
        className="btn small"
        type="button"
        title={areAllClosed ? 'Desplegar todas las categorías' : 'Contraer todas las categorías'}
        disabled={!blocks.length}
        onClick={loading.toggleAllBlocks}
      >
        <BlocksIcon aria-hidden="true" />
        {areAllClosed ? 'Desplegar' : 'Contraer'}
      </button>
      <button
        className="btn small"
        type="button"
        title="Exportar listado detallado de productos por factura."
        disabled={!rows.length}
        onClick={loading.exportDetail}
      >
        <FileSpreadsheet aria-hidden="true" />
        Desglosado
      </button>
      <button
        className="btn small"
        type="button"
        title="Exportar listado consolidado de productos."
        disabled={!rows.length}
        onClick={loading.exportTotals}
      >
        <FileSpreadsheet aria-hidden="true" />
        Unificado
      </button>
    </div>
  );
}
