// How much code a first screen waits for, compressed.
import { gzipSync } from 'node:zlib';
import { build, type Rolldown } from 'vite';
import type { Row } from './row';
import type { Stage, Who } from './stage';
import { drawnAt } from './stopwatch';

const kilobytes = (code: string | Buffer) => gzipSync(code).length / 1024;
const total = (sizes: number[]) => sizes.reduce((sum, size) => sum + size, 0);

/** The scripts that the application had asked for when it drew the button. */
async function codeUntil(stage: Stage, button: string | RegExp, who?: Who): Promise<number> {
  const browser = await stage.newBrowser(who);
  const page = await stage.newTab(browser);
  await page.addInitScript(() => performance.setResourceTimingBufferSize(2000));
  await page.goto('/');
  const drawn = await drawnAt(page.getByRole('button', { name: button }).first());
  const scripts = await page.evaluate(
    (until) =>
      (performance.getEntriesByType('resource') as PerformanceResourceTiming[])
        .filter(({ name, responseEnd }) => name.endsWith('.js') && responseEnd <= until)
        .map(({ name }) => name),
    drawn,
  );
  await browser.close();
  const bodies = [...new Set(scripts)].map(async (address) => (await fetch(address)).text());
  return total((await Promise.all(bodies)).map(kilobytes));
}

/** Without this project's configuration, which leaves a part of the SDK out. */
async function codeOfSdk(): Promise<number> {
  const { output } = (await build({
    configFile: false,
    logLevel: 'error',
    build: { write: false, rolldownOptions: { input: 'tools/bench/sdkAlone.ts' } },
  })) as Rolldown.RolldownOutput;
  return total(output.map((file) => (file.type === 'chunk' ? kilobytes(file.code) : 0)));
}

const firstScreen = (who: Who, button: string): Row => ({
  what: `Code that the ${who}'s first screen loads`,
  beside: "the office's first screen",
  measure: async (stage) => ({
    ours: await codeUntil(stage, button, who),
    plain: await codeUntil(stage, /^pedidos$/i, 'office'),
    unit: 'kB',
  }),
});

export const CODE_ROWS: Row[] = [
  {
    what: 'Code that the login loads',
    beside: 'the SDK alone, as shipped',
    goal: { times: 1.6 },
    measure: async (stage) => ({
      ours: await codeUntil(stage, 'Vendedor'),
      plain: await codeOfSdk(),
      unit: 'kB',
    }),
  },
  firstScreen('seller', 'RUTA HOY'),
  firstScreen('deliverer', 'Inicio'),
];
