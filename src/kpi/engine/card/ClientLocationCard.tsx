/*
 * Shows who a client is and how to reach them, and opens a map on request. The client record comes
 * from a hook fed with the card's value, and its empty fields get fallback texts or are left out.
 * The only state kept here is whether the map is open. Of the usual card endings it has just the
 * challenges, without description or secondary metrics.
 */
import { MapIcon } from 'lucide-react';
import { lazy, Suspense, useState } from 'react';
import { SectionErrorBoundary } from '@/controls/SectionErrorBoundary';
import { ChallengeArea } from '@/kpi/engine/card/ChallengeArea';
import styles from '@/kpi/engine/card/ClientLocationCard.module.css';
import type { CardViewProps } from '@/kpi/engine/card/cardView';
import { hasLocation, NO_CODE } from '@/kpi/engine/card/clientLocation';
import shared from '@/kpi/engine/card/KpiCardBody.module.css';
import { useClientLocation } from '@/kpi/engine/card/useClientLocation';
import { kpiUiIcons } from '@/kpi/engine/icons/kpiUiIcons';

/**
 * Loaded only when first drawn, so cards whose map isn't opened don't fetch its code. `lazy` needs
 * the module to have a default export.
 */
const MapModal = lazy(() => import('@/maps/MapModal'));

/** Contact data of a client, with a button for the map. */
export function ClientLocationCard({ view }: CardViewProps) {
  const client = useClientLocation(view.val);
  // The map is mounted only while this is true, so closing it discards its state. Its own error
  // boundary keeps a failed load or a crash of the map away from the contact data, and Suspense
  // without a fallback leaves the place blank while the code loads.
  const [isMapOpen, setMapOpen] = useState(false);
  return (
    <div className={styles.client}>
      <div className={styles.head}>
        <div>
          <p className={`${styles.code} ${shared.accentWord}`}>{client.codigo || NO_CODE}</p>
          <p className={styles.name}>{client.nombre}</p>
          {client.contacto && client.contacto !== client.nombre && (
            <p className={styles.contact}>
              {kpiUiIcons.User}
              {client.contacto}
            </p>
          )}
        </div>
        {hasLocation(client) && (
          <button
            type="button"
            title="Ver en el mapa"
            aria-label="Ver en el mapa"
            onClick={() => setMapOpen(true)}
          >
            <MapIcon size={20} />
          </button>
        )}
      </div>
      <ul className={styles.facts}>
        <li>
          <span className={styles.phone}>{kpiUiIcons.Smartphone}</span>
          {client.telefono || 'Sin celular'}
        </li>
        <li>
          <span className={styles.address}>{kpiUiIcons.Truck}</span>
          <p>
            {client.direccion || 'Sin dirección'}
            {client.barrio && <b> - {client.barrio}</b>}
            {client.ciudad && <small>{client.ciudad}</small>}
          </p>
        </li>
      </ul>
      <ChallengeArea view={view} />
      {isMapOpen && (
        <SectionErrorBoundary name="Mapa">
          <Suspense>
            <MapModal client={client} mode="view" onClose={() => setMapOpen(false)} />
          </Suspense>
        </SectionErrorBoundary>
      )}
    </div>
  );
}
