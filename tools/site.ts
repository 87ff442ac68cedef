import { readFile } from 'node:fs/promises';
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { extname, join, normalize } from 'node:path';
import { type LocalCloudAddress, pageForLocalCloud } from './localCloudPage';

const CONTENT_TYPES: Record<string, string> = {
  '.html': 'text/html; charset=utf-8',
  '.js': 'text/javascript; charset=utf-8',
  '.css': 'text/css; charset=utf-8',
  '.json': 'application/json; charset=utf-8',
  '.webmanifest': 'application/manifest+json; charset=utf-8',
  '.txt': 'text/plain; charset=utf-8',
  '.svg': 'image/svg+xml',
  '.png': 'image/png',
  '.jpg': 'image/jpeg',
  '.webp': 'image/webp',
  '.ico': 'image/x-icon',
  '.woff2': 'font/woff2',
  '.apk': 'application/vnd.android.package-archive',
};

export interface Site {
  port: number;
  close(): Promise<void>;
}

/** Serves a build made for the local cloud; each page is told which one is its own. */
export async function serveSite(site: {
  folder: string;
  cloud: LocalCloudAddress;
  port?: number;
}): Promise<Site> {
  const server = createServer(async (request, response) => {
    const path = decodeURIComponent(new URL(request.url ?? '/', 'http://site').pathname);
    const file = await fileOf(site.folder, path);
    if (!file) {
      response.writeHead(404).end();
      return;
    }
    const isPage = file.type === '.html';
    response.writeHead(200, {
      'Content-Type': CONTENT_TYPES[file.type] ?? 'application/octet-stream',
      'Cache-Control': path.startsWith('/static/') ? 'max-age=31536000, immutable' : 'no-cache',
    });
    response.end(isPage ? pageForLocalCloud(file.content.toString(), site.cloud) : file.content);
  });
  await new Promise<void>((resolve, reject) => {
    server.once('error', reject).listen(site.port ?? 0, '127.0.0.1', resolve);
  });
  return {
    port: (server.address() as AddressInfo).port,
    close: () =>
      new Promise((resolve) => {
        server.close(() => resolve());
        server.closeAllConnections();
      }),
  };
}

/** A path without an extension is a place inside the application, which its first page answers. */
async function fileOf(folder: string, path: string) {
  const inside = normalize(path).replace(/^(\.\.[/\\])+/, '');
  const candidates = extname(inside) ? [inside] : [join(inside, 'index.html'), 'index.html'];
  for (const candidate of candidates) {
    const content = await readFile(join(folder, candidate)).catch(() => null);
    if (content) return { content, type: extname(candidate) };
  }
  return null;
}
