import { stripAccents } from '@/core/text/foldText';

/** The kind of work that a role stands for; it picks the home screen, the menus and the data that is loaded. */
export type RoleCategory = 'admin' | 'vendedor' | 'mercaderista' | 'entregador' | 'supervisor';

/** In the order in which they are tried; a keyword also counts inside a longer word. */
const KEYWORDS: Record<RoleCategory, readonly string[]> = {
  admin: ['admin', 'administrador', 'asistente'],
  vendedor: ['vendedor', 'ventas', 'comercial'],
  mercaderista: ['mercaderista', 'merca', 'impulsador'],
  entregador: ['entregador', 'repartidor', 'domiciliario', 'conductor', 'logistica'],
  supervisor: ['supervisor', 'coordinador'],
};

const CATEGORIES: readonly RoleCategory[] = [
  'admin',
  'vendedor',
  'mercaderista',
  'entregador',
  'supervisor',
];

const BUILT_IN_ROLE_NAMES: readonly string[] = [...CATEGORIES, 'administrador', 'asistente'];

type RoleText = string | null | undefined;

function normalizeRoleText(roleNameOrId: RoleText): string {
  return stripAccents(String(roleNameOrId ?? '').toLowerCase())
    .replace(/[^a-z0-9]+/g, ' ')
    .trim();
}

function matchesCategory(roleNameOrId: RoleText, category: RoleCategory): boolean {
  const text = normalizeRoleText(roleNameOrId);
  return KEYWORDS[category].some((keyword) => text.includes(keyword));
}

/** Read from the role's name or id by keywords; an empty text gives "vendedor", an unknown one "admin". */
export function getRoleCategory(roleNameOrId: RoleText): RoleCategory {
  if (!normalizeRoleText(roleNameOrId)) return 'vendedor';
  return CATEGORIES.find((category) => matchesCategory(roleNameOrId, category)) ?? 'admin';
}

/** Whether `getRoleCategory` gives "admin". */
export function isAdminRole(roleNameOrId: RoleText): boolean {
  return getRoleCategory(roleNameOrId) === 'admin';
}

// The next four test the keywords of one category alone: a text may pass more than one of them.
export function isSellerRole(roleNameOrId: RoleText): boolean {
  return matchesCategory(roleNameOrId, 'vendedor');
}

export function isMerchandiserRole(roleNameOrId: RoleText): boolean {
  return matchesCategory(roleNameOrId, 'mercaderista');
}

export function isDelivererRole(roleNameOrId: RoleText): boolean {
  return matchesCategory(roleNameOrId, 'entregador');
}

export function isSupervisorRole(roleNameOrId: RoleText): boolean {
  return matchesCategory(roleNameOrId, 'supervisor');
}

/** Whether the text is one of the role names that can't be deleted. */
export function isBuiltInRoleName(roleName: RoleText): boolean {
  return BUILT_IN_ROLE_NAMES.includes(normalizeRoleText(roleName));
}
