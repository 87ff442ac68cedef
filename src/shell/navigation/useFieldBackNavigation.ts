import { useEffect, useRef, useState } from 'react';
import {
  isAppNavState,
  mergeIntoNavState,
  pushNavState,
  readOwnNavState,
} from '@/controls/navigation/appNavState';
import type { RoleCategory } from '@/core/users/roleCategories';

export interface FieldBackNavigationInput {
  sesionActiva: boolean;
  categoriaRol: RoleCategory | null;
  pantallaVendedor: string;
  establecerPantallaVendedor(screen: string): void;
  pantallaMercaderista: string;
  establecerPantallaMercaderista(screen: string): void;
}

export interface BackNavigation {
  /** Names what is on screen; another value is another view. */
  vistaActual: string;
  /** Shows what a history entry stands for; false when the entry isn't this home's. */
  aplicarEstadoDesdeHistorial(state: unknown): boolean;
  /** The step back, or null when there is none. */
  obtenerAccionRetroceso(): (() => void) | null;
  puedeRetroceder: boolean;
}

const ROOT = 'DASHBOARD';

interface FieldHome {
  role: RoleCategory;
  screen: string;
  show(screen: string): void;
}

function findHome(input: FieldBackNavigationInput): FieldHome | null {
  if (!input.sesionActiva) return null;
  if (input.categoriaRol === 'vendedor') {
    return {
      role: 'vendedor',
      screen: input.pantallaVendedor,
      show: input.establecerPantallaVendedor,
    };
  }
  if (input.categoriaRol === 'mercaderista') {
    return {
      role: 'mercaderista',
      screen: input.pantallaMercaderista,
      show: input.establecerPantallaMercaderista,
    };
  }
  return null;
}

/** The stack once the screen shows: the first screen has nothing below it. */
function advance(stack: string[], screen: string): string[] {
  if (screen === ROOT) return [ROOT];
  return stack.at(-1) === screen ? stack : [...stack, screen];
}

/** Back stacks of the seller and merchandiser homes. */
export function useFieldBackNavigation(input: FieldBackNavigationInput): BackNavigation {
  const home = findHome(input);
  const role = home?.role ?? null;
  const screen = home?.screen ?? ROOT;
  const [held, setHeld] = useState({ role, screen, stack: advance([ROOT], screen) });
  if (held.role !== role || held.screen !== screen) {
    setHeld({ role, screen, stack: advance(held.role === role ? held.stack : [ROOT], screen) });
  }

  /** The screen that the current history entry stands for. */
  const mirrored = useRef('');
  useEffect(() => {
    if (!role) {
      mirrored.current = '';
      return;
    }
    const entry = readOwnNavState(role);
    const isReloaded = !mirrored.current && entry?.screen === screen;
    if (entry && screen !== mirrored.current && !isReloaded) {
      pushNavState({ __appNav: true, role, screen });
    } else if (!entry) {
      // A seller who comes back to a remembered screen finds the first one below it.
      mergeIntoNavState({ __appNav: true, role, screen: ROOT });
      if (screen !== ROOT) pushNavState({ __appNav: true, role, screen });
    }
    mirrored.current = screen;
  }, [role, screen]);

  const stepTo = (target: string, stack: string[]) => {
    if (!home) return;
    setHeld({ role: home.role, screen: target, stack });
    home.show(target);
  };

  return {
    vistaActual: screen,
    aplicarEstadoDesdeHistorial(state) {
      if (!home || !isAppNavState(state) || (state.role && state.role !== home.role)) return false;
      const target = state.screen || ROOT;
      const place = held.stack.lastIndexOf(target);
      mirrored.current = target;
      stepTo(target, place < 0 ? [...held.stack, target] : held.stack.slice(0, place + 1));
      return true;
    },
    obtenerAccionRetroceso() {
      if (!home || screen === ROOT) return null;
      const { stack } = held;
      if (stack.length > 1 && readOwnNavState(home.role)) return () => history.back();
      return () => stepTo(stack.at(-2) ?? ROOT, stack.length > 1 ? stack.slice(0, -1) : [ROOT]);
    },
    puedeRetroceder: home !== null && screen !== ROOT,
  };
}
