/*
 * Shows a button that opens a range calendar in a panel, which is rendered into the document body
 * and placed by the button's position in the window. The range belongs to the parent: a press in
 * the calendar goes up through onChange as date strings and comes back as the range that is shown
 * as selected. Just the open state is kept here.
 */
import { type ReactNode, useState } from 'react';
import { createPortal } from 'react-dom';
import { Calendar } from '@/controls/Calendar';
import type { PanelPlace, PanelSituation } from '@/controls/panelPlacement';
import { useFloatingPanel } from '@/controls/useFloatingPanel';
import { toISODateString, toLocalNoon } from '@/core/calendar/calendarDates';
import type { AuditRange } from '@/products/cost-audit/auditDates';
import styles from './CostAuditView.module.css';

interface AuditDateButtonProps {
  range: AuditRange;
  onChange(range: AuditRange): void;
  children: ReactNode;
}

/** Pixels, as the style sheet has it. */
const PANEL_WIDTH = 332;
const GAP = 8;
const MARGIN = 12;

/** Below the button, right edges in line, and inside the window. */
function placePanel({ button, panel, viewport }: PanelSituation): PanelPlace {
  // Holds a place between the margin and the last one where the panel still fits. In a window 375
  // wide the left edge may be at most 375 - 332 - 12 = 31; a button ending at 300 asks for -32 and
  // gets 12. The outer maximum wins, so in a window too small for the panel its top left corner
  // stays visible.
  const inside = (place: number, length: number, limit: number) =>
    Math.max(MARGIN, Math.min(place, limit - length - MARGIN));
  return {
    top: inside(button.bottom + GAP, panel.height, viewport.height),
    left: inside(button.right - PANEL_WIDTH, PANEL_WIDTH, viewport.width),
  };
}

/**
 * An empty date becomes undefined, which leaves the calendar without a selection.
 */
const toDay = (date: string) => (date ? toLocalNoon(date) : undefined);

/** Each press in the calendar applies at once. */
export function AuditDateButton({ range, onChange, children }: AuditDateButtonProps) {
  const [isOpen, setIsOpen] = useState(false);
  const { buttonRef, panelRef } = useFloatingPanel({
    open: isOpen,
    place: placePanel,
    onPressOutside: () => setIsOpen(false),
    placeAgain: true,
  });
  const from = toDay(range.start);
  return (
    <>
      <button
        ref={buttonRef}
        className={`seg-nav-btn ${range.start || isOpen ? 'active' : ''}`}
        type="button"
        aria-haspopup="dialog"
        aria-expanded={isOpen}
        onClick={() => setIsOpen(!isOpen)}
      >
        {children}
      </button>
      {isOpen &&
        createPortal(
          <div
            ref={panelRef}
            className={styles.datePanel}
            data-floating-panel=""
            role="dialog"
            aria-label="Fecha"
          >
            <Calendar
              mode="range"
              defaultMonth={from}
              selected={from && { from, to: toDay(range.end) }}
              onSelect={(chosen) =>
                onChange({
                  start: toISODateString(chosen?.from),
                  end: toISODateString(chosen?.to ?? chosen?.from),
                })
              }
            />
            <div className={styles.dateFooter}>
              <button
                className="btn small"
                type="button"
                onClick={() => onChange({ start: '', end: '' })}
              >
                Limpiar
              </button>
              <button className="btn small primary" type="button" onClick={() => setIsOpen(false)}>
                Listo
              </button>
            </div>
          </div>,
          document.body,
        )}
    </>
  );
}
