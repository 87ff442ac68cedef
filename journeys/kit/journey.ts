// How to write a journey: what a person does to get something done, played in a real browser on the built application
// and its real cloud, and checked on the screen and in the database.
//
//   import { expect, journey } from './kit/journey';
//
//   journey('A seller finds a client again', async ({ company, cloud, clock, arrive }) => {
//     company.role('vendedor', ['clientes:ver']);
//     const carlos = company.user({ id: 'u-1', name: 'Carlos Ruiz', roleId: 'vendedor' });
//     company.store({ 'clientes/C-1': { codigo: 'C-1', nombre: 'Ana', nombre_negocio: 'Tienda Ana' } });
//
//     const person = await arrive('phone');
//     await person.enterAs(carlos);
//     await person.page.getByLabel('Buscar').fill('tienda');
//     await expect(person.page.getByText('Tienda Ana')).toBeVisible();
//     await person.picture('found');
//   });
//
// The file is journeys/NAME.journey.ts; `npm run journeys -- finds a client` plays the journeys whose file or title holds
// these words. The application is built again only when its sources have changed.
//
// - company: the data of this journey alone, empty at first. `store`, `change`, `remove`, `read` and `list` go past the
//   access rights; what people do on their screens is checked by them. `layOutDemo()` brings the whole demo company, and
//   `demoUser('Laura Gómez')` somebody of it.
// - arrive('desk' | 'phone'): somebody with a browser of their own; call it again for a second person. `enterAs(user)`
//   skips the login screen, `signIn` goes through it, `person.page` is Playwright's page. Find things as people do, by
//   role, label and text, and let `expect` wait for them; fixed pauses make journeys slow and still fail by chance.
//   `confirm(text)` reads a notice of the application and closes it, `confirm(text, 'Confirmar')` answers a question; no
//   journey presses these buttons itself, since some presses and notices don't count within a second of the last.
//   `saveInVain(button)` presses a save while the device has no signal.
// - clock: it is Wednesday 2026-06-10, 10:00 in Colombia, for pages and cloud, and time runs on.
//   `journey.use({ startsAt: '2026-01-02 07:30' })` before the journeys of a file starts elsewhere, and
//   `clock.moveTo('2026-06-10 18:05')` jumps ahead in the middle. Timers keep their real pace.
// - cloud: `fail({ call, how })` refuses the next call, loses its answer or delays it; `goAway()` and `comeBack()` take
//   away the server; `calls('crearPedido')` tells what was asked of it, such as that two presses wrote once;
//   `holdBack()` keeps the first lists from everybody until the function that it gives is called.
// - What no screen offers stands alone on a page of journeys/pages/: `openPage('NAME', { setting })`.
//
// Every journey leaves pictures in results/TITLE/, one at its end for each person; look at them. One that fails leaves
// also the console and all calls to the cloud, in results/TITLE first try/, and is played once more; needing that is a
// fault to find. An error in the console that isn't announced by `expectErrors` makes a journey fail: it is mostly a fault
// that nobody has seen yet. Journeys run side by side and share nothing, so none may count on another.
import { randomUUID } from 'node:crypto';
import { mkdirSync, renameSync, rmSync, writeFileSync } from 'node:fs';
import { dirname } from 'node:path';
import { fileURLToPath } from 'node:url';
import { test } from 'playwright/test';
import { type LocalCloud, startLocalCloud } from '../../local-cloud/server/startLocalCloud';
import { serveSite } from '../../tools/site';
import { builtApplication } from './builtApplication';
import { Clock } from './clock';
import { Cloud } from './cloud';
import { Company } from './company';
import { Person, type ScreenSize } from './person';

export { expect } from 'playwright/test';

interface JourneyKit {
  /** Colombian time at which the journey starts; pages and project run on from there. */
  startsAt: string;
  clock: Clock;
  cloud: Cloud;
  company: Company;
  /** Somebody sits down before a browser of their own, which has nothing stored yet. */
  arrive(size?: ScreenSize): Promise<Person>;
}

interface Backstage {
  localCloud: LocalCloud;
}

export const journey = test.extend<JourneyKit, Backstage>({
  localCloud: [
    // biome-ignore lint/correctness/noEmptyPattern: the runner reads the names of what is needed from this pattern.
    async ({}, use) => {
      const localCloud = await startLocalCloud({ isControlled: true });
      await use(localCloud);
      await localCloud.stop();
    },
    { scope: 'worker' },
  ],
  startsAt: ['2026-06-10 10:00', { option: true }],

  cloud: async ({ localCloud }, use) => {
    await use(new Cloud(localCloud, `journey-${randomUUID().slice(0, 8)}`));
  },
  clock: async ({ cloud, startsAt }, use) => {
    await use(new Clock(cloud, startsAt));
  },
  company: async ({ cloud, clock }, use) => {
    await use(new Company(cloud, clock));
  },

  arrive: async ({ browser, localCloud, cloud, clock }, use, journeyInfo) => {
    const results = journeyInfo.outputDir;
    mkdirSync(results, { recursive: true });
    const { firestore, services } = localCloud;
    const { project, demoProject } = cloud;
    const site = await serveSite({
      folder: builtApplication(),
      cloud: { project, demoProject, firestore, services },
    });

    const people: Person[] = [];
    await use(async (size = 'desk') => {
      const person = await Person.arrive({
        browser,
        address: `http://127.0.0.1:${site.port}`,
        size,
        clock,
        results: `${results}/${people.length + 1} ${size}`,
      });
      people.push(person);
      return person;
    });

    const hasFailed = journeyInfo.errors.length > 0;
    if (cloud.hasFaults) {
      // The browser complains of the server, and the database client looks whether the internet is there.
      const failedCall = new RegExp(
        `Failed to load resource.*(${firestore}|${services}|cleardot.gif)`,
      );
      for (const person of people) {
        person.expectErrors(failedCall, /Could not reach Cloud Firestore|HTTP error has no status/);
      }
    }
    const errors = (await Promise.all(people.map((person) => person.leave(hasFailed)))).flat();
    await site.close();
    if (hasFailed || errors.length) writeFileSync(`${results}/calls.txt`, cloud.describeCalls());
    const getsAnotherTry =
      (hasFailed || errors.length > 0) && journeyInfo.retry < journeyInfo.project.retries;
    publishResults(results, journeyInfo.title + (getsAnotherTry ? ' first try' : ''));
    if (errors.length) {
      const unexpected = new Error(
        ['Console errors that nobody expected:', ...errors].join('\n  '),
      );
      unexpected.stack = unexpected.message;
      throw unexpected;
    }
  },
});

/** The folder is complete by now, since somebody else may play the same journey in this moment. */
function publishResults(folder: string, title: string): void {
  const name = title.replace(/[^\p{L}\p{N}]+/gu, ' ').trim();
  const place = fileURLToPath(new URL(`../../results/${name}`, import.meta.url));
  mkdirSync(dirname(place), { recursive: true });
  try {
    rmSync(place, { recursive: true, force: true });
    renameSync(folder, place);
  } catch {
    // The other's results are as new as these.
  }
}
