import { MapPin, Save, Trash2 } from 'lucide-react';
import { ScreenHeader } from '@/controls/ScreenHeader';
import { ViewIcon } from '@/controls/ViewIcon';
import type { ZoneEditing } from '@/routes/zones/useZoneEditing';
import { ZoneFields } from '@/routes/zones/view/ZoneFields';
import styles from './Zones.module.css';

export function NewZoneCard({ editing }: { editing: ZoneEditing }) {
  return (
    <section className={`card layout-page ${styles.card}`}>
      <ScreenHeader
        icon={<ViewIcon name="GESTOR_RUTAS" />}
        title="Nueva Zona"
        subtitle="Dibuja territorios en el mapa"
      />
      <ZoneFields editing={editing} nameLabel="Nombre de la zona" colorLabel="Color" />
      <VertexPanel editing={editing} />
      <button
        type="button"
        className="btn primary"
        disabled={editing.isSaving}
        onClick={() => editing.saveZone(false)}
      >
        CREAR ZONA
      </button>
    </section>
  );
}

export function MapEditingBar({ editing }: { editing: ZoneEditing }) {
  return (
    <section className={`card layout-page ${styles.card}`}>
      <ScreenHeader
        icon={<MapPin />}
        color={editing.color}
        title={editing.name}
        subtitle="EDITANDO MAPA"
      />
      <VertexPanel editing={editing} />
      <div className={styles.decisions}>
        <button type="button" className="btn" onClick={editing.cancelMapEditing}>
          Cancelar
        </button>
        <button
          type="button"
          className="btn primary"
          disabled={editing.isSaving}
          onClick={() => editing.saveZone(true)}
        >
          <Save aria-hidden="true" /> Guardar
        </button>
      </div>
    </section>
  );
}

function VertexPanel({
  editing: { path, selectedVertex, edit, removeZoneVertex },
}: {
  editing: ZoneEditing;
}) {
  if (!path.length) return null;
  const corners = path.map((corner, place) => ({ ...corner, place }));
  return (
    <div className="layout-stack-sm">
      <div className={styles.line}>
        <b>Puntos: {path.length}</b>
        <button
          type="button"
          className="btn small"
          disabled={selectedVertex === null || path.length <= 3}
          onClick={() => selectedVertex !== null && removeZoneVertex(selectedVertex)}
        >
          <Trash2 aria-hidden="true" /> Borrar nodo
        </button>
      </div>
      <div className={styles.corners}>
        {corners.map(({ lat, lng, place }) => (
          <button
            key={place}
            type="button"
            className={styles.line}
            aria-pressed={place === selectedVertex}
            onClick={() => edit({ selectedVertex: place })}
          >
            <span>
              #{place + 1}: {lat.toFixed(5)}, {lng.toFixed(5)}
            </span>
            <small>{place === selectedVertex ? 'SELECCIONADO' : 'TOCAR PARA ELEGIR'}</small>
          </button>
        ))}
      </div>
    </div>
  );
}
