/*
 * Keeps a project's files in a table, a row for each, with the facts as JSON text beside the
 * content. The statements are prepared once and each is limited to the project, so several stores
 * can share a data file. Facts and content are read separately, which spares loading the bytes
 * where only the facts matter.
 */
import { createHash, randomUUID } from 'node:crypto';
import type { DataFile } from './dataFile';

/** What the SDK calls a file's metadata. */
export interface FileFacts {
  name: string;
  bucket: string;
  contentType: string;
  /** Bytes, as text. */
  size: string;
  md5Hash: string;
  generation: string;
  metageneration: string;
  timeCreated: string;
  updated: string;
  /** Opens the file to whoever has its download address. */
  downloadTokens: string;
  metadata?: Record<string, string>;
}

/**
 * The part of the facts that a client may set; `write` works out the others.
 */
export type UploadFacts = Partial<Pick<FileFacts, 'contentType' | 'metadata'>>;

/** The stored files of one project. */
export class FileStore {
  private readonly statements;

  constructor(
    file: DataFile,
    private readonly project: string,
    private readonly now: () => number,
  ) {
    // `raw()` gives rows as arrays, which the readers below take apart by position. The prefix is
    // compared through `substr`, so "%" and "_" in it are plain characters, unlike in a `like`
    // pattern.
    this.statements = {
      facts: file.prepare('select about from files where project = ? and path = ?').raw(),
      content: file.prepare('select content from files where project = ? and path = ?').raw(),
      under: file
        .prepare(
          `select path from files where project = @project and substr(path, 1, length(@prefix)) = @prefix
           order by path`,
        )
        .raw(),
      write: file.prepare('insert or replace into files values (?, ?, ?, ?)'),
      writeFacts: file.prepare('update files set about = ? where project = ? and path = ?'),
      delete: file.prepare('delete from files where project = ? and path = ?'),
    };
  }

  factsOf(path: string): FileFacts | null {
    const found = this.statements.facts.get(this.project, path) as [about: string] | undefined;
    return found ? JSON.parse(found[0]) : null;
  }
  contentOf(path: string): Buffer {
    // The file must exist: without a row, taking the array apart throws. Callers look at `factsOf`
    // first.
    const [content] = this.statements.content.get(this.project, path) as [Buffer];
    return content;
  }
  pathsUnder(prefix: string): string[] {
    const found = this.statements.under.all({ project: this.project, prefix }) as [string][];
    return found.map(([path]) => path);
  }

  /**
   * Replaces a file of the same path entirely, with a new download token, so an address with the
   * former token no longer opens it by itself.
   */
  write(path: string, content: Buffer, { contentType, metadata }: UploadFacts = {}): FileFacts {
    const moment = new Date(this.now()).toISOString();
    const facts: FileFacts = {
      name: path,
      bucket: `${this.project}.local`,
      contentType: contentType ?? 'application/octet-stream',
      size: String(content.length),
      md5Hash: createHash('md5').update(content).digest('base64'),
      generation: String(Date.now() * 1000),
      metageneration: '1',
      timeCreated: moment,
      updated: moment,
      downloadTokens: randomUUID(),
      ...(metadata && { metadata }),
    };
    this.statements.write.run(this.project, path, JSON.stringify(facts), content);
    return facts;
  }
  writeFacts(facts: FileFacts): void {
    // `name` finds the row, so it must be the path under which the file was written; the content
    // stays untouched.
    this.statements.writeFacts.run(JSON.stringify(facts), this.project, facts.name);
  }
  delete(path: string): void {
    this.statements.delete.run(this.project, path);
  }
}
