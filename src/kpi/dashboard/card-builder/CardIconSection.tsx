/*
 * Lets the user show or hide a card's icon and pick it from a grid. The choice itself lives in the
 * shared form and is sent out through change; the component's own state is just whether the grid
 * is open.
 */
import { useState } from 'react';
import styles from '@/kpi/dashboard/builder/builder.module.css';
import { Group, Tick } from '@/kpi/dashboard/builder/builderFields';
import { iconLabel, KpiIconGrid } from '@/kpi/dashboard/builder/KpiIconGrid';
import type { CardSectionProps } from '@/kpi/dashboard/card-builder/kpiCardForm';

export function CardIconSection({ form, change }: CardSectionProps) {
  const [isOpen, setOpen] = useState(false);
  // Closes the grid on each toggle because the grid is drawn on isOpen alone. Otherwise unticking
  // the box would leave it on screen without the button that hides it.
  const show = (showIcon: boolean) => {
    change({ showIcon });
    setOpen(false);
  };
  return (
    <Group label="Icono de la Tarjeta">
      <Tick label="Mostrar icono en la tarjeta" value={form.showIcon} onChange={show} />
      {form.showIcon && (
        <div className={styles.row}>
          <span className={styles.grows}>
            Seleccionado: <b>{iconLabel(form.iconKey)}</b>
          </span>
          <button
            type="button"
            className="btn small"
            aria-expanded={isOpen}
            onClick={() => setOpen(!isOpen)}
          >
            {isOpen ? 'Ocultar iconos' : 'Elegir icono'}
          </button>
        </div>
      )}
      {isOpen && (
        <KpiIconGrid
          selected={form.iconKey}
          color={form.cardIconColor}
          onPick={(iconKey) => change({ iconKey })}
        />
      )}
    </Group>
  );
}
