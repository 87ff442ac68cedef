/*
 * Gives the sheets their common dialog: a coloured title with icon, the content, and a footer with
 * an optional shortcut, a cancel button and a confirm button. It holds no draft and is open for as
 * long as it is mounted, so the parent opens and closes a sheet by mounting and unmounting it.
 */
import type { ReactNode } from 'react';
import { Modal } from '@/controls/Modal';
import { useIsMobile } from '@/core/viewport/viewportStore';
import styles from './Sheets.module.css';

export interface SheetHead {
  icon: ReactNode;
  color: string;
  title: string;
  subtitle: string;
}

interface SheetFrameProps {
  head: SheetHead;
  maxWidth: string;
  /** Stands before "Cancelar". */
  shortcut?: ReactNode;
  confirmLabel: string;
  /**
   * Confirming doesn't close the frame; the handler has to call the closing function itself.
   */
  onConfirm(): void;
  onClose(): void;
  children: ReactNode;
}

export function SheetFrame(props: SheetFrameProps) {
  const { head, onConfirm, onClose } = props;
  // On small screens the height limit of 85vh is left out.
  const fillsScreen = useIsMobile(769);
  return (
    <Modal
      open
      onClose={onClose}
      title={
        <span className={styles.title} style={{ color: head.color }}>
          {head.icon}
          {head.title}
        </span>
      }
      subtitle={head.subtitle}
      maxWidth={props.maxWidth}
      maxHeight={fillsScreen ? undefined : '85vh'}
      ignoresBackdrop
      footer={
        <>
          {props.shortcut}
          <button className="btn" type="button" onClick={onClose}>
            Cancelar
          </button>
          <button className="btn primary" type="button" onClick={onConfirm}>
            {props.confirmLabel}
          </button>
        </>
      }
    >
      <div className="layout-stack-md">{props.children}</div>
    </Modal>
  );
}
