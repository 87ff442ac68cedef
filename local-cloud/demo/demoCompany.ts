import { isWorkingDay } from '@/core/calendar/workingDays';
import type { Accounts, Database } from '../contract';
import { type DemoCalendar, demoCalendar } from './material/calendar';
import { type DemoFiles, readDemoFiles } from './material/demoFiles';
import { growCompany } from './material/largeCompany';
import { layOutPeople } from './people';
import { RecordWriter } from './records';

export { DEMO_PASSWORD, demoUsers } from './people';

export interface DemoPlace {
  db: Database;
  accounts: Accounts;
  /** The present moment: dates count back from its day in Colombia. */
  now: Date;
  /** Fifty thousand orders instead of nine hundred. */
  large?: boolean;
}

/** What every part of the company is laid out with. */
export interface DemoWorld {
  files: DemoFiles;
  calendar: DemoCalendar;
  now: Date;
  records: RecordWriter;
}

const colombianDay = (now: Date) =>
  new Date(now.getTime() - 5 * 3600000).toISOString().slice(0, 10);

/** Lays out the demo company in an empty project. */
export function layOutDemoCompany({ db, accounts, now, large = false }: DemoPlace): void {
  const written = readDemoFiles();
  const files = large ? growCompany(written, { clients: 5000, products: 3000 }) : written;
  const calendar = demoCalendar(colombianDay(now), (date) => isWorkingDay(date));
  const records = new RecordWriter(db);

  layOutPeople(records, accounts, files, calendar.moment(calendar.day(-400), '08:00'));
  for (const [id, content] of Object.entries(files.configuration)) {
    records.set(`configuracion/${id}`, { ...content, updatedAt: now });
  }
  records.putAll(
    'clientes',
    [...files.clients, ...files.suppliers].map((client) => ({ ...client, updatedAt: now })),
  );
  records.putAll(
    'productos',
    files.products.map((product) => ({ ...product, updatedAt: now })),
  );
  records.store();
}
