import { buildSettings } from '@/core/cloud/buildSettings';
import { isNativeShell } from '@/core/cloud/nativeShell';
import type { LoginRoleCardId } from '@/shell/login/loginRoles';

const FIXED_CARDS: readonly string[] = [
  'administrativo',
  'vendedor',
  'mercaderista',
  'entregador',
  'supervisor',
] satisfies LoginRoleCardId[];

/** The role card that this build fixes; null when the user chooses. Only the native applications are made for a role. */
export function getPreselectedLoginRole(): LoginRoleCardId | null {
  const target = buildSettings.distributionTarget.trim().toLowerCase();
  return isNativeShell() && FIXED_CARDS.includes(target) ? (target as LoginRoleCardId) : null;
}
