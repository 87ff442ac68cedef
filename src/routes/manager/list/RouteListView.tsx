import { CircleCheck, Inbox, type LucideIcon, MapPin, Plus, Route, Users } from 'lucide-react';
import { EmptyState } from '@/controls/EmptyState';
import { LoadingRows } from '@/controls/LoadingRows';
import { ScreenHeader } from '@/controls/ScreenHeader';
import { useListWindow } from '@/controls/useListWindow';
import { ViewIcon } from '@/controls/ViewIcon';
import { formatCount } from '@/core/formatting/numberFormats';
import { useIsMobile } from '@/core/viewport/viewportStore';
import { RouteCard } from '@/routes/manager/list/RouteCard';
import { useRouteEffectiveness } from '@/routes/manager/list/useRouteEffectiveness';
import type { RouteList } from '@/routes/manager/list/useRouteList';
import { routePlaceColor } from '@/routes/manager/routeColors';
import type { GestorRutasProps } from '@/routes/manager/routeManagerRecords';
import type { RouteSummaryEntry } from '@/routes/services/routeSummaryEntries';
import styles from './routeList.module.css';

export interface RouteListViewProps {
  host: GestorRutasProps;
  list: RouteList;
  /** What the search text leaves. */
  searched: readonly RouteSummaryEntry[];
  search: string;
  onSearch(text: string): void;
  onOpen(id: string): void;
}

const CARD = { height: 170, gap: 8, drawnWhole: 10, drawnAhead: 4 };

export function RouteListView({
  host,
  list,
  searched,
  search,
  onSearch,
  onOpen,
}: RouteListViewProps) {
  const isMobile = useIsMobile();
  const effectiveness = useRouteEffectiveness(list.routes, host);
  const { listRef, measureRow, first, end, spaceBefore, spaceAfter } = useListWindow(
    searched.length,
    CARD,
  );
  const creator = (label: string) => (
    <button type="button" className="btn small primary" onClick={() => host.onNavigate('VISITAS')}>
      <Plus aria-hidden="true" /> {label}
    </button>
  );

  return (
    <>
      <ScreenHeader
        icon={<ViewIcon name="GESTOR_RUTAS" />}
        color="#d97706"
        title="Gestor de Rutas"
        subtitle="Administra y optimiza tus rutas"
      >
        {isMobile && creator('Crear Ruta')}
      </ScreenHeader>
      <div className="search-bar">
        <input
          placeholder="Buscar"
          aria-label="Buscar rutas"
          value={search}
          onChange={({ target }) => onSearch(target.value)}
        />
        {!isMobile && creator('Crear Ruta')}
      </div>
      <Totals list={list} isMobile={isMobile} />
      {list.isLoading && <LoadingRows label="Cargando rutas..." />}
      {!list.isLoading && !searched.length && (
        <EmptyState
          list={null}
          icon={<Inbox aria-hidden="true" />}
          message="No hay rutas"
          hint={
            search
              ? 'No se encontraron rutas con los filtros aplicados'
              : 'Aún no has creado ninguna ruta'
          }
          action={!search && creator('Crear Primera Ruta')}
        />
      )}
      <div
        ref={listRef}
        className={searched.length > CARD.drawnWhole ? styles.scroller : undefined}
      >
        <ul
          className={styles.routes}
          style={{ paddingTop: spaceBefore, paddingBottom: spaceAfter }}
        >
          {searched.slice(first, end).map((route, place) => (
            <li key={route.id} ref={measureRow} data-index={first + place}>
              <RouteCard
                route={route}
                color={routePlaceColor(first + place)}
                effectiveness={effectiveness ? effectiveness.get(route.id) : null}
                onOpen={onOpen}
              />
            </li>
          ))}
        </ul>
      </div>
    </>
  );
}

function Totals({ list, isMobile }: { list: RouteList; isMobile: boolean }) {
  const { routes, isLoading } = list;
  const show = (figure: number) => (isLoading ? '…' : formatCount(figure));
  const sum = (figure: 'total_clientes' | 'km_totales') =>
    routes.reduce((total, { metricas }) => total + metricas[figure], 0);
  const assigned = routes.filter(({ estado }) => estado === 'asignada' || estado === 'activa');
  return (
    <dl className={styles.totals}>
      <MetricCard
        Icon={Route}
        label="Rutas"
        subtitle={isMobile ? 'Registradas' : 'Rutas registradas'}
        value={show(routes.length)}
        badge="Gestor"
        accent="var(--primary-deep)"
      />
      <MetricCard
        Icon={CircleCheck}
        label="Asignadas"
        subtitle={isMobile ? 'Activas' : 'Rutas activas/asignadas'}
        value={show(assigned.length)}
        badge="Estado"
        accent="var(--success-deep)"
      />
      <MetricCard
        Icon={Users}
        label="Clientes"
        subtitle={isMobile ? 'En rutas' : 'Clientes en rutas'}
        value={show(sum('total_clientes'))}
        badge="Cobertura"
        accent="var(--moving-deep)"
      />
      <MetricCard
        Icon={MapPin}
        label={isMobile ? 'Km total' : 'Km totales'}
        subtitle={isMobile ? 'Acumulado' : 'Distancia acumulada'}
        value={show(Math.round(sum('km_totales')))}
        badge="Distancia"
        accent="var(--warning-deep)"
      />
    </dl>
  );
}

interface MetricCardProps {
  Icon: LucideIcon;
  label: string;
  subtitle: string;
  value: string;
  badge: string;
  accent: string;
}

function MetricCard({ Icon, label, subtitle, value, badge, accent }: MetricCardProps) {
  return (
    <div className={`card ${styles.total}`} style={{ '--tone': accent }}>
      <dt>
        <Icon aria-hidden="true" />
        <b>{label}</b>
        <small className="cut">{subtitle}</small>
      </dt>
      <dd>
        <b>{value}</b> <span className="badge">{badge}</span>
      </dd>
    </div>
  );
}
