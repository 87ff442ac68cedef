/** An address from a record when a link may lead there (http or https); otherwise null: show it as text. */
export function safeExternalHref(address: unknown): string | null {
  if (typeof address !== 'string') return null;
  try {
    const { protocol, href } = new URL(address.trim());
    return protocol === 'https:' || protocol === 'http:' ? href : null;
  } catch {
    return null;
  }
}
