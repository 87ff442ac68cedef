import { X } from 'lucide-react';
import { type ReactNode, useRef } from 'react';
import { createPortal } from 'react-dom';
import { useDialogFocus } from '@/controls/useDialogFocus';
import styles from './MapDialog.module.css';

interface MapFrameProps {
  icon: ReactNode;
  /** The first is bold. */
  lines: readonly string[];
  tooltip: string;
  /** The map with what lies over it; null while its library loads. */
  map: ReactNode;
  onClose(): void;
  /** The bottom panel. */
  children: ReactNode;
}

export function MapFrame({ icon, lines, tooltip, map, onClose, children }: MapFrameProps) {
  const panel = useDialogFocus<HTMLDivElement>();
  // A drag of the map that ends beside the panel closes nothing.
  const pressBeganInside = useRef(false);
  const [title, ...details] = lines;
  return createPortal(
    // biome-ignore lint/a11y/noStaticElementInteractions: the keyboard leaves through the buttons inside
    <div
      className={styles.layer}
      role="presentation"
      onPointerDown={(event) => {
        event.stopPropagation();
        pressBeganInside.current = event.target !== event.currentTarget;
      }}
      onClick={(event) => {
        // A map opened from a row that can be clicked must not click that row.
        event.stopPropagation();
        if (event.target === event.currentTarget && !pressBeganInside.current) onClose();
      }}
    >
      <div
        className={styles.panel}
        ref={panel}
        tabIndex={-1}
        role="dialog"
        aria-modal="true"
        aria-label={tooltip}
      >
        <div className={styles.stage}>
          {map ?? <p className={styles.loading}>Cargando Mapa...</p>}
          <header className={styles.header}>
            <div className={styles.chip} title={tooltip}>
              {icon}
              <p>
                <b className="cut">{title}</b>
                {[...new Set(details)].map((line) => (
                  <small className="cut" key={line}>
                    {line}
                  </small>
                ))}
              </p>
            </div>
            <button
              className={`${styles.round} ${styles.close}`}
              type="button"
              title="Cerrar mapa"
              aria-label="Cerrar mapa"
              onClick={() => onClose()}
            >
              <X aria-hidden="true" />
            </button>
          </header>
        </div>
        <footer className={styles.bottom}>{children}</footer>
      </div>
    </div>,
    document.body,
  );
}
