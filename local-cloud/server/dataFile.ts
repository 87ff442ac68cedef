import { randomBytes } from 'node:crypto';
import { mkdirSync } from 'node:fs';
import { dirname } from 'node:path';
import Database from 'better-sqlite3';

export type DataFile = Database.Database;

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
    // Whole documents fit into a page, and reading a collection is reading the file.
    file.pragma('page_size = 16384');
    file.pragma('mmap_size = 2147483648');
    file.pragma('locking_mode = exclusive');
    file.pragma('journal_mode = wal');
    file.pragma('synchronous = normal');
    file.exec(tables);
  } catch (error) {
    file.close();
    if (error instanceof Database.SqliteError && error.code.startsWith('SQLITE_BUSY')) {
      throw new Error(`${path} is in use by another local cloud.`);
    }
    throw error;
  }
  return file;
}

/** The key that signs this data's sign-in tokens; made with the file. */
export function tokenKey(file: DataFile): string {
  file
    .prepare("insert or ignore into settings values ('token key', ?)")
    .run(randomBytes(32).toString('hex'));
  return file
    .prepare("select value from settings where name = 'token key'")
    .pluck()
    .get() as string;
}
