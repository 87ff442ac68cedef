import { type ReactNode, useId } from 'react';
import { createPortal } from 'react-dom';
import { useDialogFocus } from '@/controls/useDialogFocus';
import { useBuilderKeys } from '@/kpi/dashboard/builder/useBuilderKeys';
import { chartContrastText } from '@/kpi/engine/chart/chartColors';
import { kpiUiIcons } from '@/kpi/engine/icons/kpiUiIcons';
import styles from './builder.module.css';

export interface BuilderDialogProps {
  kind: 'card' | 'chart';
  title: string;
  subtitle: string;
  isNew: boolean;
  /** Of the header's icon and the button that saves; the application's own when not given. */
  color?: string;
  saveLabel: string;
  saving: boolean;
  onSave(): void;
  onCancel(): void;
  /** Three `BuilderColumn`s. */
  children: ReactNode;
}

/** The frame of both builders. A press beside it closes nothing: a design takes a while. */
export function BuilderDialog(props: BuilderDialogProps) {
  const { kind, color, saving, onSave, onCancel } = props;
  const panel = useDialogFocus<HTMLDivElement>();
  const titleId = useId();
  useBuilderKeys({ onSave, onCancel });
  const tint = color ? { backgroundColor: color, color: chartContrastText(color) } : undefined;

  return createPortal(
    <div className={`modal-overlay ${styles.layer}`}>
      <div
        ref={panel}
        className={`modal ${styles.dialog}`}
        role="dialog"
        aria-modal="true"
        aria-labelledby={titleId}
        tabIndex={-1}
      >
        <header className={styles.header}>
          <span className={styles.emblem} style={tint}>
            {props.isNew ? kpiUiIcons.Plus : kpiUiIcons.Edit}
          </span>
          <div className="modal-header-new">
            <h2 className="modal-title-text" id={titleId}>
              {props.title}
            </h2>
            <div className="modal-subtitle">{props.subtitle}</div>
            <button
              type="button"
              className="modal-sheet-close"
              aria-label="Cerrar"
              onClick={onCancel}
            >
              {kpiUiIcons.Cancel}
            </button>
          </div>
        </header>
        <div className={`${styles.columns} ${kind === 'chart' ? styles.twoAndOne : ''}`}>
          {props.children}
        </div>
        <footer className={`modal-footer-new ${styles.footer}`}>
          <button
            type="button"
            className="btn"
            disabled={saving && kind === 'chart'}
            onClick={onCancel}
          >
            {kpiUiIcons.Cancel} Cancelar
          </button>
          <button
            type="button"
            className="btn primary"
            style={saving ? undefined : tint}
            disabled={saving}
            onClick={onSave}
          >
            {kpiUiIcons.Save} {saving ? 'Guardando...' : props.saveLabel}
          </button>
        </footer>
      </div>
    </div>,
    document.body,
  );
}

export interface BuilderColumnProps {
  step: number;
  title: string;
  children: ReactNode;
}

export function BuilderColumn({ step, title, children }: BuilderColumnProps) {
  return (
    <section className={styles.column} aria-label={title}>
      <h3>
        <span>{step}</span> {title}
      </h3>
      {children}
    </section>
  );
}
