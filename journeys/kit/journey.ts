// What journeys are written with. A journey gets a project and a server of its own, and people with a browser each.
import { randomUUID } from 'node:crypto';
import { mkdirSync, rmSync, writeFileSync } from 'node:fs';
import { fileURLToPath } from 'node:url';
import { test } from 'playwright/test';
import { type LocalCloud, startLocalCloud } from '../../local-cloud/server/startLocalCloud';
import { serveSite } from '../../tools/site';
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
    const results = resultsFolder(journeyInfo.title);
    rmSync(results, { recursive: true, force: true });
    mkdirSync(results, { recursive: true });
    const { firestore, services } = localCloud;
    const { project, demoProject } = cloud;
    const site = await serveSite({
      folder: process.env.BUILT_APPLICATION ?? 'dist/journeys',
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
        person.expectErrors(failedCall, /Could not reach Cloud Firestore/);
      }
    }
    const errors = (await Promise.all(people.map((person) => person.leave(hasFailed)))).flat();
    await site.close();
    if (hasFailed || errors.length) writeFileSync(`${results}/calls.txt`, cloud.describeCalls());
    if (errors.length) {
      const unexpected = new Error(
        ['Console errors that nobody expected:', ...errors].join('\n  '),
      );
      unexpected.stack = unexpected.message;
      throw unexpected;
    }
  },
});

const resultsFolder = (title: string) =>
  fileURLToPath(
    new URL(`../../results/${title.replace(/[^\p{L}\p{N}]+/gu, ' ').trim()}`, import.meta.url),
  );
