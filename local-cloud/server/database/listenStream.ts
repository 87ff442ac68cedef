// Live queries: what a client asks for, and the changes that concern it.
import type { Caller } from '../../contract';
import type { AccessGuard } from '../accessGuard';
import { delayOf, refusalOf } from '../failures';
import type { Project } from '../project';
import { toRefusal } from '../refusal';
import type { DocumentState } from './documentState';
import { DELETIONS_KEPT, type DocumentChange } from './documentStore';
import { Query, type StructuredQuery } from './query';
import { microsToText } from './time';
import type { Channel } from './webChannel';

interface WireTarget {
  targetId: number;
  documents?: { documents: string[] };
  query?: { parent: string; structuredQuery: StructuredQuery };
  /** Where the client's earlier results end. */
  resumeToken?: string;
  readTime?: string;
}
interface ListenRequest {
  addTarget?: WireTarget;
  removeTarget?: number;
}

interface DocumentsTarget {
  kind: 'documents';
  id: number;
  paths: ReadonlySet<string>;
}
interface QueryTarget {
  kind: 'query';
  id: number;
  query: Query;
  /** False when each document has to be checked by itself. */
  readsWhole: boolean;
  /** What a limited query last found; changes can push documents in and out. */
  found: ReadonlyMap<string, DocumentState> | null;
}

/** A document with the targets that it belongs to now, and those that it left. */
interface News {
  path: string;
  document: DocumentState | null;
  targetIds: number[];
  removedTargetIds: number[];
}

type Note = (path: string, document: DocumentState | null, id: number, isIn: boolean) => void;

const byPath = (documents: readonly DocumentState[]) =>
  new Map(documents.map((document) => [document.path, document]));

export class ListenStream {
  private readonly targets = new Map<number, DocumentsTarget | QueryTarget>();
  private readonly caller: Caller | null;

  constructor(
    private readonly project: Project,
    private readonly guard: AccessGuard,
    private readonly channel: Channel,
  ) {
    this.caller = project.callerOf(channel.authorization);
    channel.onClose = project.documents.onChange((changes, at) => this.tell(changes, at));
    channel.onMessage = (text) => {
      const request: ListenRequest = JSON.parse(text);
      if (request.addTarget) void this.add(request.addTarget);
      if (request.removeTarget) this.remove(request.removeTarget);
    };
  }

  private sayTarget(targetChangeType: string, targetId: number, more: object = {}): void {
    this.channel.send({ targetChange: { targetChangeType, targetIds: [targetId], ...more } });
  }
  /** The moment up to which the client is told everything, and the mark with which it comes back later. */
  private mark(at: number) {
    const resumeToken = Buffer.from(`${this.project.documents.life} ${at}`).toString('base64');
    return { readTime: microsToText(at), resumeToken };
  }
  /** Closes a consistent state; before it the client shows nothing. */
  private sayComplete(at: number): void {
    this.channel.send({ targetChange: this.mark(at) });
  }
  private newsText({ path, document, targetIds, removedTargetIds }: News, at: number): string {
    const { root } = this.project;
    if (document) {
      const targets = `"targetIds":[${targetIds}],"removedTargetIds":[${removedTargetIds}]`;
      return `{"documentChange":{"document":${document.toWireText(root)},${targets}}}`;
    }
    const readTime = microsToText(at);
    return JSON.stringify({
      documentDelete: { document: `${root}/${path}`, readTime, removedTargetIds },
    });
  }
  private *toTexts(news: Iterable<News>, at: number): Iterable<string> {
    for (const one of news) yield this.newsText(one, at);
  }

  private async add(target: WireTarget): Promise<void> {
    const failure = this.project.failures?.take({
      call: 'read',
      paths: target.documents?.documents.map((name) => this.project.toPath(name)) ?? [
        target.query?.structuredQuery.from[0]?.collectionId ?? '',
      ],
      uid: this.caller?.uid ?? '',
      content: target.query?.structuredQuery ?? null,
    });
    if (failure?.how === 'late') await delayOf(failure);
    if (failure?.how === 'loseAnswer') return this.channel.cut();
    this.sayTarget('ADD', target.targetId);
    try {
      if (failure?.how === 'refuse') throw refusalOf(failure);
      const at = this.project.documents.clock.now();
      if (target.documents) this.addDocuments(target.targetId, target.documents.documents, at);
      else this.addQuery(target, at);
      this.sayTarget('CURRENT', target.targetId, this.mark(at));
      this.sayComplete(at);
    } catch (error) {
      this.refuse(target.targetId, error);
    }
  }
  private refuse(targetId: number, error: unknown): void {
    const { streamCode: code, message } = toRefusal(error);
    this.targets.delete(targetId);
    this.sayTarget('REMOVE', targetId, { cause: { code, message } });
  }

  private addDocuments(id: number, names: readonly string[], at: number): void {
    const { documents } = this.project;
    const paths = names.map((name) => this.project.toPath(name));
    const news = paths.map((path): News => {
      const document = documents.get(path);
      this.guard.requireDocument(documents, this.caller, path, document);
      return {
        path,
        document,
        targetIds: document ? [id] : [],
        removedTargetIds: document ? [] : [id],
      };
    });
    this.channel.sendRow(this.toTexts(news, at));
    this.targets.set(id, { kind: 'documents', id, paths: new Set(paths) });
  }

