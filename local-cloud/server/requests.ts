// What the SDK's requests mean: each path belongs to one of the services and names its project somewhere.
import type { IncomingMessage, ServerResponse } from 'node:http';
import type { Callables, OutsideService } from '../contract';
import type { AccessGuard } from './accessGuard';
import { answerCallable } from './callableCalls';
import { control } from './control';
import { type DatabaseCall, DatabaseCalls } from './database/databaseCalls';
import { ListenStream } from './database/listenStream';
import { Channels } from './database/webChannel';
import { WriteStream } from './database/writeStream';
import { delayOf, refusalOf } from './failures';
import { FileCalls } from './fileCalls';
import { allowOtherOrigins, readBody, sendJson } from './httpAnswers';
import { answerOutside } from './outsideAnswers';
import type { Project } from './project';
import { Refusal, toRefusal } from './refusal';
import { SignInRefusal, type SignInRequest } from './signIn';

export interface RequestParts {
  /**
   * Makes the project on first use and refuses a name with anything but word characters, dots and
   * hyphens, so an empty name from a route ends as INVALID_ARGUMENT.
   */
  projectOf(name: string): Project;
  guard: AccessGuard;
  callables: Callables;
  outside: readonly OutsideService[];
  /** Whether tests may use the addresses under /control. */
  isControlled: boolean;
}

interface Asked {
  project: Project;
  /** What the route's path caught. */
  found: RegExpExecArray;
  url: URL;
  request: IncomingMessage;
  response: ServerResponse;
}

/**
 * The path is tried on the pathname alone. Its catches go to projectName, along with the query for
 * names that stand there instead, and then to answer as found.
 */
interface Route {
  path: RegExp;
  projectName(found: RegExpExecArray, query: URLSearchParams): string;
  answer(asked: Asked): unknown;
}

export class Requests {
  private readonly channels: Channels;
  private readonly files: FileCalls;

  constructor(private readonly parts: RequestParts) {
    const { projectOf, guard } = parts;
    this.files = new FileCalls(guard);
    this.channels = new Channels((service, channel) => {
      const project = projectOf(channel.project);
      if (service === 'Listen') new ListenStream(project, guard, channel);
      else new WriteStream(project, guard, channel);
    });
  }

  /**
   * The first match wins, so the broad callable pattern has to stay last:
   * /outside/services/precios would fit it too, as callable precios of a project named outside.
   * The functions look up this.channels and this.files when called, because this field is filled
   * before the constructor's body sets those two.
   */
  private readonly routes: readonly Route[] = [
    {
      path: /^\/google\.firestore\.v1\.Firestore\/(Listen|Write)\/channel$/,
      // A database of projects/shop/databases/main gives shop.
      projectName: (_, query) => query.get('database')?.split('/')[1] ?? '',
      answer: ({ found: [, service = ''], url, request, response }) =>
        this.channels.answer(service, url.searchParams, request, response),
    },
    {
      path: /^\/v1\/(projects\/([^/]+)\/.+):(\w+)$/,
      // /v1/projects/shop/databases/main/documents:commit is split at its last colon into the
      // parent projects/shop/databases/main/documents and the operation commit; the inner catch is
      // shop.
      projectName: ([, , name = '']) => name,
      answer: (asked) => this.answerDatabase(asked),
    },
    {
      // These name no project, only the API key, which here is the project's name.
      path: /^\/(?:identitytoolkit|securetoken)\.googleapis\.com\/v[12]\/(.+)$/,
      projectName: (_, query) => query.get('key') ?? '',
      answer: (asked) => this.answerSignIn(asked),
    },
    {
      path: /^\/v0\/b\/([^/]+?)(?:\.local)?\/o(?:\/(.+))?$/,
      // For /v0/b/services.local/o/firmas%2Fgrande the lazy catch leaves .local out, and the
      // project is services.
      projectName: ([, name = '']) => name,
      // The pathname keeps %2F encoded, so the name is decoded here, to firmas/grande. Without a
      // name the path is empty.
      answer: ({ found: [, , name = ''], url: { searchParams: query }, ...asked }) =>
        this.files.answer({ ...asked, query, path: decodeURIComponent(name) }),
    },
    {
      path: /^\/outside\/([^/]+)(\/.*)$/,
      projectName: ([, name = '']) => name,
      answer: ({ found: [, , path = ''], url, project, request, response }) => {
        const inner = new URL(path + url.search, url);
        return answerOutside(this.parts.outside, project, inner, request, response);
      },
    },
    {
      path: /^\/([^/]+)\/[^/]+\/([\w-]+)$/,
      // /services/us-central1/eco means callable eco of project services; the middle part is not
      // used.
      projectName: ([, name = '']) => name,
      answer: ({ found: [, , name = ''], project, request, response }) =>
        answerCallable(this.parts.callables, name, project, request, response),
    },
  ];

