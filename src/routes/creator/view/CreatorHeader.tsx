/*
 * Puts the title of the route creator above its tools and decides which tools fit the screen. Wide
 * screens get the full `ListTools` with the cleanup, rules and zone buttons inside it. On mobile
 * only the zone button remains, and `OrganizadorRutas` places the list tools further down the
 * page. Each button is shown only with its permission: `canEditClients` for the cleanup,
 * `canEditMasters` for rules and zones.
 */
import { Eraser, Funnel, MapPinned, Route } from 'lucide-react';
import { ScreenHeader } from '@/controls/ScreenHeader';
import type { OrphanCleanup } from '@/routes/creator/cleanup/useOrphanCleanup';
import type { RouteCreator } from '@/routes/creator/data/useRouteCreator';
import { ListTools } from '@/routes/creator/view/ListTools';
import styles from './Creator.module.css';

interface CreatorHeaderProps {
  creator: RouteCreator;
  /**
   * Supplies the busy flag that blocks the button and the call that opens the dialog; the dialog
   * itself is drawn by `OrganizadorRutas`.
   */
  cleanup: OrphanCleanup;
  isMobile: boolean;
}

export function CreatorHeader({ creator, cleanup, isMobile }: CreatorHeaderProps) {
  const { permissions, rules, subview } = creator;
  // Built once because both layouts use it. The shortened text on mobile, "Zonas", doesn't say
  // what the button does, so title and label give the full wording there; on wide screens the
  // visible text is enough.
  const zonesButton = permissions.canEditMasters ? (
    <button
      className="btn small"
      type="button"
      title={isMobile ? 'Dibujar zonas' : undefined}
      aria-label={isMobile ? 'Dibujar zonas' : undefined}
      onClick={subview.openZoneManager}
    >
      <MapPinned aria-hidden="true" />
      {isMobile ? 'Zonas' : 'Dibujar Zonas'}
    </button>
  ) : null;

  return (
    <ScreenHeader
      icon={<Route aria-hidden="true" />}
      color="#8b5cf6"
      title="Creador de Rutas"
      subtitle="Crea y organiza tus rutas"
    >
      {isMobile ? (
        zonesButton
      ) : (
        <ListTools creator={creator} isMobile={false}>
          {permissions.canEditClients ? (
            <button
              className={`btn small ${styles.cleanup}`}
              type="button"
              title="Limpiar clientes huérfanos (libera clientes con rutas eliminadas)"
              aria-label="Limpiar clientes huérfanos"
              disabled={cleanup.busy}
              onClick={cleanup.openDialog}
            >
              <Eraser aria-hidden="true" />
            </button>
          ) : null}
          {permissions.canEditMasters ? (
            <button
              className={rules.dialogOpen ? 'btn small secondary' : 'btn small'}
              type="button"
              title="Configurar reglas de clasificación de canales"
              onClick={rules.openDialog}
            >
              <Funnel aria-hidden="true" />
              Reglas Canal
            </button>
          ) : null}
          {zonesButton}
        </ListTools>
      )}
    </ScreenHeader>
  );
}