  private addQuery(target: WireTarget, at: number): void {
    if (!target.query) return;
    const { targetId: id } = target;
    const { documents, indexes, root } = this.project;
    const { parent, structuredQuery } = target.query;
    indexes.require(structuredQuery);
    const query = new Query(root, this.project.toPath(parent), structuredQuery);
    const readsWhole = this.guard.readsWhole(documents, this.caller, query);
    const isLimited = query.limit !== undefined;
    const since = readsWhole && !isLimited ? this.knownSince(target) : null;
    if (since !== null) {
      this.channel.sendRow(this.toTexts(this.missed(id, query, since), at));
      // The client counts its own results, and asks for all of them again when the number differs.
      this.channel.send({ filter: { targetId: id, count: query.collect(documents).length } });
      this.targets.set(id, { kind: 'query', id, query, readsWhole, found: null });
      return;
    }
    const found = query.run(documents);
    if (!readsWhole) this.guard.requireFound(documents, this.caller, query, found);
    if (target.resumeToken || target.readTime) this.sayTarget('RESET', id);
    const news = found.map((document) => toNews(document, [id], []));
    this.channel.sendRow(this.toTexts(news, at));
    const limited = isLimited ? byPath(found) : null;
    this.targets.set(id, { kind: 'query', id, query, readsWhole, found: limited });
  }

  /** The time up to which the client has seen this data; null when it has to be sent everything. */
  private knownSince({ resumeToken }: WireTarget): number | null {
    if (!resumeToken) return null;
    const { life, clock } = this.project.documents;
    const [knownLife, time] = Buffer.from(resumeToken, 'base64').toString().split(' ');
    const since = Number(time);
    return knownLife === life && since > clock.now() - DELETIONS_KEPT ? since : null;
  }

  private missed(id: number, query: Query, since: number): News[] {
    const { documents } = this.project;
    const news: News[] = [];
    for (const collection of query.collectionsIn(documents)) {
      for (const document of documents.documentsOf(collection)) {
        if (document.updated <= since) continue;
        news.push(
          query.matches(document) ? toNews(document, [id], []) : toNews(document, [], [id]),
        );
      }
      for (const [documentId, at] of documents.deletionsOf(collection)) {
        if (at <= since) continue;
        const path = `${collection}/${documentId}`;
        news.push({ path, document: null, targetIds: [], removedTargetIds: [id] });
      }
    }
    return news;
  }

  private remove(targetId: number): void {
    this.targets.delete(targetId);
    this.sayTarget('REMOVE', targetId);
  }

  private tell(changes: readonly DocumentChange[], at: number): void {
    const news = new Map<string, News>();
    const note: Note = (path, document, id, isIn) => {
      let entry = news.get(path);
      if (!entry) {
        entry = { path, document, targetIds: [], removedTargetIds: [] };
        news.set(path, entry);
      }
      (isIn ? entry.targetIds : entry.removedTargetIds).push(id);
    };
    for (const target of this.targets.values()) {
      if (target.kind === 'query') this.noteQuery(target, changes, note);
      else this.noteDocuments(target, changes, note);
    }
    if (!news.size) return;
    this.channel.sendRow(this.toTexts(news.values(), at));
    this.sayComplete(at);
  }

  private noteDocuments(
    target: DocumentsTarget,
    changes: readonly DocumentChange[],
    note: Note,
  ): void {
    const concerning = changes
      .map(({ collection, id, after }) => ({ path: `${collection}/${id}`, after }))
      .filter(({ path }) => target.paths.has(path));
    try {
      // What was open while it was missing may hold something that isn't.
      for (const { path, after } of concerning) {
        if (after) this.guard.requireDocument(this.project.documents, this.caller, path, after);
      }
    } catch (error) {
      this.refuse(target.id, error);
      return;
    }
    for (const { path, after } of concerning) note(path, after, target.id, after !== null);
  }

  private noteQuery(target: QueryTarget, changes: readonly DocumentChange[], note: Note): void {
    const { id, query } = target;
    const { documents } = this.project;
    const concerning = changes.filter(
      ({ collection, before, after }) =>
        query.covers(collection) &&
        ((before && query.matches(before)) || (after && query.matches(after))),
    );
    if (!concerning.length) return;
    if (!target.readsWhole) {
      // Into a limited window come documents that didn't change, too.
      const now = target.found
        ? query.run(documents)
        : concerning.flatMap(({ after }) => (after && query.matches(after) ? [after] : []));
      try {
        if (now.length) this.guard.requireFound(documents, this.caller, query, now);
      } catch (error) {
        this.refuse(id, error);
        return;
      }
    }
    if (!target.found) {
      for (const { collection, id: documentId, after } of concerning) {
        const isIn = after !== null && query.matches(after);
        note(`${collection}/${documentId}`, after, id, isIn);
      }
      return;
    }
    const found = byPath(query.run(documents));
    for (const path of target.found.keys()) {
      if (!found.has(path)) note(path, documents.get(path), id, false);
    }
    for (const [path, document] of found) {
      if (target.found.get(path) !== document) note(path, document, id, true);
    }
    target.found = found;
  }
}

const toNews = (
  document: DocumentState,
  targetIds: number[],
  removedTargetIds: number[],
): News => ({
  path: document.path,
  document,
  targetIds,
  removedTargetIds,
});
