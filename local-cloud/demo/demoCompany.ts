import { todayBogotaISODate } from '@/core/calendar/bogotaDate';
import { isWorkingDay } from '@/core/calendar/workingDays';
import type { Accounts, Database } from '../contract';
import { layOutBooks } from './books';
import { layOutMailbox } from './mailbox';
import { demoCalendar } from './material/calendar';
import { readDemoFiles } from './material/demoFiles';
import { growCompany } from './material/largeCompany';
import { addMissingDays } from './missingDays';
import { RecordWriter } from './records';
import { layOutWholeCompany } from './wholeCompany';
import { type CompanySize, demoWorld } from './world';

export { DEMO_PASSWORD, demoUsers } from './people';

export interface DemoPlace {
  db: Database;
  accounts: Accounts;
  /** The present moment: dates count back from its day in Colombia. */
  now: Date;
  /** Fifty thousand orders instead of 2,700; a company that is there keeps its size. */
  large?: boolean;
}

const SIZES = {
  usual: { orders: 2700, visits: 250, detailedDays: 150, bookedMonths: 6 },
  large: { orders: 50000, visits: 20000, tickets: 5000, detailedDays: 30, bookedMonths: 1 },
} satisfies Record<string, CompanySize>;

/** Says what was laid out and until which day; no client reads it. */
const STATE_PATH = 'demo_company/state';

/**
 * Lays out the demo company in an empty project. In a project that has it, adds the days that are missing since
 * and changes nothing that people have done.
 */
export function layOutDemoCompany({ db, accounts, now, large = false }: DemoPlace): void {
  const state = db.transaction((tx) => tx.get(STATE_PATH));
  const today = todayBogotaISODate(now);
  const until = state ? String(state.until) : '';
  if (until >= today) return;

  const size = (state ? state.size === 'large' : large) ? 'large' : 'usual';
  const written = readDemoFiles();
  const world = demoWorld({
    files: size === 'large' ? growCompany(written, { clients: 5000, products: 3000 }) : written,
    calendar: demoCalendar(today, (date) => isWorkingDay(date)),
    now,
    size: SIZES[size],
    records: new RecordWriter(db, state !== null),
  });
  if (state) addMissingDays(world, db, until);
  else {
    layOutWholeCompany(world, accounts);
    layOutMailbox(world);
    // Last of all: they are made from what is stored. Later days reach them through the triggers.
    layOutBooks(world, db);
  }
  db.transaction((tx) => tx.set(STATE_PATH, { until: today, size }));
}
