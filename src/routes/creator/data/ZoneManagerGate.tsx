/*
 * Chooses between the zone manager and a notice that the map isn't configured, depending on
 * `hasMapsApiKey`. The manager's module is imported on its first render, with loading rows in its
 * place meanwhile, so a build without the key never requests it from here.
 */
import { ArrowLeft } from 'lucide-react';
import { lazy, Suspense } from 'react';
import { LoadingRows } from '@/controls/LoadingRows';
import type { Cliente } from '@/core/records/cliente';
import { hasMapsApiKey } from '@/maps/mapSettings';

export interface ZoneManagerGateProps {
  clientes: readonly Cliente[];
  onBack(): void;
}

/**
 * `lazy` needs a module with a default export, hence the mapping of the named one. It stays at
 * module level because a lazy component created during a render would be a new type each time and
 * lose its state.
 */
const ZoneManager = lazy(async () => ({
  default: (await import('@/routes/zones/ZoneManager')).ZoneManager,
}));

/** The zone manager, or a notice when the build has no maps key. */
export function ZoneManagerGate({ clientes, onBack }: ZoneManagerGateProps) {
  if (hasMapsApiKey) {
    return (
      <Suspense fallback={<LoadingRows />}>
        <ZoneManager clientes={clientes} onBack={onBack} />
      </Suspense>
    );
  }
  return (
    <section className="card">
      <div className="card-content layout-section">
        <div>
          <button className="btn small" type="button" onClick={() => onBack()}>
            <ArrowLeft aria-hidden="true" /> Volver al creador de rutas
          </button>
        </div>
        <h2>Mapa no configurado</h2>
        <p>
          Para usar el gestor de zonas debes configurar <code>GOOGLE_MAPS_API_KEY</code>. La clave
          ya no se lee desde el código fuente para evitar exponerla en el repositorio.
        </p>
      </div>
    </section>
  );
}
