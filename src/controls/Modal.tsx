import { type ReactNode, useId, useRef } from 'react';
import { createPortal } from 'react-dom';
import { useDialogFocus } from '@/controls/useDialogFocus';
import { useIsMobile } from '@/core/viewport/viewportStore';
import styles from './Modal.module.css';

export interface ModalProps {
  open: boolean;
  /** Called for a click outside the panel and for the close button; Escape does nothing. */
  onClose(): void;
  /** Without a title there is no title bar and no close button. */
  title?: ReactNode;
  subtitle?: ReactNode;
  /** CSS length; "600px" when not given. */
  maxWidth?: string;
  maxHeight?: string;
  footer?: ReactNode;
  /** 10000 when not given. */
  zIndex?: number;
  noPadding?: boolean;
  /** A bottom sheet on screens narrower than 769 px. */
  useSheetMobile?: boolean;
  /** Fills a narrow screen; true when not given. */
  mobileFullHeight?: boolean;
  /** A click outside the panel does nothing. */
  ignoresBackdrop?: boolean;
  children?: ReactNode;
}

/** The style sheet counts 768 px as narrow, and so does the dialog. */
const NARROW_BELOW = 769;
const COMPACT_WIDTHS = ['400px', '450px', '500px'];

export function Modal(props: ModalProps) {
  return props.open ? createPortal(<OpenModal {...props} />, document.body) : null;
}

function OpenModal({
  onClose,
  title,
  subtitle,
  maxWidth = '600px',
  maxHeight,
  footer,
  zIndex = 10000,
  noPadding = false,
  useSheetMobile = false,
  mobileFullHeight = true,
  ignoresBackdrop = false,
  children,
}: ModalProps) {
  const narrow = useIsMobile(NARROW_BELOW);
  const sheet = narrow && useSheetMobile;
  const look = sheet ? sheetLook(maxWidth) : panelLook(narrow, mobileFullHeight);
  const size = { '--modal-width': maxWidth, '--modal-height': maxHeight };
  const panel = useDialogFocus<HTMLDivElement>();
  const titleId = useId();
  // Text that is marked from the inside outwards ends with a click on the layer; it closes nothing.
  const pressBeganInside = useRef(false);

  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: the keyboard leaves through the buttons inside
    <div
      className={look.layer}
      style={{ zIndex }}
      role="presentation"
      onPointerDown={(event) => {
        pressBeganInside.current = event.target !== event.currentTarget;
      }}
      onClick={(event) => {
        // A dialog opened from a row that can be clicked must not click that row.
        event.stopPropagation();
        const isOutside = event.target === event.currentTarget && !pressBeganInside.current;
        if (isOutside && !ignoresBackdrop) onClose();
        pressBeganInside.current = false;
      }}
    >
      <div
        ref={panel}
        className={look.panel}
        tabIndex={-1}
        style={sheet ? undefined : size}
        role="dialog"
        aria-modal="true"
        aria-labelledby={title ? titleId : undefined}
      >
        {title ? (
          <header className="modal-header-new">
            <h2 className="modal-title-text" id={titleId}>
              {title}
            </h2>
            {subtitle ? <div className="modal-subtitle">{subtitle}</div> : null}
            <button
              className="modal-sheet-close"
              type="button"
              aria-label="Cerrar"
              onClick={() => onClose()}
            >
              ✕
            </button>
          </header>
        ) : null}
        <div
          className={`modal-content-new ${look.body} ${noPadding ? look.bareBody : ''}`}
          style={sheet && noPadding ? { padding: 0 } : undefined}
        >
          {children}
        </div>
        {footer ? <footer className={look.footer}>{footer}</footer> : null}
      </div>
    </div>
  );
}

function sheetLook(maxWidth: string) {
  const compact = COMPACT_WIDTHS.includes(maxWidth) ? ' modal-compact' : '';
  return {
    layer: 'modal-overlay modal-overlay-sheet-mobile',
    panel: `modal modal-sheet-mobile${compact}`,
    body: '',
    bareBody: '',
    footer: 'modal-footer-new modal-sheet-footer',
  };
}

function panelLook(narrow: boolean, fullHeight: boolean) {
  const onPhone = fullHeight ? styles.filling : styles.inset;
  return {
    layer: narrow ? `${styles.layer} ${styles.narrow} ${onPhone}` : styles.layer,
    panel: styles.panel,
    body: styles.body,
    bareBody: styles.bare,
    footer: 'modal-footer-new',
  };
}
