/*
 * Holds the label, icon and colour of the roles, for the sign-in cards and for showing a role key,
 * and decides which roles a card admits. The cards feed the display map, which adds keys that have
 * no card. `roleMatchesSelection` uses neither: it compares roles and cards through the shared
 * role categories.
 */
import {
  Briefcase,
  CirclePlay,
  ClipboardList,
  LifeBuoy,
  Shield,
  Truck,
  User,
  UsersRound,
} from 'lucide-react';
import type { RoleIcon } from '@/controls/app/dashboardIdentity';
import { getRoleCategory, isAdminRole } from '@/core/users/roleCategories';

/** How a role is shown. */
export interface RoleDisplay {
  label: string;
  icon: RoleIcon;
  /** "#rrggbb". */
  color: string;
}

export type LoginRoleCardId =
  'administrativo' | 'vendedor' | 'mercaderista' | 'entregador' | 'supervisor' | 'demo';

/** In display order. */
export const LOGIN_ROLE_CARDS: readonly (RoleDisplay & { id: LoginRoleCardId })[] = [
  { id: 'administrativo', label: 'Administrativo', icon: Shield, color: '#4f46e5' },
  { id: 'vendedor', label: 'Vendedor', icon: Briefcase, color: '#0ea5e9' },
  { id: 'mercaderista', label: 'Mercaderista', icon: ClipboardList, color: '#d946ef' },
  { id: 'entregador', label: 'Entregador', icon: Truck, color: '#f59e0b' },
  { id: 'supervisor', label: 'Supervisor', icon: UsersRound, color: '#ef4444' },
  { id: 'demo', label: 'Demo', icon: CirclePlay, color: '#16a34a' },
];

/**
 * Repeats the icon and colour of the "administrativo" card, so the two have to change together.
 */
const office = (label: string): RoleDisplay => ({ label, icon: Shield, color: '#4f46e5' });

/**
 * Without the demo card, `getRoleDisplay('demo')` gives the fallback, labelled "demo".
 */
const ROLE_DISPLAYS = new Map<string, RoleDisplay>([
  ...LOGIN_ROLE_CARDS.filter(({ id }) => id !== 'demo').map(
    ({ id, ...display }): [string, RoleDisplay] => [id, display],
  ),
  ['admin', office('Administrativo')],
  ['administrador', office('Administrador')],
  ['visualizador', office('Administrativo')],
  ['contabilidad', office('Administrativo')],
  ['asistente', { label: 'Asistente', icon: LifeBuoy, color: '#10b981' }],
]);

/** For a role key in lower case; an unknown one is its own label. */
export function getRoleDisplay(roleKey: string): RoleDisplay {
  return ROLE_DISPLAYS.get(roleKey) ?? { label: roleKey, icon: User, color: '#6b7280' };
}

/**
 * In lower case, because the card id is lowered before the lookup.
 */
const OFFICE_CARDS = new Set(['administrativo', 'admin', 'administrador']);

/** Whether somebody with this role may sign in through the card. */
export function roleMatchesSelection(role: string, cardId: string): boolean {
  // A profile without a role has an empty id and an empty name, so `signIn` refuses it for every
  // card.
  if (!role || !cardId) return false;
  if (OFFICE_CARDS.has(cardId.trim().toLowerCase())) return isAdminRole(role);
  return getRoleCategory(role) === getRoleCategory(cardId);
}