  /** Answers everything, faults too. */
  async answer(request: IncomingMessage, response: ServerResponse): Promise<void> {
    try {
      await this.route(request, response);
    } catch (error) {
      // The client went away in the middle of its request.
      if (request.destroyed && !request.complete) return;
      const refusal = toRefusal(error);
      // Once the headers are out the status cannot change, so the connection is cut and the client
      // does not take half an answer for a whole one.
      if (response.headersSent) response.destroy();
      else sendJson(response, refusal.httpCode, refusal.answer);
    }
  }

  private async route(request: IncomingMessage, response: ServerResponse): Promise<void> {
    if (allowOtherOrigins(request, response)) return;
    const url = new URL(request.url ?? '/', 'http://local-cloud');
    const controlled = /^\/control\/([^/]+)\/(\w+)$/.exec(url.pathname);
    // Without isControlled such a path goes on to the routes, where /control/services/x is read as
    // callable x of a project named control.
    if (controlled && this.parts.isControlled) {
      return this.answerControl(controlled, request, response);
    }
    for (const { path, projectName, answer } of this.routes) {
      const found = path.exec(url.pathname);
      if (!found) continue;
      const project = this.parts.projectOf(projectName(found, url.searchParams));
      // A project that is away cuts the line before the body is read. The paths under /control
      // were dealt with above, so they still work then.
      if (project.failures?.isAway) request.destroy();
      else await answer({ project, found, url, request, response });
      return;
    }
    throw new Refusal('NOT_FOUND', `Nothing answers ${url.pathname}.`);
  }

  private async answerDatabase({ project, found, request, response }: Asked): Promise<void> {
    const [, parent = '', , operation = ''] = found;
    const call: DatabaseCall = JSON.parse((await readBody(request)).toString() || '{}');
    const caller = project.callerOf(request.headers.authorization);
    const calls = new DatabaseCalls(project, this.parts.guard, caller);
    const failure = calls.meet(call);
    const answer = calls.answer(operation, decodeURIComponent(parent), call);
    // The operation has run by now, so its writes stand although the client hears nothing.
    if (failure?.how === 'loseAnswer') {
      response.destroy();
      return;
    }
    await delayOf(failure);
    response.writeHead(200, { 'Content-Type': 'application/json; charset=utf-8' }).end(answer);
  }

  private async answerSignIn({ project, found, request, response }: Asked): Promise<void> {
    const { signIn, failures } = project;
    const [, operation = ''] = found;
    const text = (await readBody(request)).toString();
    const call = { call: 'signIn', paths: [operation], uid: '', content: null };
    try {
      // Taken before the accounts are touched, so a planned refusal leaves them as they were.
      const failure = failures?.take(call) ?? null;
      if (failure?.how === 'refuse') {
        // With a status the client gets that word as a sign-in error; without one the error passes
        // the catch below and is answered by answer().
        throw failure.status ? new SignInRefusal(failure.status) : refusalOf(failure);
      }
      const answer =
        operation === 'token'
          ? signIn.refresh(new URLSearchParams(text).get('refresh_token') ?? '')
          : await signIn.answer(operation, JSON.parse(text || '{}') as SignInRequest);
      if (failure?.how === 'loseAnswer') {
        response.destroy();
        return;
      }
      await delayOf(failure);
      sendJson(response, 200, answer);
    } catch (error) {
      // toRefusal does not know SignInRefusal and would report it as a fault of the server, so it
      // is answered here; other errors go on to answer().
      if (!(error instanceof SignInRefusal)) throw error;
      sendJson(response, 400, error.answer);
    }
  }

  private async answerControl(
    [, name = '', operation = '']: RegExpExecArray,
    request: IncomingMessage,
    response: ServerResponse,
  ): Promise<void> {
    const content: unknown = JSON.parse((await readBody(request)).toString() || '{}');
    const cutStreams = () => this.channels.cutThoseOf(name);
    const project = this.parts.projectOf(name);
    sendJson(response, 200, await control(project, operation, content, cutStreams));
  }

  /** Asks all clients to come back soon. */
  stopStreams(): void {
    this.channels.stopAll();
  }
}
