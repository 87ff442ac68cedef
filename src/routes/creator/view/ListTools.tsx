/*
 * Groups the client search, the button that selects or deselects all, and the switch for clients
 * that already have a route. It keeps no state: each control writes to `creator` and is drawn from
 * what `creator` then holds.
 */
import { Eye, EyeOff, ListChecks, ListX } from 'lucide-react';
import type { ReactNode } from 'react';
import type { RouteCreator } from '@/routes/creator/data/useRouteCreator';
import { SearchField } from '@/routes/creator/view/SearchField';
import styles from './Creator.module.css';

interface ListToolsProps {
  creator: RouteCreator;
  /**
   * Changes only the wording of the select-all button; where the tools stand is up to the caller.
   */
  isMobile: boolean;
  /** Tools that only wide screens have. */
  children?: ReactNode;
}

export function ListTools({ creator, isMobile, children }: ListToolsProps) {
  // `isAllSelected` sets the button's icon and label, while `toggleAll` decides what a press does.
  const { filters, setFilter, isAllSelected } = creator;
  const all = `${isAllSelected ? 'Deseleccionar' : 'Seleccionar'} ${isMobile ? 'Todo' : 'todo'}`;
  // Names what a press will do, not the present state: while assigned clients are hidden it reads
  // "Mostrar asignados". The icon shows the state instead, a crossed-out eye while they are
  // hidden.
  const assigned = filters.hideAssigned ? 'Mostrar asignados' : 'Ocultar asignados';
  return (
    <div className={`search-bar ${styles.tools}`}>
      <SearchField
        label="Buscar clientes"
        value={filters.search}
        onChange={(search) => setFilter({ search })}
      />
      {creator.permissions.canBuild ? (
        <button
          className="btn small"
          type="button"
          title={all}
          aria-label={all}
          onClick={creator.toggleAll}
        >
          {isAllSelected ? <ListX aria-hidden="true" /> : <ListChecks aria-hidden="true" />}
        </button>
      ) : null}
      <button
        className="btn small"
        type="button"
        title={assigned}
        aria-label={assigned}
        onClick={() => setFilter({ hideAssigned: !filters.hideAssigned })}
      >
        {filters.hideAssigned ? <EyeOff aria-hidden="true" /> : <Eye aria-hidden="true" />}
      </button>
      {children}
    </div>
  );
}
