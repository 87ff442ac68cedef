/** Names one write, so that the server knows it again when it comes twice. Fit for a document's id, too. */
export function newRequestId(): string {
  // Pages without a secure origin have no randomUUID.
  if (typeof crypto.randomUUID === 'function') return crypto.randomUUID();
  const bytes = crypto.getRandomValues(new Uint8Array(16));
  return Array.from(bytes, (byte) => byte.toString(16).padStart(2, '0')).join('');
}
