import { Pencil, Trash2, TriangleAlert } from 'lucide-react';
import { useState } from 'react';
import { LoadingRows } from '@/controls/LoadingRows';
import { Modal } from '@/controls/Modal';
import type { ZonaDistribucion } from '@/core/records/zoneRecords';
import type { ZoneEditing } from '@/routes/zones/useZoneEditing';
import styles from './Zones.module.css';

export function SavedZones({
  editing: { zones, loading, openZone, deleteZone },
}: {
  editing: ZoneEditing;
}) {
  const [toDelete, setToDelete] = useState<ZonaDistribucion | null>(null);
  const cancel = () => setToDelete(null);
  const confirm = () => {
    if (toDelete) void deleteZone(toDelete);
    cancel();
  };

  return (
    <section className={`card ${styles.card} ${styles.saved}`}>
      <h2>Zonas Guardadas</h2>
      {loading && !zones.length && <LoadingRows rows={2} label="Cargando polígonos..." />}
      <ul>
        {zones.map((zone) => (
          <li key={zone.id} className={styles.line}>
            <i className={styles.dot} style={{ backgroundColor: zone.color }} />
            <b className="cut">{zone.nombre}</b>
            <button
              type="button"
              className="icon-btn"
              title="Editar"
              aria-label="Editar zona"
              onClick={() => openZone(zone)}
            >
              <Pencil aria-hidden="true" />
            </button>
            <button
              type="button"
              className={`icon-btn ${styles.destroy}`}
              title="Eliminar"
              aria-label="Eliminar zona"
              onClick={() => setToDelete(zone)}
            >
              <Trash2 aria-hidden="true" />
            </button>
          </li>
        ))}
      </ul>
      <Modal
        open={toDelete !== null}
        useSheetMobile
        maxWidth="500px"
        title={
          <>
            <TriangleAlert className={styles.destroy} size={18} aria-hidden="true" /> Confirmar
            Eliminación
          </>
        }
        subtitle={toDelete?.nombre}
        onClose={cancel}
        footer={
          <>
            <button type="button" className="btn" onClick={cancel}>
              Cancelar
            </button>
            <button type="button" className="btn btn-danger" onClick={confirm}>
              Confirmar y Eliminar
            </button>
          </>
        }
      >
        <p>¿Estás seguro de que deseas eliminar esta zona permanentemente?</p>
        <b>Esta acción no se puede deshacer.</b>
      </Modal>
    </section>
  );
}
