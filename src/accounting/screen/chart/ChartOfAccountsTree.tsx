/*
 * Shows the chart of accounts as a table that folds, with class tabs, a search and the form for
 * changes. Accounts become a tree, the filter cuts it down, and toAccountRows flattens what is
 * open into rows. The filter, the search and the open ids live here, while useChartForm holds the
 * change in progress. A tool pressed in a row starts a change, which opens the form above the
 * table.
 */
import { useState } from 'react';
import { AccountCells } from '@/accounting/screen/chart/AccountCells';
import {
  ACCOUNT_CLASS_FILTERS,
  buildAccountTree,
  type ClassFilter,
  filterAccountTree,
  parentIds,
  toAccountRows,
} from '@/accounting/screen/chart/accountTree';
import { ChartForm } from '@/accounting/screen/chart/ChartForm';
import { startChange } from '@/accounting/screen/chart/chartChanges';
import { type ChartHost, useChartForm } from '@/accounting/screen/chart/useChartForm';
import shared from '@/accounting/screen/shell/accounting.module.css';
import { LedgerTable } from '@/accounting/screen/shell/LedgerTable';
import { EmptyState } from '@/controls/EmptyState';
import { TabMenu } from '@/controls/TabMenu';
import styles from './chart.module.css';

export interface ChartOfAccountsTreeProps extends ChartHost {
  puedeAdministrar: boolean;
}

const HEADINGS = ['Código', 'Cuenta y jerarquía', 'Clase', 'Naturaleza', 'Uso'];

export function ChartOfAccountsTree(props: ChartOfAccountsTreeProps) {
  const { cuentas, puedeAdministrar } = props;
  const [classFilter, setClassFilter] = useState<ClassFilter>('TODAS');
  const [search, setSearch] = useState('');
  const [expanded, setExpanded] = useState<readonly string[]>([]);
  // The updater works on the latest list, even if the hook calls it long after this render. An id
  // added twice does no harm: `includes` ignores it and closing removes both.
  const { form, setForm, isBusy, submit } = useChartForm(props, (id) =>
    setExpanded((last) => [...last, id]),
  );

  const visible = filterAccountTree(buildAccountTree(cuentas), classFilter, search);
  // A search opens every branch so that matches show, but leaves `expanded` alone; once the search
  // is cleared, the chart folds as before.
  const rows = toAccountRows(visible, (id) => search.trim() !== '' || expanded.includes(id));
  // Taken from the filtered tree, so the button opens the parents in view and replaces the earlier
  // list with them.
  const parents = parentIds(visible);
  // `every` is true for an empty list, so the length is tested first; otherwise a chart without
  // parents would count as open.
  const isAllOpen = parents.length > 0 && parents.every((id) => expanded.includes(id));
  const foldWord = isAllOpen ? 'Contraer' : 'Desplegar';
  // Closing a parent keeps the ids of its descendants, which are open again when it is.
  const toggle = (id: string) =>
    setExpanded(
      expanded.includes(id) ? expanded.filter((other) => other !== id) : [...expanded, id],
    );

  // The form's key joins the kind and the account, so a tool pressed on another row mounts a new
  // form, which scrolls into view and takes the focus again.
  return (
    <section className={`card ${shared.panel}`}>
      <h2 className="card-title">Catálogo de cuentas contables</h2>
      <div className={shared.bar}>
        <TabMenu
          label="Clases del catálogo"
          tabs={ACCOUNT_CLASS_FILTERS}
          active={classFilter}
          onSelect={(id) => setClassFilter(id)}
        />
        <div className={`search-bar ${styles.search}`}>
          <input
            type="search"
            placeholder="Buscar"
            aria-label="Buscar cuentas"
            value={search}
            onChange={({ target }) => setSearch(target.value)}
          />
          <button
            className="btn small"
            type="button"
            title={`${foldWord} catálogo`}
            disabled={parents.length === 0}
            onClick={() => setExpanded(isAllOpen ? [] : parents)}
          >
            {foldWord}
          </button>
        </div>
      </div>
      {form && (
        <ChartForm
          key={`${form.kind} ${form.account.id}`}
          form={form}
          isBusy={isBusy}
          onChange={setForm}
          onSubmit={submit}
        />
      )}
      {rows.length === 0 ? (
        <EmptyState list={null} message="No hay cuentas que coincidan con la búsqueda." />
      ) : (
        <LedgerTable
          label="Cuentas"
          texts={HEADINGS}
          amounts={[]}
          rows={rows}
          cellsOf={(row) => (
            <AccountCells
              {...row}
              isExpanded={expanded.includes(row.cuenta.id)}
              canChange={puedeAdministrar}
              isBusy={isBusy}
              onToggle={() => toggle(row.cuenta.id)}
              onStart={(kind) => setForm(startChange(kind, row.cuenta, cuentas))}
            />
          )}
        />
      )}
    </section>
  );
}
