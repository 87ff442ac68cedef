import { Building2, Clock, MapPin, Package, RefreshCw, Target, Truck } from 'lucide-react';
import { EmptyState } from '@/controls/EmptyState';
import { useAction } from '@/controls/useAction';
import type { ManifiestoEntrega } from '@/core/records/manifestRecords';
import shared from '@/deliverer/home/DelivererHome.module.css';
import type { DelivererHome } from '@/deliverer/home/delivererHome';
import { manifestOrderCount } from '@/deliverer/home/manifestFigures';
import { ProgressBar } from '@/deliverer/home/ProgressBar';
import { greeting, TabHeading } from '@/deliverer/home/TabHeading';
import { ManifestCard } from '@/deliverer/route/ManifestCard';
import type { RouteStart } from '@/deliverer/route/useRouteStart';
import styles from './Route.module.css';

export interface AssignedManifestsTabProps {
  home: DelivererHome;
  start: RouteStart;
}

export function AssignedManifestsTab({ home, start }: AssignedManifestsTabProps) {
  const { assignedManifests, activeManifest, lastLoadTime } = home;
  const reloading = useAction();
  const reloadButton = (label: string, className: string) => (
    <button
      type="button"
      className={className}
      disabled={reloading.isBusy}
      onClick={() => reloading.run(home.loadDelivererPanel)}
    >
      <RefreshCw className={reloading.isBusy ? 'spin' : undefined} aria-hidden="true" />
      {label}
    </button>
  );

  return (
    <>
      <TabHeading title={greeting(home.delivererName)} line="Selecciona una ruta para iniciar" />
      {assignedManifests.length === 0 && !activeManifest ? (
        <div className="card">
          <EmptyState
            list={null}
            icon={<Package aria-hidden="true" />}
            message="Sin rutas asignadas"
            hint="No tienes manifiestos de entrega pendientes"
            action={reloadButton('Actualizar', 'btn small')}
          />
        </div>
      ) : (
        <>
          {assignedManifests.map((manifest) => (
            <AssignedCard key={manifest.id} home={home} start={start} manifest={manifest} />
          ))}
          {activeManifest && <ActiveCard home={home} manifest={activeManifest} />}
          {reloadButton('RECARGAR MANIFIESTO', 'btn whole')}
          <p className={styles.reloadNote}>
            <span className="cut">
              Recarga para que salgan las modificaciones del manifiesto si las hay
            </span>
            {lastLoadTime && ` · ${lastLoadTime.replace(/\.$/, '')}`}.
          </p>
        </>
      )}
    </>
  );
}

interface CardProps {
  home: DelivererHome;
  manifest: ManifiestoEntrega;
}

function AssignedCard({ home, start, manifest }: CardProps & { start: RouteStart }) {
  const travels = manifest.tipoDespacho === 'VIAJERO';
  const place = travels ? manifest.ciudadRuta : manifest.zona;
  return (
    <ManifestCard
      manifest={manifest}
      className={home.activeManifest ? styles.waiting : undefined}
      badge={
        <span className={`badge ${shared.line}`}>
          {travels ? <Truck aria-hidden="true" /> : <Building2 aria-hidden="true" />}
          {travels ? 'VIAJERO' : 'URBANO'}
        </span>
      }
      place={
        place && (
          <p className={shared.line}>
            {travels ? <Target aria-hidden="true" /> : <MapPin aria-hidden="true" />}
            {travels ? 'Destino:' : 'Zona:'} <b>{place}</b>
          </p>
        )
      }
    >
      {home.activeManifest && (
        <p className={shared.line}>
          <Clock aria-hidden="true" /> Finaliza la ruta actual primero
        </p>
      )}
      {!home.activeManifest && home.canRegister && (
        <button
          type="button"
          className={`btn whole ${shared.dark}`}
          disabled={start.isStarting}
          onClick={() => start.startRoute(manifest.id)}
        >
          Iniciar Ruta →
        </button>
      )}
    </ManifestCard>
  );
}

function ActiveCard({ home, manifest }: CardProps) {
  const isOpen = home.pending.length > 0;
  return (
    <ManifestCard
      manifest={manifest}
      className={styles.pressable}
      badge={
        <span className={isOpen ? 'pill moving' : 'pill ok'}>
          {isOpen ? 'EN CURSO' : 'COMPLETADA'}
        </span>
      }
    >
      <div>
        <ProgressBar percent={home.progressPercent} />
        <p className={`num ${shared.caption}`}>{home.progressPercent}%</p>
      </div>
      <div className={shared.spread}>
        <p>
          <span className={shared.caption}>Pedidos listos</span>
          <b className={shared.lead}>
            {home.handled.length} / {manifestOrderCount(manifest)}
          </b>
        </p>
        <button
          type="button"
          className={`btn ${shared.dark} ${styles.wholeCard}`}
          onClick={() => home.openTab('ENTREGA')}
        >
          {isOpen ? 'Continuar Ruta →' : 'Ver Resumen →'}
        </button>
      </div>
    </ManifestCard>
  );
}
