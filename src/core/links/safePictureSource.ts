import { safeExternalHref } from '@/core/links/safeExternalHref';

/** An address from a record when an image element may show it; otherwise null. */
export function safePictureSource(address: unknown): string | null {
  const text = typeof address === 'string' ? address.trim() : '';
  return /^(?:blob:|data:image\/)/i.test(text) ? text : safeExternalHref(text);
}
