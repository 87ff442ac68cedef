import { ArrowLeft } from 'lucide-react';
import { LoadingRows } from '@/controls/LoadingRows';
import type { Cliente } from '@/core/records/cliente';
import { useMapsLibrary } from '@/maps/useMapsLibrary';
import { useZoneEditing } from '@/routes/zones/useZoneEditing';
import { SavedZones } from '@/routes/zones/view/SavedZones';
import { ZoneDetails } from '@/routes/zones/view/ZoneDetails';
import { MapEditingBar, NewZoneCard } from '@/routes/zones/view/ZoneDrawingCards';
import { ZoneMap } from '@/routes/zones/view/ZoneMap';
import styles from '@/routes/zones/view/Zones.module.css';

export interface ZoneManagerProps {
  onBack(): void;
  /** Without suppliers and beneficiaries. */
  clientes: readonly Cliente[];
}

/** Loaded on demand; needs a maps key (`hasMapsApiKey`). */
export function ZoneManager({ onBack, clientes }: ZoneManagerProps) {
  const { isLoaded, loadError } = useMapsLibrary();
  const editing = useZoneEditing(clientes);
  if (editing.detailsShown) return <ZoneDetails editing={editing} />;

  return (
    <div className="layout-page">
      <div>
        <button type="button" className="btn small" onClick={() => onBack()}>
          <ArrowLeft aria-hidden="true" /> Volver al creador de rutas
        </button>
      </div>
      {loadError && (
        <p className={styles.failure} role="alert">
          Error Maps API
        </p>
      )}
      {!loadError && !isLoaded && <LoadingRows label="Cargando Mapa..." />}
      {isLoaded && (
        <div className={styles.desk}>
          {editing.openZoneId ? (
            <MapEditingBar editing={editing} />
          ) : (
            <NewZoneCard editing={editing} />
          )}
          <ZoneMap editing={editing} />
          <SavedZones editing={editing} />
        </div>
      )}
    </div>
  );
}
