/*
 * Draws the buttons that switch editing on and off, choose the order and start a new definition.
 * They take their state from the edit mode and send clicks back to it, so nothing is kept here.
 * Order and creation buttons appear only during editing and outside the client context.
 */
import { Monitor } from 'lucide-react';
import type { KpiEditMode } from '@/kpi/dashboard/edit/useKpiEditMode';
import { kpiUiIcons } from '@/kpi/engine/icons/kpiUiIcons';
import styles from './editMode.module.css';

export interface KpiEditControlsProps {
  edit: KpiEditMode;
  isClientContext: boolean;
}

const ORDERS = [
  { order: 'desktop', label: 'Escritorio', hint: 'Orden de escritorio', icon: <Monitor /> },
  { order: 'mobile', label: 'Mobile', hint: 'Orden de móvil', icon: kpiUiIcons.Smartphone },
] as const;

/**
 * Each entry is both the button's text and the kind given to create(), so rewording one would
 * change what is opened.
 */
const KINDS = ['KPI', 'CHART'] as const;

/**
 * Keeps look and aria-pressed in step: an active button gets the secondary class and is announced
 * as pressed.
 */
const pressable = (isPressed: boolean) =>
  ({
    className: isPressed ? 'btn small secondary' : 'btn small',
    'aria-pressed': isPressed,
  }) as const;

/** Buttons of the dashboard's header: edit, order, new card, new chart. */
export function KpiEditControls({ edit, isClientContext }: KpiEditControlsProps) {
  return (
    <fieldset className={styles.controls} aria-label="Edición">
      <button type="button" {...pressable(edit.editing)} onClick={edit.toggleEditing}>
        {kpiUiIcons.Edit} Editar
      </button>
      {edit.editing && !isClientContext && (
        <>
          {ORDERS.map(({ order, label, hint, icon }) => (
            <button
              key={order}
              type="button"
              title={hint}
              {...pressable(edit.editOrder === order)}
              onClick={() => edit.setEditOrder(order)}
            >
              {icon} {label}
            </button>
          ))}
          {KINDS.map((kind) => (
            <button
              key={kind}
              type="button"
              className="btn small primary"
              onClick={() => edit.create(kind)}
            >
              {kpiUiIcons.Plus} {kind}
            </button>
          ))}
        </>
      )}
    </fieldset>
  );
}
