/*
 * Serves the requests for a project's stored files. `answer` first lets a planned fault have its
 * say, then chooses the work by method and path; refusals are thrown to its caller. The guard is
 * asked before anything is written, changed, deleted or listed, and before a read without the
 * file's download token. An upload comes whole in one request or as a session: the first request
 * gets an id, later ones add bytes, and the last hands them to `store`. Sessions live in memory,
 * so they end with the server.
 */
import { randomUUID } from 'node:crypto';
import type { IncomingMessage, ServerResponse } from 'node:http';
import type { AccessGuard } from './accessGuard';
import { delayOf, refusalOf } from './failures';
import type { FileFacts, UploadFacts } from './fileStore';
import { readBody, sendJson } from './httpAnswers';
import type { Project } from './project';
import { Refusal } from './refusal';

interface Upload {
  project: string;
  path: string;
  facts: UploadFacts;
  /**
   * In the order received; their total length is the offset at which the next part must begin.
   */
  parts: Buffer[];
}

interface FileCall {
  project: Project;
  /** "" when the call is about the whole storage. */
  path: string;
  query: URLSearchParams;
  request: IncomingMessage;
  response: ServerResponse;
}

const missing = () => new Refusal('NOT_FOUND', 'Not Found.');

/** Answers the SDK's storage: upload in one or several parts, facts, content, list and deletion. */
export class FileCalls {
  /** Uploads in several parts that aren't complete. */
  private readonly uploads = new Map<string, Upload>();

  constructor(private readonly guard: AccessGuard) {}

  async answer(call: FileCall): Promise<void> {
    const { project, path, query, request, response } = call;
    // Without test control `failures` is null, `take` isn't called and nothing fails.
    const failure = project.failures?.take({
      call: 'file',
      paths: [path || (query.get('name') ?? query.get('prefix') ?? '')],
      uid: project.callerOf(request.headers.authorization)?.uid ?? '',
      content: request.method,
    });
    if (failure?.how === 'refuse') throw refusalOf(failure);
    await delayOf(failure ?? null);
    // Has to come before the test for an empty path: an upload may carry its path in the query's
    // `name`, and would otherwise be taken for a listing.
    if (request.method === 'POST') await this.upload(call);
    else if (!path) this.list(call);
    else if (request.method === 'GET') this.read(call);
    else if (request.method === 'PATCH') await this.changeFacts(call);
    else if (request.method === 'DELETE') {
      // The guard wants the content type, so the facts are read first; a missing file ends as
      // NOT_FOUND before the guard is asked.
      const { contentType } = this.requireFacts(call);
      this.require(call, 'delete', path, contentType, 0);
      project.files.delete(path);
      response.writeHead(204).end();
    }
  }

  private require(
    { project, request }: FileCall,
    action: 'read' | 'create' | 'change' | 'delete',
    path: string,
    contentType: string,
    size: number,
  ): void {
    const caller = project.callerOf(request.headers.authorization);
    this.guard.requireFile(project.documents, caller, { action, path, contentType, size });
  }
  private requireFacts({ project, path }: FileCall): FileFacts {
    const facts = project.files.factsOf(path);
    if (!facts) throw missing();
    return facts;
  }

  private store(call: FileCall, path: string, facts: UploadFacts, content: Buffer): void {
    const { contentType = 'application/octet-stream' } = facts;
    const { files } = call.project;
    // The type is compared first, which also keeps `contentOf` from being called for a file that
    // doesn't exist.
    const stored = files.factsOf(path);
    // An upload whose answer got lost comes again, and leaves the file with its address.
    const isRepeated = stored?.contentType === contentType && files.contentOf(path).equals(content);
    // A repeated upload is asked for as "create" again, so a rule that allows creating but not
    // changing lets it through. Other bytes or another type for a stored path count as "change".
    const action = stored && !isRepeated ? 'change' : 'create';
    this.require(call, action, path, contentType, content.length);
    sendJson(call.response, 200, isRepeated ? stored : files.write(path, content, facts));
  }

  private async upload(call: FileCall): Promise<void> {
    const { project, query, request, response } = call;
    const body = await readBody(request);
    const path = call.path || (query.get('name') ?? '');
    const known = this.uploads.get(query.get('upload_id') ?? '');
    // A session counts only within its own project; with any other id the request is handled as a
    // new upload.
    if (known?.project === project.name) return this.continueUpload(call, known, body);
    if (request.headers['x-goog-upload-protocol'] === 'resumable') {
      const id = randomUUID();
      // The first request of a session brings only the facts, perhaps none. Nothing is stored yet:
      // the guard is asked in `store`, once the last part is there.
      const facts: UploadFacts = JSON.parse(body.toString() || '{}');
      this.uploads.set(id, { project: project.name, path, facts, parts: [] });
      // Built from the host that the client called, so that its next parts reach the server by the
      // same way.
      const address = `http://${request.headers.host}/v0/b/${project.name}.local/o`;
      response.setHeader('X-Goog-Upload-Status', 'active');
      response.setHeader(
        'X-Goog-Upload-URL',
        `${address}?name=${encodeURIComponent(path)}&upload_id=${id}`,
      );
      return sendJson(response, 200, {});
    }
    const boundary = /boundary=(.+)$/.exec(request.headers['content-type'] ?? '')?.[1] ?? '';
    const { facts, content } = splitParts(body, boundary);
    this.store(call, path, facts, content);
  }

