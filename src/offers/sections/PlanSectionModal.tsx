import type { ReactNode } from 'react';
import { Modal } from '@/controls/Modal';
import styles from './PlanDialogs.module.css';

export interface PlanSectionModalProps {
  /** Called by the close button and by a press on the backdrop. */
  onClose: () => void;
  title: string;
  subtitle?: string;
  icon: ReactNode;
  maxWidth?: string;
  children: ReactNode;
  footer: ReactNode;
}

/** Below the calendar and the product lists, which open from inside. */
export const PLAN_DIALOG_LAYER = 12030;

/** The frame of a plan's section editors, drawn over the whole page. */
export function PlanSectionModal({
  title,
  icon,
  maxWidth = '640px',
  children,
  ...frame
}: PlanSectionModalProps) {
  return (
    <Modal
      {...frame}
      open
      title={
        <span className={styles.title}>
          {icon}
          {title}
        </span>
      }
      maxWidth={maxWidth}
      zIndex={PLAN_DIALOG_LAYER}
    >
      <div className={styles.body}>{children}</div>
    </Modal>
  );
}

interface SectionButtonsProps {
  onClose(): void;
  /** Hands the section over; false keeps the dialog open. */
  onSave(): unknown;
}

export function SectionButtons({ onClose, onSave }: SectionButtonsProps) {
  return (
    <>
      <button className="btn" type="button" onClick={() => onClose()}>
        Cancelar
      </button>
      <button className="btn primary" type="button" onClick={() => onSave() !== false && onClose()}>
        Guardar
      </button>
    </>
  );
}
