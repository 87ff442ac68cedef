import type { CommissionTier, RemuneracionRule } from '@/core/records/remuneracionRule';
import { firstFilledText, toTrimmedText } from '@/core/text/trimmedText';
import { readStoredUser } from '@/core/users/storedUser';
import { getUserDisplayName, normalizeIdentifier } from '@/core/users/userNames';
import type { Usuario } from '@/core/users/userRecords';

/** A profile with trimmed identifiers, `activo` set and a readable `displayName`. */
export interface NormalizedUser extends Usuario {
  activo: boolean;
  displayName: string;
}

/** A user merged with the pay rule that applies to them; the App's user list holds these. */
export interface AdminUser extends Usuario {
  displayName: string;
  /** Pesos; 0 without a rule, like the four figures below. */
  baseSalary: number;
  salesCommissionRate: number;
  manualBonus: number;
  challengesBonus: number;
  salesQuota: number;
  quotaHistory: NonNullable<RemuneracionRule['quotaHistory']>;
  commissionTiers: CommissionTier[];
  /** Whether Saturdays count as working days; absent without a rule. */
  includeSaturdays?: boolean;
  /** Extra days off, YYYY-MM-DD. */
  excludedDates: string[];
}

export function normalizeUser(stored: Partial<Usuario> & { id: string }): NormalizedUser {
  const profile = readStoredUser(stored);
  const id = toTrimmedText(profile.id);
  const username = firstFilledText(profile.username, profile.name, profile.nombre, id, 'Usuario');
  return {
    ...profile,
    id,
    username,
    roleId: toTrimmedText(profile.roleId),
    authUid: toTrimmedText(profile.authUid) || undefined,
    authEmail: toTrimmedText(profile.authEmail).toLowerCase() || undefined,
    activo: profile.activo !== false,
    displayName: getUserDisplayName({ ...profile, id, username }, id),
  };
}

/** Everything by which a rule may name the user. */
function identifiersOf(user: Usuario): Set<string> {
  const { id, uid, userId, authUid, authEmail, email, username, displayName, name, nombre } = user;
  const identifiers = [
    id,
    uid,
    userId,
    authUid,
    authEmail,
    email,
    username,
    displayName,
    name,
    nombre,
  ];
  return new Set(identifiers.map(normalizeIdentifier).filter(Boolean));
}

function findRule(user: Usuario, rules: readonly RemuneracionRule[]): RemuneracionRule | undefined {
  const identifiers = identifiersOf(user);
  const role = normalizeIdentifier(user.roleId);
  return (
    rules.find((rule) => identifiers.has(normalizeIdentifier(rule.userId))) ??
    rules.find(
      (rule) => !normalizeIdentifier(rule.userId) && normalizeIdentifier(rule.roleId) === role,
    )
  );
}

/** The user's own rule, found by any of their identifiers, else the rule of their role, else none. */
export function mergeUserRemuneration(
  users: readonly Usuario[],
  rules: readonly RemuneracionRule[],
): AdminUser[] {
  return users.map((user) => {
    const rule = findRule(user, rules);
    return {
      ...user,
      displayName: getUserDisplayName(user, user.id),
      baseSalary: rule?.baseSalary ?? 0,
      salesCommissionRate: rule?.salesCommissionRate ?? 0,
      manualBonus: rule?.manualBonus ?? 0,
      challengesBonus: rule?.challengesBonus ?? 0,
      salesQuota: rule?.salesQuota ?? 0,
      quotaHistory: rule?.quotaHistory ?? [],
      commissionTiers: rule?.commissionTiers ?? [],
      includeSaturdays: rule?.includeSaturdays,
      excludedDates: rule?.excludedDates ?? [],
    };
  });
}
