import { X } from 'lucide-react';
import { useId } from 'react';
import { createPortal } from 'react-dom';

/** In place of the map in a build without a maps key, or when its library `hasFailed` to load. */
export function MapKeyNotice({ hasFailed, onClose }: { hasFailed?: boolean; onClose(): void }) {
  const titleId = useId();
  return createPortal(
    // biome-ignore lint/a11y/noStaticElementInteractions: the keyboard leaves through the button inside
    <div
      className="modal-overlay"
      style={{ zIndex: 'var(--layer-map)' }}
      role="presentation"
      onClick={(event) => {
        // A map opened from a row that can be clicked must not click that row.
        event.stopPropagation();
        if (event.target === event.currentTarget) onClose();
      }}
    >
      <div
        className="modal modal-compact"
        role="dialog"
        aria-modal="true"
        aria-labelledby={titleId}
      >
        <header className="modal-header-new">
          <h2
            className="modal-title-text"
            id={titleId}
            style={hasFailed ? { color: 'var(--danger)' } : undefined}
          >
            {hasFailed ? 'Error Maps API' : 'Mapa no configurado'}
          </h2>
          <button
            className="modal-sheet-close"
            type="button"
            aria-label="Cerrar mapa"
            title="Cerrar mapa"
            onClick={() => onClose()}
          >
            <X aria-hidden="true" />
          </button>
        </header>
        {hasFailed ? (
          <p className="modal-content-new">
            No se pudo cargar el mapa. Revisa la conexión y ábrelo de nuevo.
          </p>
        ) : (
          <p className="modal-content-new">
            Este modal ahora usa la misma variable <code>GOOGLE_MAPS_API_KEY</code> que el gestor de
            zonas.
          </p>
        )}
      </div>
    </div>,
    document.body,
  );
}
