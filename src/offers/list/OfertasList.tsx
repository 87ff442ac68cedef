/*
 * Shows the plans as cards or as table rows and passes each press on to the caller. The layout is
 * chosen once per render and decides the entry component, the element around the entries and what
 * `onView` receives. The permission flags become present or missing handlers, and the entries draw
 * their controls from those alone.
 */
import { Tag } from 'lucide-react';
import { EmptyState } from '@/controls/EmptyState';
import { useIsMobile } from '@/core/viewport/viewportStore';
import { withShownDescription } from '@/offers/list/mainActionText';
import { PlanCard } from '@/offers/list/PlanCard';
import type { PlanHandlers } from '@/offers/list/PlanControls';
import { PlanRow } from '@/offers/list/PlanRow';
import type { NamedItem } from '@/offers/record/namedItem';
import type { Oferta } from '@/offers/record/oferta';
import styles from './OfertasList.module.css';

export interface OfertasListProps {
  /** Shown as given, neither filtered nor sorted. */
  ofertas: Oferta[];
  /**
   * Gives the readable name for a plan's `tipo`; without a match the stored code is shown.
   */
  tiposOfertas: readonly NamedItem[];
  /**
   * Receives the very object from `ofertas`, in both layouts.
   */
  onRowSelect: (plan: Oferta) => void;
  /** The table hands over a copy whose empty `descripcion` is filled with the shown action text. */
  onView: (plan: Oferta) => void;
  onEdit: (plan: Oferta) => void;
  onToggleActive: (id: string) => void;
  onDelete: (id: string) => void;
  selectedOfferId?: string | null;
  /** Cards at any width. */
  forceMobile?: boolean;
  /** Each flag shows its buttons; without them the list only selects. */
  canEdit?: boolean;
  canToggle?: boolean;
  canDelete?: boolean;
}

/** Redrawn only when an input changes: keep the callbacks stable. */
export function OfertasList({
  ofertas,
  tiposOfertas,
  onRowSelect,
  onView,
  onEdit,
  onToggleActive,
  onDelete,
  selectedOfferId,
  forceMobile,
  canEdit,
  canToggle,
  canDelete,
}: OfertasListProps) {
  // The hook stands first so that it runs on every render; behind `forceMobile ||` it would be
  // skipped at times, which React's rules for hooks forbid.
  const asCards = useIsMobile() || forceMobile;

  // The hint names the way to create a plan that belongs to the layout, so it needs `asCards`
  // already.
  if (ofertas.length === 0) {
    const message = asCards
      ? 'No hay ofertas creadas. Usa las estrategias arriba para comenzar.'
      : 'No hay ofertas creadas. Usa el botón "OFERTA" para comenzar.';
    return (
      <div className="card">
        <EmptyState list="offers" icon={<Tag aria-hidden="true" />} message={message} />
      </div>
    );
  }

  const view = (plan: Oferta) => onView(asCards ? plan : withShownDescription(plan));
  // An undefined handler hides its button. `canEdit` governs viewing as well as editing, while
  // selecting needs no flag.
  const handlers: PlanHandlers = {
    onSelect: onRowSelect,
    onView: canEdit ? view : undefined,
    onEdit: canEdit ? onEdit : undefined,
    onToggle: canToggle ? onToggleActive : undefined,
    onDelete: canDelete ? onDelete : undefined,
  };
  // A card is an `li` and a row is a `tr`, so this choice must agree with the `ul` or `tbody` the
  // entries are put in below.
  const Entry = asCards ? PlanCard : PlanRow;
  const entries = ofertas.map((plan) => (
    <Entry
      key={plan.id}
      plan={plan}
      typeName={tiposOfertas.find(({ id }) => id === plan.tipo)?.nombre ?? plan.tipo ?? ''}
      isSelected={plan.id === selectedOfferId}
      handlers={handlers}
    />
  ));

  if (asCards) return <ul className="layout-stack-md">{entries}</ul>;
  return (
    <div className="card table-container">
      <table className={`inv-table ${styles.table}`}>
        <thead>
          <tr>
            <th>NOMBRE</th>
            <th>TIPO</th>
            <th>ACCIÓN PRINCIPAL</th>
            <th>FECHA</th>
            <th>ACCIONES</th>
          </tr>
        </thead>
        <tbody>{entries}</tbody>
      </table>
    </div>
  );
}
