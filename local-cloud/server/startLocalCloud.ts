import { createServer, type IncomingMessage, type Server, type ServerResponse } from 'node:http';
import type { AddressInfo } from 'node:net';
import type { AccessCheck, Callables, OutsideService } from '../contract';
import { AccessGuard, everythingAllowed } from './accessGuard';
import { answerCallable } from './callableCalls';
import { CallerTokens } from './callerTokens';
import { control } from './control';
import { type DatabaseCall, DatabaseCalls } from './databaseCalls';
import { openDataFile, tokenKey } from './dataFile';
import { DocumentTable } from './documentTable';
import { delayOf, refusalOf } from './failures';
import { FileCalls } from './fileCalls';
import { allowOtherOrigins, readBody, sendJson } from './httpAnswers';
import { ListenStream } from './listenStream';
import { answerOutside } from './outsideAnswers';
import { Project } from './project';
import { Refusal, toRefusal } from './refusal';
import { SignInRefusal, type SignInRequest } from './signIn';
import { readAccessCheck, readCallables, readOutsideServices } from './subsystemFiles';
import { Channels } from './webChannel';
import { WriteStream } from './writeStream';

export interface LocalCloudOptions {
  /**
   * All serve the same; 0 takes a free one. A browser opens six connections to each, and a live query keeps one, so the
   * database and the other services get a port each.
   */
  ports?: readonly number[];
  /** Where the data lies; without it in memory, until the end. */
  file?: string;
  /** Who can reach it; this machine alone when it is missing. */
  host?: string;
  /** Rules, operations and stand-ins; those of the folders beside this one when they are missing. */
  access?: AccessCheck | 'open';
  callables?: Callables;
  outside?: readonly OutsideService[];
  /** For tests: opens the addresses under /control, through which anybody does anything. */
  isControlled?: boolean;
}

export interface LocalCloud {
  /** Base addresses: the database's, and that of sign-in, callables, files and outside services. */
  firestore: string;
  services: string;
  /** Data of a project, past all rules. */
  project(name: string): Project;
  /** Ends in order: everything confirmed is in the file, and clients come back soon after the next start. */
  stop(): Promise<void>;
}

/** Cost of keeping a password; data in memory has nothing to protect. */
const PASSWORD_COST = { inFile: 16384, inMemory: 16 };

