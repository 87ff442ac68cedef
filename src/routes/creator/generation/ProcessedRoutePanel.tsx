/*
 * Shows an ordered route with its figures, its stops and, on demand, a map, and offers to save it
 * as a draft or to publish it. The route, the progress and the outcome live in `generation`; just
 * the map's open state is kept here. Closing clears the route there, after which this panel
 * renders nothing.
 */
import { Route } from 'lucide-react';
import { lazy, Suspense, useState } from 'react';
import { ScreenHeader } from '@/controls/ScreenHeader';
import { RouteStopsTable } from '@/routes/creator/generation/RouteStopsTable';
import type { RouteGeneration } from '@/routes/creator/generation/useRouteGeneration';
import { MessageStrip } from '@/routes/creator/view/MessageStrip';
import styles from './ProcessedRoutePanel.module.css';

export interface ProcessedRoutePanelProps {
  generation: RouteGeneration;
  /**
   * Null, for a route without a seller, shows as '...' in the subtitle.
   */
  sellerName: string | null;
  /**
   * Without it both saving buttons are left out. `useRouteGeneration` checks the right again
   * before it saves.
   */
  canBuild: boolean;
  isMobile: boolean;
}

/**
 * The map's code is loaded when the modal is first rendered. `lazy` needs a default export from
 * that module, and as `Suspense` has no fallback, nothing shows in its place meanwhile.
 */
const MapModal = lazy(() => import('@/maps/MapModal'));

const WIDE_WORDS = {
  map: 'Ver Mapa',
  edit: 'Cerrar / Editar',
  draft: 'Guardar Borrador',
  drafting: 'GUARDANDO BORRADOR...',
  publishing: 'PUBLICANDO...',
};

/**
 * The type is taken from the wide set, so a word added there but forgotten here fails to compile.
 */
const NARROW_WORDS: typeof WIDE_WORDS = {
  map: 'Mapa',
  edit: 'Editar',
  draft: 'Borrador',
  drafting: 'Guardando...',
  publishing: 'Publicando...',
};

export function ProcessedRoutePanel(props: ProcessedRoutePanelProps) {
  const { generation, sellerName, canBuild, isMobile } = props;
  // `saving` covers draft and publication alike and blocks both buttons as well as closing. After
  // a success `isSaved` keeps the two saving buttons blocked, while closing works again.
  const { processed, saving, isSaved } = generation;
  // Has to stand before the early return, because React needs the same hooks in the same order at
  // every render.
  const [isMapOpen, setIsMapOpen] = useState(false);
  if (!processed) return null;
  const words = isMobile ? NARROW_WORDS : WIDE_WORDS;
  return (
    <div className="global-view-container layout-page">
      <ScreenHeader
        icon={<Route aria-hidden="true" />}
        color="#2563eb"
        title="Ruta Optimizada Lista"
        subtitle={`Asignada a: ${sellerName ?? '...'}`}
      />
      <MessageStrip message={generation.outcome} />
      <dl className={`card figures ${styles.figures}`}>
        <div>
          <dt>NOMBRE RUTA</dt>
          <dd className="cut">{processed.nombre_ruta}</dd>
        </div>
        <div>
          <dt>CLIENTES</dt>
          <dd>{processed.metricas.total_clientes}</dd>
        </div>
        <div>
          <dt>DISTANCIA</dt>
          <dd>{`${processed.metricas.km_totales} km`}</dd>
        </div>
      </dl>
      <RouteStopsTable stops={processed.clientes_ordenados} isMobile={isMobile} />
      <div className={`action-bar ${styles.actions}`}>
        <button className="btn" type="button" onClick={() => setIsMapOpen(true)}>
          {words.map}
        </button>
        <button
          className={`btn ${styles.edit}`}
          type="button"
          disabled={saving}
          onClick={generation.close}
        >
          {words.edit}
        </button>
        {canBuild ? (
          <>
            <button
              className="btn secondary"
              type="button"
              disabled={saving || isSaved}
              onClick={generation.saveDraft}
            >
              {saving ? words.drafting : words.draft}
            </button>
            <button
              className="btn primary"
              type="button"
              disabled={saving || isSaved}
              onClick={generation.publish}
            >
              {saving ? words.publishing : 'Publicar'}
            </button>
          </>
        ) : null}
      </div>
      {isMapOpen ? (
        <Suspense>
          <MapModal
            mode="route"
            clients={processed.clientes_ordenados}
            routeName={processed.nombre_ruta}
            onClose={() => setIsMapOpen(false)}
          />
        </Suspense>
      ) : null}
    </div>
  );
}