  private continueUpload(call: FileCall, upload: Upload, body: Buffer): void {
    const { query, request, response } = call;
    const command = String(request.headers['x-goog-upload-command']);
    // A function, because the count is needed both before and after a part is added.
    const received = () => upload.parts.reduce((total, part) => total + part.length, 0);
    // A part whose answer got lost comes again.
    const isNext = Number(request.headers['x-goog-upload-offset']) === received();
    // The header can hold both words, as in "upload, finalize", so one request may bring the last
    // bytes and finish. After parts of 100 and 50 bytes, a part with offset 100 is left out, and
    // the answer still reports 150 as received.
    if (command.includes('upload') && isNext) upload.parts.push(body);
    const isLast = command.includes('finalize');
    response.setHeader('X-Goog-Upload-Size-Received', String(received()));
    response.setHeader('X-Goog-Upload-Status', isLast ? 'final' : 'active');
    // The session ends before `store` runs, so it is gone even if the guard refuses the file.
    if (isLast || command === 'cancel') this.uploads.delete(query.get('upload_id') ?? '');
    if (isLast) this.store(call, upload.path, upload.facts, Buffer.concat(upload.parts));
    else sendJson(response, 200, {});
  }

  private read(call: FileCall): void {
    const { project, path, query, response } = call;
    const facts = this.requireFacts(call);
    // The download token stands in for the guard's permission; without it the caller needs the
    // right to read.
    if (query.get('token') !== facts.downloadTokens) {
      this.require(call, 'read', path, facts.contentType, Number(facts.size));
    }
    if (query.get('alt') !== 'media') {
      sendJson(response, 200, facts);
      return;
    }
    const content = project.files.contentOf(path);
    // Whatever somebody uploaded, it never runs as a page of this address.
    response
      .writeHead(200, {
        'Content-Type': facts.contentType,
        'Content-Length': content.length,
        'Content-Security-Policy': 'sandbox',
        'X-Content-Type-Options': 'nosniff',
      })
      .end(content);
  }

  private async changeFacts(call: FileCall): Promise<void> {
    const { project, path, request, response } = call;
    const facts = this.requireFacts(call);
    const { contentType, metadata }: UploadFacts = JSON.parse((await readBody(request)).toString());
    // The guard judges the type that the file is about to have, not the one it had.
    this.require(call, 'change', path, contentType || facts.contentType, Number(facts.size));
    // New `metadata` replaces the old as a whole: stored {a, b} and sent {a} leave {a}. What the
    // request lacks stays as it was.
    const changed = {
      ...facts,
      ...(contentType && { contentType }),
      ...(metadata && { metadata }),
      updated: new Date(project.now()).toISOString(),
    };
    project.files.writeFacts(changed);
    sendJson(response, 200, changed);
  }

  private list(call: FileCall): void {
    const { project, query, response } = call;
    const prefix = query.get('prefix') ?? '';
    this.require(call, 'read', prefix, '', 0);
    const items: { name: string; bucket: string }[] = [];
    const prefixes = new Set<string>();
    for (const name of project.files.pathsUnder(prefix)) {
      // Only the presence of a delimiter counts; folders end at "/". With the prefix "photos/",
      // the name "photos/2024/a.jpg" has its next "/" at 11 and gives the folder "photos/2024/",
      // while "photos/b.jpg" has none and is listed as a file.
      const folderEnd = query.get('delimiter') ? name.indexOf('/', prefix.length) : -1;
      if (folderEnd < 0) items.push({ name, bucket: `${project.name}.local` });
      else prefixes.add(name.slice(0, folderEnd + 1));
    }
    sendJson(response, 200, { items, prefixes: [...prefixes] });
  }
}

/** An upload in one request: the facts as JSON, then the content. */
function splitParts(body: Buffer, boundary: string): { facts: UploadFacts; content: Buffer } {
  const mark = Buffer.from(`--${boundary}`);
  const blankLine = Buffer.from('\r\n\r\n');
  // The search starts behind the first mark, so it finds the one between facts and content; the
  // last mark closes the body.
  const second = body.indexOf(mark, mark.length);
  const end = body.lastIndexOf(mark);
  // The 2 bytes taken off are the line break before the next mark, which belongs to neither part.
  const facts = body.subarray(body.indexOf(blankLine) + blankLine.length, second - 2);
  // Searched from the second mark on: the first blank line there ends the part's headers, and
  // later ones belong to the content.
  const contentStart = body.indexOf(blankLine, second) + blankLine.length;
  return { facts: JSON.parse(facts.toString()), content: body.subarray(contentStart, end - 2) };
}
