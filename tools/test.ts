// npm test: everything that has to hold, one after another; all of it runs even when something has failed.
import { spawnSync } from 'node:child_process';

const STEPS = [
  ['Types and style', 'tools/check.mjs'],
  ['Unit tests', 'node_modules/vitest/vitest.mjs', 'run'],
  ['Production build', 'tools/run.mjs', 'productionBuild'],
  ['Journeys', 'tools/run.mjs', 'journeys'],
] as const;

/** Colours are for terminals. */
const env = process.stdout.isTTY ? process.env : { ...process.env, NO_COLOR: '1' };

const failed = STEPS.filter(([name, ...words]) => {
  console.log(`\n— ${name}`);
  const start = performance.now();
  const { status } = spawnSync(process.execPath, words, { stdio: 'inherit', env });
  console.log(`— ${name}: ${Math.round((performance.now() - start) / 1000)} s`);
  return status !== 0;
});
if (failed.length) {
  console.error(`\nFailed: ${failed.map(([name]) => name.toLowerCase()).join(', ')}`);
  process.exit(1);
}
