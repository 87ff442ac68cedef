import { createServer, type Server } from 'node:http';
import type { AddressInfo } from 'node:net';
import type { AccessCheck, Callables, OutsideService, Trigger } from '../contract';
import { AccessGuard, everythingAllowed } from './accessGuard';
import { CallerTokens } from './callerTokens';
import { type CompositeIndex, IndexGuard } from './database/compositeIndexes';
import { DocumentTable } from './database/documentTable';
import { closeDataFile, openDataFile, tokenKey } from './dataFile';
import { Project } from './project';
import { Refusal } from './refusal';
import { Requests } from './requests';
import {
  readAccessCheck,
  readCallables,
  readIndexes,
  readOutsideServices,
  readTriggers,
} from './subsystemFiles';

export interface LocalCloudOptions {
  /**
   * All serve the same; 0 takes a free one. A browser opens six connections to each, and a live query keeps one, so
   * the database and the other services get a port each.
   */
  ports?: readonly number[];
  /** Where the data lies; without it in memory, until the end. */
  file?: string;
  /** The address on which it listens; only this machine reaches it when that is missing. */
  host?: string;
  /** Rules, operations and stand-ins; those of the folders beside this one when they are missing. */
  access?: AccessCheck | 'open';
  callables?: Callables;
  triggers?: readonly Trigger[];
  outside?: readonly OutsideService[];
  /** Those of firestore.indexes.json when they are missing. */
  indexes?: readonly CompositeIndex[];
  /** Answers a query without its index all the same, and only writes a line. */
  toleratesMissingIndexes?: boolean;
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

/** Cost of deriving a key from a password; data in memory has nothing to protect. */
const PASSWORD_COST = { inFile: 16384, inMemory: 16 };

/** Milliseconds for the last words to go out before the lines are cut. */
const FAREWELL = 50;

export async function startLocalCloud(options: LocalCloudOptions = {}): Promise<LocalCloud> {
  const { ports = [0, 0], file, host = '127.0.0.1', isControlled = false } = options;
  const access = options.access ?? (await readAccessCheck()) ?? 'open';
  const callables = options.callables ?? (await readCallables());
  const triggers = options.triggers ?? (await readTriggers());
  const outside = options.outside ?? (await readOutsideServices());
  const indexes = new IndexGuard(
    options.indexes ?? readIndexes(),
    !options.toleratesMissingIndexes,
  );

  const data = openDataFile(file ?? ':memory:');
  const table = new DocumentTable(data);
  const tokens = new CallerTokens(tokenKey(data));
  const passwordCost = file ? PASSWORD_COST.inFile : PASSWORD_COST.inMemory;
  const projects = new Map<string, Project>();
  const projectOf = (name: string): Project => {
    let project = projects.get(name);
    if (!project) {
      if (!/^[\w.-]+$/.test(name)) throw new Refusal('INVALID_ARGUMENT', 'No project is named.');
      const shared = { passwordCost, isControlled, triggers, indexes };
      project = new Project(name, data, table, tokens, shared);
      projects.set(name, project);
    }
    return project;
  };

  const guard = new AccessGuard(access === 'open' ? everythingAllowed : access);
  const requests = new Requests({ projectOf, guard, callables, outside, isControlled });
  let isStopping = false;
  const listen = (port: number): Promise<Server> => {
    const server = createServer((request, response) => {
      // A write taken now could lose its answer and come twice.
      if (isStopping) request.destroy();
      else void requests.answer(request, response);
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
      requests.stopStreams();
      await new Promise((resolve) => setTimeout(resolve, FAREWELL));
      for (const server of servers) {
        server.close();
        server.closeAllConnections();
      }
      await Promise.all([...projects.values()].map(({ accounts }) => accounts.settled()));
      for (const { documents } of projects.values()) documents.close();
      closeDataFile(data);
    },
  };
}
