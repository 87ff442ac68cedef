// npm start: the application and its cloud on this machine.
import { existsSync, mkdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { parseArgs } from 'node:util';
import { createServer } from 'vite';
import { DEMO_PASSWORD, demoUsers, layOutDemoCompany } from '../local-cloud/demo/demoCompany';
import { closeDataFile, openDataFile } from '../local-cloud/server/dataFile';
import { startLocalCloud } from '../local-cloud/server/startLocalCloud';
import { freePorts } from './freePorts';
import { pageForLocalCloud } from './localCloudPage';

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
const dataFile = `${folder}/cloud.db`;
waitForDataFile();
if (wishes.new) rmSync(folder, { recursive: true, force: true });
mkdirSync(folder, { recursive: true });

/** The same ports as last time where possible: a browser keeps what it stored under the page's address. */
const portsFile = `${folder}/ports.json`;
const lastPorts: number[] = existsSync(portsFile)
  ? JSON.parse(readFileSync(portsFile, 'utf8'))
  : [];
const [pagePort = 0, ...cloudPorts] = await freePorts(3, lastPorts);
writeFileSync(portsFile, JSON.stringify([pagePort, ...cloudPorts]));

const cloud = await startLocalCloud({
  ports: cloudPorts,
  file: dataFile,
  toleratesMissingIndexes: true,
});
/** New data gets new project names, or browsers would go on with what they kept of the old. */
const project = lifeOfData(`${folder}/project`);
const demoProject = `${project}-demo`;
for (const name of [project, demoProject]) {
  const { database: db, accounts } = cloud.project(name);
  layOutDemoCompany({ db, accounts, now: new Date(), large: wishes.large });
  await accounts.settled();
}

process.env.LOCAL_CLOUD_BUILD = 'true';
const { firestore, services } = cloud;
const site = await createServer({
  // Several starts from one work tree must not share the bundler's prepared packages.
  cacheDir: `node_modules/.vite/${wishes.data}`,
  server: { port: pagePort, strictPort: true },
  plugins: [
    {
      name: 'page-for-local-cloud',
      transformIndexHtml: (html) =>
        pageForLocalCloud(html, { project, demoProject, firestore, services }),
    },
  ],
  logLevel: 'warn',
  clearScreen: false,
});
await site.listen();

console.log(`
Solvane One: http://127.0.0.1:${pagePort}

Everybody's password is "${DEMO_PASSWORD}":
${demoUsers()
  .map(({ username, card, role }) => `  ${username.padEnd(18)} ${card.padEnd(15)} ${role}`)
  .join('\n')}

Ctrl+C stops it; the data stays in ${folder}.`);

let isStopping = false;
async function stop() {
  if (isStopping) return;
  isStopping = true;
  // Only the cloud has something to put away.
  await cloud.stop();
  process.exit(0);
}
for (const signal of ['SIGINT', 'SIGTERM', 'SIGHUP'] as const) process.on(signal, stop);
// A signal to npm ends npm and its shell, but doesn't reach this process.
if (process.env.npm_lifecycle_event) {
  const shell = process.ppid;
  setInterval(() => process.ppid !== shell && stop(), 200).unref();
}

/** The start before this one may still be putting its data away. */
function waitForDataFile(): void {
  for (let attempt = 1; ; attempt++) {
    try {
      closeDataFile(openDataFile(dataFile));
      return;
    } catch (error) {
      if (attempt < 5) continue;
      console.error(`${(error as Error).message} Stop it, or take other data with --data NAME.`);
      process.exit(1);
    }
  }
}

function lifeOfData(file: string): string {
  if (!existsSync(file)) writeFileSync(file, `${wishes.data}-${Date.now().toString(36)}`);
  return readFileSync(file, 'utf8');
}
