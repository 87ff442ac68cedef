// The application and its cloud on this machine.
import { existsSync, mkdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { parseArgs } from 'node:util';
import { createServer } from 'vite';
import { freePorts } from './freePorts';
import { type LocalCloudAddress, pageForLocalCloud } from './localCloudPage';

const { values: wishes } = parseArgs({
  options: {
    new: { type: 'boolean', default: false },
    large: { type: 'boolean', default: false },
    data: { type: 'string', default: 'demo' },
  },
});
if (!/^[\w-]+$/.test(wishes.data)) {
  console.error('--data takes a name of letters, digits, "-" and "_".');
  process.exit(1);
}

const folder = `data/${wishes.data}`;
if (wishes.new) rmSync(folder, { recursive: true, force: true });
mkdirSync(folder, { recursive: true });

/** The same ports as last time where possible: a browser keeps what it stored under the address. */
const portsFile = `${folder}/ports.json`;
const [pagePort = 0] = await freePorts(
  1,
  existsSync(portsFile) ? JSON.parse(readFileSync(portsFile, 'utf8')) : [],
);
writeFileSync(portsFile, JSON.stringify([pagePort]));

const cloud: LocalCloudAddress = {
  project: wishes.data,
  demoProject: `${wishes.data}-demo`,
  firestore: 'http://127.0.0.1:8800',
  services: 'http://127.0.0.1:8801',
};

process.env.LOCAL_CLOUD_BUILD = 'true';
const site = await createServer({
  cacheDir: `node_modules/.vite/${wishes.data}`,
  server: { host: '127.0.0.1', port: pagePort, strictPort: true },
  plugins: [
    { name: 'local-cloud-page', transformIndexHtml: (html) => pageForLocalCloud(html, cloud) },
  ],
  logLevel: 'warn',
  clearScreen: false,
});
await site.listen();
console.log(`\nSolvane One: http://127.0.0.1:${pagePort}\n`);

for (const signal of ['SIGINT', 'SIGTERM', 'SIGHUP'] as const) {
  process.once(signal, () => void site.close().finally(() => process.exit(0)));
}
