import { readFileSync } from 'node:fs';
import type { Plugin, ResolvedConfig, Rolldown } from 'vite';
import type { AssetManifest, PublishedVersion } from '../src/shell/worker/releaseFiles';
import { bundleAlone, toInlineScript } from './bundleAlone.ts';

const BOOT_SCRIPT = 'src/shell/boot/main.ts';
const BACKGROUND_WORKER = 'src/shell/worker/serviceWorker.ts';
/** Build stamps are Colombian time. */
const HOURS_BEHIND_UTC = 5;

/** Release number, hyphen and 14-digit build stamp, such as "2.0.86-20260816174617". */
export function releaseText(number: string, builtAt: Date): string {
  const local = new Date(builtAt.getTime() - HOURS_BEHIND_UTC * 3_600_000);
  return `${number}-${local.toISOString().replace(/\D/g, '').slice(0, 14)}`;
}

/** Every file that the page or a later screen loads. */
function assetManifest(bundle: Rolldown.OutputBundle): AssetManifest {
  const files: AssetManifest['files'] = {};
  for (const { fileName } of Object.values(bundle)) files[fileName] = `/${fileName}`;
  const entries = Object.values(bundle).filter((file) => file.type === 'chunk' && file.isEntry);
  return { files, entrypoints: entries.map(({ fileName }) => fileName) };
}

/**
 * What makes a build a release: the boot script inside the page, the background worker, and one text that names the
 * release in both, in /version.json and in the worker's cache.
 */
export function releaseFiles(): Plugin {
  const builtAt = new Date();
  const { version } = JSON.parse(readFileSync('package.json', 'utf8')) as { version: string };
  const release = releaseText(version, builtAt);
  const published: PublishedVersion = { version: release, builtAt: builtAt.toISOString() };
  let config: ResolvedConfig;
  const bundleForRelease = (input: string) =>
    bundleAlone(config, input, { __RELEASE__: JSON.stringify(release) });

  return {
    name: 'release-files',
    configResolved(resolved) {
      config = resolved;
    },
    configureServer({ middlewares }) {
      middlewares.use('/version.json', (_request, response) =>
        response.setHeader('Content-Type', 'application/json').end(JSON.stringify(published)),
      );
    },
    transformIndexHtml: {
      order: 'post',
      async handler(_html, { path }) {
        if (path !== '/index.html') return;
        const { script, styles } = await bundleForRelease(BOOT_SCRIPT);
        return [
          { tag: 'meta', attrs: { name: 'release', content: release }, injectTo: 'head' },
          { tag: 'style', children: styles, injectTo: 'head' },
          { tag: 'script', children: toInlineScript(script), injectTo: 'body' },
        ];
      },
    },
    generateBundle: {
      order: 'post',
      async handler(_options, bundle) {
        if (!('index.html' in bundle)) return;
        const emit = (fileName: string, source: string) =>
          this.emitFile({ type: 'asset', fileName, source });
        emit('asset-manifest.json', JSON.stringify(assetManifest(bundle)));
        emit('version.json', JSON.stringify(published));
        emit('service-worker.js', (await bundleForRelease(BACKGROUND_WORKER)).script);
      },
    },
  };
}
