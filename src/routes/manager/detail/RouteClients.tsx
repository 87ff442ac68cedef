import { RotateCcw, Store, Users } from 'lucide-react';
import { type ReactNode, useEffect, useState } from 'react';
import { useListWindow } from '@/controls/useListWindow';
import { useWorkingMoment } from '@/controls/useWorkingDate';
import { useIsMobile } from '@/core/viewport/viewportStore';
import { type ClientRowActions, RouteClientRow } from '@/routes/manager/detail/RouteClientRow';
import { RouteStatePill } from '@/routes/manager/detail/routeBadges';
import {
  ALL_CHANNELS,
  readRouteChannelFilter,
  writeRouteChannelFilter,
} from '@/routes/manager/detail/routeChannelFilter';
import {
  findRouteChannel,
  normalizeRouteChannel,
  ROUTE_DETAIL_CHANNELS,
} from '@/routes/manager/detail/routeDetailChannels';
import type { EnrichedRouteClient } from '@/routes/manager/routeManagerRecords';
import type { RutaOptimizada } from '@/routes/services/routeRecords';
import styles from './routeDetail.module.css';

export interface RouteClientsProps {
  route: RutaOptimizada;
  clients: readonly EnrichedRouteClient[];
  actions: ClientRowActions;
  /** The tabs beside the heading. */
  children: ReactNode;
}

interface Stop {
  client: EnrichedRouteClient;
  /** In the whole route, from 1. */
  position: number;
  channel: string;
}

/** The route's clients, counted and filtered by channel. */
export function RouteClients({ route, clients, actions, children }: RouteClientsProps) {
  const isMobile = useIsMobile();
  const now = useWorkingMoment();
  const [filter, setFilter] = useState(() => readRouteChannelFilter(route.id));
  useEffect(() => writeRouteChannelFilter(route.id, filter), [route.id, filter]);
  const stops = clients.map((client, place) => ({
    client,
    position: place + 1,
    channel: normalizeRouteChannel(client, now),
  }));
  const stopsOf = (canal: string) => stops.filter(({ channel }) => channel === canal);
  const chosen = findRouteChannel(filter);
  const shown = chosen ? stopsOf(filter) : stops;

  const chips = (
    <div className={styles.chips}>
      {ROUTE_DETAIL_CHANNELS.map(({ canal, label, shortLabel, color, bg }) => (
        <button
          key={canal}
          type="button"
          style={{ '--tone': color, '--tint': bg }}
          title={`${canal === filter ? 'Quitar filtro' : 'Filtrar por'} ${label}`}
          aria-pressed={canal === filter}
          onClick={() => setFilter(canal === filter ? ALL_CHANNELS : canal)}
        >
          <b>{stopsOf(canal).length}</b> {isMobile ? label : shortLabel}
        </button>
      ))}
    </div>
  );
  const reset = (
    <button
      type="button"
      className={`icon-btn ${styles.reset}`}
      aria-label="Reiniciar filtro de canales"
      title="Mostrar todos los canales"
      disabled={!chosen}
      onClick={() => setFilter(ALL_CHANNELS)}
    >
      <RotateCcw aria-hidden="true" />
    </button>
  );

  return (
    <>
      {isMobile && (
        <section className={`card ${styles.panel}`}>
          <header className={styles.heading}>
            <Store size={18} aria-hidden="true" />
            <h2>Clientes por Canal</h2>
            <RouteStatePill route={route} />
            {reset}
          </header>
          {chips}
        </section>
      )}
      <section className={`card ${styles.panel}`}>
        <header className={styles.heading}>
          <span className={styles.tile}>
            <Users size={18} aria-hidden="true" />
          </span>
          <h2>
            {isMobile ? 'Clientes ruta' : 'Clientes en la Ruta'}
            <small>
              {chosen ? `${shown.length} clientes · ${chosen.label}` : 'Gestión asignados'}
            </small>
          </h2>
          {!isMobile && chips}
          {!isMobile && reset}
          {children}
        </header>
        <StopList stops={shown} actions={actions} isMobile={isMobile} />
      </section>
    </>
  );
}

function StopList({
  stops,
  actions,
  isMobile,
}: {
  stops: readonly Stop[];
  actions: ClientRowActions;
  isMobile: boolean;
}) {
  const { listRef, measureRow, first, end, spaceBefore, spaceAfter } = useListWindow(stops.length, {
    height: isMobile ? 116 : 68,
  });
  return (
    <div ref={listRef} className={styles.stops}>
      {!isMobile && (
        <div className={styles.columns} aria-hidden="true">
          <span>Cliente</span> <span>Canal</span> <span>Actividad</span> <span>Acciones</span>
        </div>
      )}
      <ol style={{ paddingTop: spaceBefore, paddingBottom: spaceAfter }}>
        {stops.slice(first, end).map(({ client, position }, place) => (
          <li key={position} ref={measureRow} data-index={first + place} className={styles.stop}>
            <RouteClientRow client={client} position={position} actions={actions} />
          </li>
        ))}
      </ol>
    </div>
  );
}
