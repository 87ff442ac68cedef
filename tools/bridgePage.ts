import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import type { Plugin, ResolvedConfig } from 'vite';
import { BRIDGE_PATH } from '../src/accounting/mailbox/oauthMessage.ts';
import { bundleAlone, toInlineScript } from './bundleAlone.ts';

const SOURCE = 'src/accounting/mailbox/bridge';

/** The page that authorizes a mailbox, as one file. It needs the build's settings, so it can't lie in public/. */
export function bridgePage(): Plugin {
  let config: ResolvedConfig;
  const readMarkup = () => readFileSync(join(config.root, SOURCE, 'page.html'), 'utf8');

  async function fill(markup: string): Promise<string> {
    const { script, styles } = await bundleAlone(config, `${SOURCE}/main.ts`);
    return markup
      .replace('</body>', () => `<script>${toInlineScript(script)}</script></body>`)
      .replace('</head>', () => `<style>${styles}</style></head>`);
  }

  return {
    name: 'bridge-page',
    configResolved(resolved) {
      config = resolved;
    },
    configureServer(server) {
      server.middlewares.use(BRIDGE_PATH, (_request, response, next) =>
        server
          .transformIndexHtml(BRIDGE_PATH, readMarkup())
          .then(fill)
          .then((page) => response.setHeader('Content-Type', 'text/html; charset=utf-8').end(page))
          .catch(next),
      );
    },
    generateBundle: {
      // After the release's list of files: no device keeps this page.
      order: 'post',
      async handler(_options, bundle) {
        if (!('index.html' in bundle)) return;
        const source = await fill(readMarkup());
        this.emitFile({ type: 'asset', fileName: BRIDGE_PATH.slice(1), source });
      },
    },
  };
}
