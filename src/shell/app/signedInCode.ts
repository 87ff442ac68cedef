import { fetchedScreen } from '@/controls/fetchedScreen';
import type { RoleCategory } from '@/core/users/roleCategories';
import { readStoredSession } from '@/core/users/sessionRecord';
import { effectiveRole } from '@/shell/app/effectiveRole';
import { ROLE_HOMES } from '@/shell/app/roleHomes';

export const signedInApp = fetchedScreen<object>(
  async () => (await import('@/shell/app/SignedInApp')).SignedInApp,
);

/** Resolves when the category's home can be drawn without a further wait. */
export async function loadSignedInCode(category: RoleCategory): Promise<void> {
  await Promise.all([signedInApp.load(), ROLE_HOMES[category].load()]);
}

/** For a page that starts with a session. A home that can't be fetched says so in its place. */
export async function loadCodeOfStoredSession(): Promise<void> {
  const { categoria } = effectiveRole(readStoredSession());
  if (!categoria) return;
  await Promise.all([signedInApp.load(), ROLE_HOMES[categoria].load().catch(() => {})]);
}
