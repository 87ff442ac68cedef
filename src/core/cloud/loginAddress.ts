import { buildSettings } from '@/core/cloud/buildSettings';
import { stripAccents } from '@/core/text/foldText';

/**
 * Login address of a user name; an e-mail address comes back trimmed and in lower case.
 * An empty name gives the internal login domain alone, without "@".
 */
export function toAuthEmail(usernameOrEmail: string | null | undefined): string {
  const domain = buildSettings.internalLoginDomain;
  const name = String(usernameOrEmail ?? '')
    .trim()
    .toLowerCase();
  if (!name) return domain;
  if (name.includes('@')) return name;
  const localPart = stripAccents(name)
    .replace(/[^a-z0-9._%+-]+/g, '.')
    .replace(/\.{2,}/g, '.')
    .replace(/^\.|\.$/g, '');
  return `${localPart || 'usuario'}@${domain}`;
}
