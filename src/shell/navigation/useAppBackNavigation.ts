import { type RefObject, useEffect, useEffectEvent, useLayoutEffect, useRef } from 'react';
import { ADMIN_REQUEST_BROWSER_BACK } from '@/controls/navigation/browserBack';
import type { RoleCategory } from '@/core/users/roleCategories';
import type { AdminBackNavigation } from '@/shell/navigation/useAdminBackNavigation';
import { useBackTransitions } from '@/shell/navigation/useBackTransitions';
import { useEdgeSwipeBack } from '@/shell/navigation/useEdgeSwipeBack';
import type { BackNavigation } from '@/shell/navigation/useFieldBackNavigation';

export interface AppBackNavigationInput {
  contenedor: RefObject<HTMLElement | null>;
  esMovil: boolean;
  sesionActiva: boolean;
  categoriaRol: RoleCategory | null;
  admin: AdminBackNavigation;
  field: BackNavigation;
  mapaAbierto: boolean;
  cerrarMapa(): void;
}

export interface AppBackNavigation {
  /** Closes the client map when it is open, else goes one view back. */
  goBackAdmin(): void;
  /** True when a step back was started. */
  requestGestureBack(): boolean;
}

/** Milliseconds after an accepted swipe in which another one doesn't count, unless its step has come. */
const GESTURE_LOCK = 520;

/** Joins the back stacks with the browser history, the screens' back requests and the edge swipe. */
export function useAppBackNavigation(input: AppBackNavigationInput): AppBackNavigation {
  const { contenedor, esMovil, sesionActiva, categoriaRol, admin, field, cerrarMapa } = input;
  const { runWithBackTransition, playEnterTransition } = useBackTransitions({
    contenedor,
    esMovil,
  });
  const isFieldHome = categoriaRol === 'vendedor' || categoriaRol === 'mercaderista';
  const mapaAbierto = input.mapaAbierto && (admin.activo || isFieldHome);

  const bloqueoGesto = useRef(false);
  const lockTimer = useRef<ReturnType<typeof setTimeout>>(undefined);
  const releaseGesture = () => {
    clearTimeout(lockTimer.current);
    bloqueoGesto.current = false;
  };
  const lockGesture = () => {
    clearTimeout(lockTimer.current);
    bloqueoGesto.current = true;
    lockTimer.current = setTimeout(releaseGesture, GESTURE_LOCK);
  };
  useEffect(() => () => clearTimeout(lockTimer.current), []);

  const onViewChanged = useEffectEvent(playEnterTransition);
  // biome-ignore lint/correctness/useExhaustiveDependencies: each of them is a change of what is on screen.
  useLayoutEffect(() => onViewChanged(), [admin.vistaActual, field.vistaActual, mapaAbierto]);

  const onPopState = useEffectEvent(({ state }: PopStateEvent) => {
    releaseGesture();
    playEnterTransition();
    if (!sesionActiva || !categoriaRol) return;
    // The map belongs to the screen that is left, and would cover the one that comes.
    if (input.mapaAbierto) cerrarMapa();
    if (!field.aplicarEstadoDesdeHistorial(state)) admin.aplicarEstadoDesdeHistorial(state);
  });
  const onBackRequest = useEffectEvent((event: Event) => {
    event.preventDefault();
    runWithBackTransition(() => history.back());
  });
  useEffect(() => {
    const handlePopState = (event: PopStateEvent) => onPopState(event);
    const handleBackRequest = (event: Event) => onBackRequest(event);
    window.addEventListener('popstate', handlePopState);
    window.addEventListener(ADMIN_REQUEST_BROWSER_BACK, handleBackRequest);
    return () => {
      window.removeEventListener('popstate', handlePopState);
      window.removeEventListener(ADMIN_REQUEST_BROWSER_BACK, handleBackRequest);
    };
  }, []);

  const findStepBack = () => {
    if (mapaAbierto) return cerrarMapa;
    return (admin.activo ? admin : field).obtenerAccionRetroceso();
  };
  const requestGestureBack = () => {
    if (!categoriaRol || bloqueoGesto.current) return false;
    const stepBack = findStepBack();
    if (!stepBack) return false;
    lockGesture();
    runWithBackTransition(stepBack);
    return true;
  };

  useEdgeSwipeBack({
    contenedor,
    esMovil,
    rolSesion: sesionActiva ? categoriaRol : null,
    adminActivo: admin.activo,
    mapaAbierto,
    adminPuedeRetroceder: admin.puedeRetroceder,
    campoPuedeRetroceder: field.puedeRetroceder,
    bloqueoGesto,
    requestGestureBack,
  });

  return {
    goBackAdmin() {
      const stepBack = findStepBack();
      if (stepBack) runWithBackTransition(stepBack);
    },
    requestGestureBack,
  };
}