export async function startLocalCloud(options: LocalCloudOptions = {}): Promise<LocalCloud> {
  const { ports = [0, 0], file, host = '127.0.0.1', isControlled = false } = options;
  const access = options.access ?? (await readAccessCheck()) ?? 'open';
  const guard = new AccessGuard(access === 'open' ? everythingAllowed : access);
  const callables = options.callables ?? (await readCallables());
  const outside = options.outside ?? (await readOutsideServices());

  const data = openDataFile(file ?? ':memory:');
  const table = new DocumentTable(data);
  const tokens = new CallerTokens(tokenKey(data));
  const passwordCost = file ? PASSWORD_COST.inFile : PASSWORD_COST.inMemory;
  const projects = new Map<string, Project>();
  const projectOf = (name: string): Project => {
    let project = projects.get(name);
    if (!project) {
      if (!/^[\w.-]+$/.test(name)) throw new Refusal('INVALID_ARGUMENT', 'No project is named.');
      project = new Project(name, data, table, tokens, { passwordCost, isControlled });
      projects.set(name, project);
    }
    return project;
  };

  const files = new FileCalls(guard);
  const channels = new Channels((service, channel) => {
    const project = projectOf(channel.project);
    if (service === 'Listen') new ListenStream(project, guard, channel);
    else new WriteStream(project, guard, channel);
  });

  async function answerDatabase(
    parent: string,
    operation: string,
    project: Project,
    request: IncomingMessage,
    response: ServerResponse,
  ) {
    const call: DatabaseCall = JSON.parse((await readBody(request)).toString() || '{}');
    const calls = new DatabaseCalls(
      project,
      guard,
      project.callerOf(request.headers.authorization),
    );
    const failure = calls.meet(call);
    const answer = calls.answer(operation, parent, call);
    if (failure?.how === 'loseAnswer') {
      response.destroy();
      return;
    }
    await delayOf(failure);
    response.writeHead(200, { 'Content-Type': 'application/json; charset=utf-8' }).end(answer);
  }

  async function answerSignIn(
    operation: string,
    { signIn, failures }: Project,
    request: IncomingMessage,
    response: ServerResponse,
  ) {
    const text = (await readBody(request)).toString();
    try {
      const failure = failures?.take({
        call: 'signIn',
        paths: [operation],
        uid: '',
        content: null,
      });
      if (failure?.how === 'refuse') {
        throw failure.status ? new SignInRefusal(failure.status) : refusalOf(failure);
      }
      await delayOf(failure ?? null);
      const answer =
        operation === 'token'
          ? signIn.refresh(new URLSearchParams(text).get('refresh_token') ?? '')
          : await signIn.answer(operation, JSON.parse(text || '{}') as SignInRequest);
      sendJson(response, 200, answer);
    } catch (error) {
      if (!(error instanceof SignInRefusal)) throw error;
      sendJson(response, 400, error.answer);
    }
  }

  /** What the paths of the SDK's requests mean; each names its project somewhere. */
  const routes: readonly {
    path: RegExp;
    project(found: RegExpExecArray, query: URLSearchParams): string;
    answer(
      found: RegExpExecArray,
      project: Project,
      url: URL,
      request: IncomingMessage,
      response: ServerResponse,
    ): unknown;
  }[] = [
    {
      path: /^\/google\.firestore\.v1\.Firestore\/(Listen|Write)\/channel$/,
      project: (_, query) => query.get('database')?.split('/')[1] ?? '',
      answer: ([, service = ''], _, url, request, response) =>
        channels.answer(service, url.searchParams, request, response),
    },
    {
      path: /^\/v1\/(projects\/([^/]+)\/.+):(\w+)$/,
      project: ([, , name = '']) => name,
      answer: ([, parent = '', , operation = ''], project, _, request, response) =>
        answerDatabase(decodeURIComponent(parent), operation, project, request, response),
    },
    {
      // These requests name no project, only the API key, which here is the project's name.
      path: /^\/(?:identitytoolkit|securetoken)\.googleapis\.com\/v[12]\/(.+)$/,
      project: (_, query) => query.get('key') ?? '',
      answer: ([, operation = ''], project, _, request, response) =>
        answerSignIn(operation, project, request, response),
    },
    {
      path: /^\/v0\/b\/([^/]+?)(?:\.local)?\/o(?:\/(.+))?$/,
      project: ([, bucket = '']) => bucket,
      answer: ([, , path = ''], project, { searchParams: query }, request, response) =>
        files.answer({ project, path: decodeURIComponent(path), query, request, response }),
    },
    {
      path: /^\/outside\/([^/]+)(\/.*)$/,
      project: ([, name = '']) => name,
      answer([, , path = ''], project, url, request, response) {
        const inner = new URL(path + url.search, url);
        return answerOutside(outside, project, inner, request, response);
      },
    },
    {
      path: /^\/([^/]+)\/[^/]+\/([\w-]+)$/,
      project: ([, name = '']) => name,
      answer: ([, , name = ''], project, _, request, response) =>
        answerCallable(callables, name, project, request, response),
    },
  ];

  async function answerControl(
    [, name = '', operation = '']: RegExpExecArray,
    request: IncomingMessage,
    response: ServerResponse,
  ) {
    const content: unknown = JSON.parse((await readBody(request)).toString() || '{}');
    const cutStreams = () => channels.cutThoseOf(name);
    sendJson(response, 200, await control(projectOf(name), operation, content, cutStreams));
  }

  async function answer(request: IncomingMessage, response: ServerResponse): Promise<void> {
    if (allowOtherOrigins(request, response)) return;
    const url = new URL(request.url ?? '/', 'http://local-cloud');
    const asked = isControlled && /^\/control\/([^/]+)\/(\w+)$/.exec(url.pathname);
    if (asked) return answerControl(asked, request, response);
    for (const route of routes) {
      const found = route.path.exec(url.pathname);
      if (!found) continue;
      const project = projectOf(route.project(found, url.searchParams));
      if (project.failures?.isAway) request.destroy();
      else await route.answer(found, project, url, request, response);
      return;
    }
    throw new Refusal('NOT_FOUND', `Nothing answers ${url.pathname}.`);
  }

  let isStopping = false;
  const listen = (port: number): Promise<Server> => {
    const server = createServer((request, response) => {
      // A write taken now could lose its answer and come twice.
      if (isStopping) {
        response.destroy();
        return;
      }
      answer(request, response).catch((error) => {
        if (response.headersSent || response.destroyed) {
          console.error(request.method, request.url, error);
          response.destroy();
          return;
        }
        const refusal = toRefusal(error);
        sendJson(response, refusal.httpCode, refusal.answer);
      });
    });
    server.keepAliveTimeout = 65_000;
    return new Promise((resolve, reject) => {
      server.once('error', reject).listen(port, host, () => resolve(server));
    });
  };
  const servers = await Promise.all(ports.map(listen));
  const addresses = servers.map((server) => {
    const { port } = server.address() as AddressInfo;
    return `http://${host === '0.0.0.0' ? '127.0.0.1' : host}:${port}`;
  });

  return {
    firestore: addresses[0] ?? '',
    services: addresses.at(-1) ?? '',
    project: projectOf,
    async stop() {
      isStopping = true;
      channels.stopAll();
      // The last words go out before the lines are cut.
      await new Promise((resolve) => setTimeout(resolve, 50));
      for (const server of servers) {
        server.close();
        server.closeAllConnections();
      }
      data.close();
    },
  };
}
