/*
 * A button that opens a floating list for choosing one supervisor or all of them. The choice
 * itself belongs to the parent, which passes it in and hears of a new one through onChoose; only
 * the open state lives here.
 */
import { useState } from 'react';
import { createPortal } from 'react-dom';
import { placeList } from '@/controls/panelPlacement';
import { useFloatingPanel } from '@/controls/useFloatingPanel';
import type { SupervisorOption } from './logFilter';
import styles from './SupervisorLog.module.css';

export interface SupervisorMenuProps {
  /**
   * Without an entry for "all", which the menu puts in front itself.
   */
  options: readonly SupervisorOption[];
  /** "" for all. */
  chosen: string;
  onChoose(id: string): void;
}

/**
 * Its empty id is what onChoose receives when the restriction is lifted, and what filterLog reads
 * as no restriction.
 */
const ALL = { id: '', nombre: 'Todos los supervisores' };

export function SupervisorMenu({ options, chosen, onChoose }: SupervisorMenuProps) {
  const [open, setOpen] = useState(false);
  // The list is drawn into document.body, outside the button's own element, so the hook gets a ref
  // to each.
  const { buttonRef, panelRef } = useFloatingPanel({
    open,
    place: placeList,
    onPressOutside: () => setOpen(false),
  });
  // A chosen id that isn't among the options is shown as all supervisors, though the parent's
  // value stays as it was.
  const current = options.find(({ id }) => id === chosen) ?? ALL;

  return (
    <>
      <button
        ref={buttonRef}
        type="button"
        className={`btn small ${styles.opener}`}
        aria-expanded={open}
        onClick={() => setOpen(!open)}
      >
        <span className="cut">{current.nombre}</span>
        <span aria-hidden="true">▾</span>
      </button>
      {open &&
        createPortal(
          <div ref={panelRef} className={`card ${styles.menu}`} data-floating-panel="">
            {[ALL, ...options].map(({ id, nombre }) => (
              <button
                key={id}
                type="button"
                aria-pressed={id === current.id}
                onClick={() => {
                  onChoose(id);
                  setOpen(false);
                }}
              >
                {nombre}
              </button>
            ))}
          </div>,
          document.body,
        )}
    </>
  );
}
