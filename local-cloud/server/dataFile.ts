import { randomBytes } from 'node:crypto';
import { mkdirSync } from 'node:fs';
import { dirname } from 'node:path';
import Database from 'libsql';

/** For a single value take `raw()`: this driver's `pluck()` gives the whole row. */
export type DataFile = Database.Database;

// Whole documents fit into a page, and reading a collection is reading the file.
const modes = `
  pragma page_size = 16384;
  pragma mmap_size = 2147483648;
  pragma locking_mode = exclusive;
  pragma journal_mode = wal;
  pragma synchronous = normal;
`;

const tables = `
  create table if not exists settings (name text primary key, value text not null) without rowid;
  create table if not exists projects (
    name text primary key, life text not null, last_time integer not null
  ) without rowid;
  create table if not exists followed_up (
    project text primary key, until integer not null
  ) without rowid;
  create table if not exists documents (
    project text not null, collection text not null, id text not null,
    fields text not null, created integer not null, updated integer not null,
    primary key (project, collection, id)
  );
  create table if not exists deletions (
    project text not null, collection text not null, id text not null, at integer not null,
    primary key (project, collection, id)
  ) without rowid;
  create table if not exists accounts (
    project text not null, uid text not null, email text, about text not null,
    primary key (project, uid), unique (project, email)
  );
  create table if not exists files (
    project text not null, path text not null, about text not null, content blob not null,
    primary key (project, path)
  );
`;

/**
 * Opens the one file in which everything lies, or a database in memory for ":memory:". A commit survives the end of
 * this process at any moment. One process has the file at a time, since the documents are also kept in memory.
 */
export function openDataFile(path: string): DataFile {
  if (path !== ':memory:') mkdirSync(dirname(path), { recursive: true });
  const file = new Database(path, { timeout: 500 });
  try {
    file.exec(modes + tables);
  } catch (error) {
    file.close();
    if (error instanceof Database.SqliteError && error.code.startsWith('SQLITE_BUSY')) {
      throw new Error(`${path} is in use by another local cloud.`);
    }
    throw error;
  }
  return file;
}

/** From now on it can be opened again. */
export function closeDataFile(file: DataFile): void {
  // The driver keeps a closed file until the last prepared statement is collected as garbage; its lock must go now.
  file.exec(`
    pragma journal_mode = delete;
    pragma locking_mode = normal;
    select count(*) from settings;
  `);
  file.close();
}

/** The key that signs this data's sign-in tokens; made with the file. */
export function tokenKey(file: DataFile): string {
  file
    .prepare("insert or ignore into settings values ('token key', ?)")
    .run(randomBytes(32).toString('hex'));
  const row = file.prepare("select value from settings where name = 'token key'").raw().get();
  const [key] = row as [string];
  return key;
}
