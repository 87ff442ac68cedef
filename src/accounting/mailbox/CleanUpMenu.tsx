/*
 * Offers two document types to clean up in a floating panel opened by a button. It deletes nothing
 * and asks for no confirmation itself, but reports the chosen type through `onChoose`.
 */
import { ChevronDown, Trash2 } from 'lucide-react';
import { useState } from 'react';
import type { InboxDocumentType } from '@/accounting/mailbox/inboxRecord';
import { TYPE_LABELS } from '@/accounting/mailbox/useInboxActions';
import { placeList } from '@/controls/panelPlacement';
import { useFloatingPanel } from '@/controls/useFloatingPanel';
import styles from './BuzonErp.module.css';

export interface CleanUpMenuProps {
  disabled: boolean;
  onChoose(type: InboxDocumentType): void;
}

export function CleanUpMenu({ disabled, onChoose }: CleanUpMenuProps) {
  const [isOpen, setIsOpen] = useState(false);
  // Derived instead of reset by an effect: if `disabled` turns true while the panel is open, the
  // panel disappears in that same render, and `aria-expanded` follows it.
  const open = isOpen && !disabled;
  const { buttonRef, panelRef } = useFloatingPanel({
    open,
    place: placeList,
    onPressOutside: () => setIsOpen(false),
  });

  return (
    <>
      <button
        ref={buttonRef}
        className="btn small"
        type="button"
        title="Elegir buzón para limpiar"
        aria-expanded={open}
        disabled={disabled}
        onClick={() => setIsOpen(!open)}
      >
        <Trash2 aria-hidden="true" />
        Limpiar
        <ChevronDown aria-hidden="true" />
      </button>
      {open ? (
        <div ref={panelRef} className={`card ${styles.menu}`} data-floating-panel="">
          {(['SOPORTE', 'ELECTRONICA'] as const).map((type) => (
            <button
              key={type}
              className="btn small"
              type="button"
              onClick={() => {
                // Closing is requested before the choice is reported, so the panel goes away even
                // if `onChoose` throws.
                setIsOpen(false);
                onChoose(type);
              }}
            >
              {TYPE_LABELS[type]}
            </button>
          ))}
        </div>
      ) : null}
    </>
  );
}
