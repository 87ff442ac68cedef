import { randomBytes } from 'node:crypto';
import type { DataFile } from '../dataFile';
import { DocumentState } from './documentState';

/** The statements with which documents are read from the data file and written to it. */
export class DocumentTable {
  private readonly statements;

  constructor(private readonly file: DataFile) {
    const prepare = (sql: string) => file.prepare(sql);
    this.statements = {
      addProject: prepare('insert or ignore into projects values (?, ?, 0)'),
      readProject: prepare('select life, last_time from projects where name = ?').raw(),
      keepTime: prepare('update projects set last_time = ? where name = ?'),
      keepFollowUp: prepare('insert or replace into followed_up values (?, ?)'),
      readFollowUp: prepare('select until from followed_up where project = ?').raw(),
      readChanges: prepare(
        `select collection, id from documents where project = @project and collection = @collection
           and updated > @since
         union select collection, id from deletions where project = @project
           and collection = @collection and at > @since`,
      ),
      readDocuments: prepare(
        `select id, fields, created, updated from documents
         where project = ? and collection = ? order by id`,
      ).raw(),
      readDeletions: prepare(
        'select id, at from deletions where project = ? and collection = ?',
      ).raw(),
      readCollections: prepare(
        `select distinct collection from documents where project = @project
         union select distinct collection from deletions where project = @project`,
      ).raw(),
      writeDocument: prepare('insert or replace into documents values (?, ?, ?, ?, ?, ?)'),
      deleteDocument: prepare(
        'delete from documents where project = ? and collection = ? and id = ?',
      ),
      writeDeletion: prepare('insert or replace into deletions values (?, ?, ?, ?)'),
      forgetOldDeletions: prepare('delete from deletions where project = ? and at < ?'),
      forgetUndoneDeletions: prepare(
        `delete from deletions where project = ? and exists (
           select 1 from documents where documents.project = deletions.project
           and documents.collection = deletions.collection and documents.id = deletions.id)`,
      ),
      pullBack: prepare(
        `update documents set updated = @to, created = min(created, @to)
         where project = @project and updated > @to`,
      ),
    };
  }

  /** All or nothing; what is written inside is safe when this returns. */
  inOneGo(work: () => void): void {
    this.file.transaction(work)();
  }

  openProject(project: string): { life: string; lastTime: number } {
    this.statements.addProject.run(project, randomBytes(6).toString('hex'));
    const [life, lastTime] = this.statements.readProject.get(project) as [string, number];
    return { life, lastTime };
  }
  keepTime(project: string, at: number): void {
    this.statements.keepTime.run(at, project);
  }

  /** Until when the work that follows a change has been done, for every change. */
  keepFollowUp(project: string, until: number): void {
    this.statements.keepFollowUp.run(project, until);
  }
  readFollowUp(project: string): number | undefined {
    const found = this.statements.readFollowUp.get(project) as [until: number] | undefined;
    return found?.[0];
  }
  /** What was written or deleted in the collection after that moment. */
  readChanges(project: string, collection: string, since: number) {
    return this.statements.readChanges.all({ project, collection, since }) as {
      collection: string;
      id: string;
    }[];
  }

  readCollections(project: string): string[] {
    const found = this.statements.readCollections.all({ project }) as [string][];
    return found.map(([collection]) => collection);
  }
  readDocuments(project: string, collection: string): Map<string, DocumentState> {
    const documents = new Map<string, DocumentState>();
    for (const row of this.statements.readDocuments.iterate(project, collection)) {
      const [id, fields, created, updated] = row as [string, string, number, number];
      documents.set(id, new DocumentState(collection, id, fields, created, updated));
    }
    return documents;
  }
  readDeletions(project: string, collection: string): Map<string, number> {
    return new Map(
      this.statements.readDeletions.all(project, collection) as [id: string, at: number][],
    );
  }

  write(project: string, document: DocumentState): void {
    const { collection, id, fieldsText, created, updated } = document;
    this.statements.writeDocument.run(project, collection, id, fieldsText, created, updated);
  }
  delete(project: string, collection: string, id: string, at: number): void {
    this.statements.deleteDocument.run(project, collection, id);
    this.statements.writeDeletion.run(project, collection, id, at);
  }
  forgetOldDeletions(project: string, before: number): void {
    this.statements.forgetOldDeletions.run(project, before);
  }
  /** Documents that came back are no longer deleted. */
  forgetUndoneDeletions(project: string): void {
    this.statements.forgetUndoneDeletions.run(project);
  }
  /** Documents written after a moment count as written then. */
  pullBack(project: string, to: number): void {
    this.statements.pullBack.run({ to, project });
  }
}
