import type { OpenMap } from '@/controls/app/handlerTypes';
import { showSuccessAlert, showWarningAlert } from '@/core/messages/alertService';
import type { PuntoPartida } from '@/core/records/manifestRecords';
import { useIsMobile } from '@/core/viewport/viewportStore';
import { DispatchIcon } from '@/dispatch/control-tower/DispatchIcon';
import styles from './PayPanels.module.css';

interface StartPointBlockProps {
  point: PuntoPartida;
  onChange(point: PuntoPartida): void;
  onOpenMap?: OpenMap;
}

/** Where runs start, and the map on which another place is chosen. */
export function StartPointBlock({ point, onChange, onOpenMap }: StartPointBlockProps) {
  const isNarrow = useIsMobile(769);
  const choose = () => {
    if (!onOpenMap) {
      showWarningAlert('El mapa no está disponible');
      return;
    }
    onOpenMap(point.lat, point.lng, 'edit', (lat, lng) => {
      onChange({ lat, lng, nombre: `Personalizado (${lat.toFixed(4)}, ${lng.toFixed(4)})` });
      showSuccessAlert('Punto de partida actualizado');
    });
  };
  return (
    <section className={`card ${styles.block}`}>
      <DispatchIcon name="mapPin" size={20} />
      <div>
        <h2>Punto de Partida</h2>
        <p>
          {isNarrow ? `Lat ${point.lat.toFixed(4)} · Lng ${point.lng.toFixed(4)}` : point.nombre}
        </p>
      </div>
      <button className="btn secondary" type="button" onClick={choose}>
        <DispatchIcon name="mapPin" />
        {isNarrow ? 'Sel' : 'Seleccionar'}
      </button>
    </section>
  );
}
