/*
 * Holds the parts that cards and table rows share: the name, the on/off switch and the action
 * buttons. The entry around them owns the click that selects a plan. Switch and buttons keep their
 * clicks from reaching it, while the name relies on reaching it.
 */
import { Eye, Pencil, Trash2 } from 'lucide-react';
import type { MouseEvent } from 'react';
import type { Oferta } from '@/offers/record/oferta';
import styles from './OfertasList.module.css';

/** A control shows when it has a handler. */
export interface PlanHandlers {
  /**
   * The only required handler, since every entry can be selected.
   */
  onSelect(plan: Oferta): void;
  onView?(plan: Oferta): void;
  onEdit?(plan: Oferta): void;
  /**
   * Gets the id alone, not the wanted state, so the receiver has to work out the new value.
   */
  onToggle?(id: string): void;
  onDelete?(id: string): void;
}

/**
 * One shape for `PlanCard` and `PlanRow`, which lets the list swap one for the other.
 */
export interface PlanEntryProps {
  plan: Oferta;
  typeName: string;
  isSelected: boolean;
  handlers: PlanHandlers;
}

type PlanControlProps = Pick<PlanEntryProps, 'plan' | 'handlers'>;

/** A press on a control doesn't select its row. */
const alone = (act: () => void) => (event: MouseEvent) => {
  // Without this the click would bubble to the entry and select the plan as well.
  event.stopPropagation();
  act();
};

export function PlanSwitch({ plan, handlers: { onToggle } }: PlanControlProps) {
  if (!onToggle) return null;
  return (
    <button
      type="button"
      className={`reach ${styles.toggle}`}
      role="switch"
      aria-checked={Boolean(plan.activo)}
      title={plan.activo ? 'Desactivar' : 'Activar'}
      onClick={alone(() => onToggle(plan.id))}
    />
  );
}

export function PlanButtons({ plan, handlers: { onView, onEdit, onDelete } }: PlanControlProps) {
  // An icon has no text, so the same words serve as tooltip and as accessible name.
  const named = (name: string) => ({ title: name, 'aria-label': name });
  return (
    <>
      {onView ? (
        <button
          type="button"
          className="icon-btn"
          {...named('Ver Detalles (Solo Lectura)')}
          onClick={alone(() => onView(plan))}
        >
          <Eye aria-hidden="true" />
        </button>
      ) : null}
      {onEdit ? (
        <button
          type="button"
          className="icon-btn"
          {...named('Abrir Editor Principal')}
          onClick={alone(() => onEdit(plan))}
        >
          <Pencil aria-hidden="true" />
        </button>
      ) : null}
      {onDelete ? (
        <button
          type="button"
          className={`icon-btn danger ${styles.remove}`}
          {...named('Eliminar')}
          onClick={alone(() => onDelete(plan.id))}
        >
          <Trash2 aria-hidden="true" />
        </button>
      ) : null}
    </>
  );
}

/** Its press goes on to the row, which the keyboard can select this way. */
export function PlanName({ plan, isSelected }: Pick<PlanEntryProps, 'plan' | 'isSelected'>) {
  // It has no `onClick` on purpose: Enter or Space on a button fires a click, which bubbles to the
  // `li` or `tr` and selects there. A handler here would select twice.
  return (
    <button type="button" className={`reach ${styles.name}`} aria-pressed={isSelected}>
      {plan.nombre || 'Sin nombre'}
    </button>
  );
}
