import type { PublishedVersion } from '@/shell/worker/releaseFiles';

/** The release that the server offers now; "" when its file names none. */
export async function fetchPublishedVersion(address = '/version.json'): Promise<string> {
  const response = await fetch(address, {
    cache: 'no-store',
    credentials: 'same-origin',
    headers: { 'cache-control': 'no-cache' },
  });
  if (!response.ok) throw new Error(`HTTP ${response.status}`);
  const published = (await response.json()) as Partial<PublishedVersion> | null;
  return String(published?.version ?? '');
}
