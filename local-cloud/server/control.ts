/*
 * Lets a test prepare and inspect a project from outside: its documents, accounts, clock and
 * planned failures. A request comes in with the name of an operation, which is looked up in one
 * table and run on the project, and its result goes back in a form that JSON can hold. The types
 * tie each name to the shape of its request, but nothing checks that shape at run time.
 */
import type { DocumentToLay } from './database/documentStore';
import type { Failure } from './failures';
import type { Project } from './project';
import { Refusal } from './refusal';

export interface AccountToLay {
  email: string;
  password: string;
  uid?: string;
}

/** What a test asks of a project, by the name of the operation. */
export interface ControlRequests {
  layOut: { documents: DocumentToLay[] };
  deleteDocuments: { paths: string[] };
  /** Documents by path; whole collections when the path names one. */
  read: { path: string };
  layAccounts: { accounts: AccountToLay[] };
  readAccounts: { emails: string[] };
  startTimeAt: { millis: number };
  fail: Failure;
  goAway: object;
  comeBack: object;
  calls: object;
  forgetCalls: object;
}

type Operations = {
  [Name in keyof ControlRequests]: (
    project: Project,
    request: ControlRequests[Name],
    cutStreams: () => void,
  ) => unknown;
};

/**
 * The failures of a project are optional: where there are none, planning one does nothing and the
 * calls come back as null.
 */
const operations: Operations = {
  layOut: ({ documents }, request) => documents.layOut(request.documents),
  deleteDocuments: ({ documents }, { paths }) =>
    documents.transaction((pending) => {
      // In one transaction, so the documents disappear together.
      for (const path of paths) pending.delete(path);
    }),
  read({ documents }, { path }) {
    // Collections and ids take turns in a path: "clientes/a" has two parts and is a document,
    // "clientes" has one and is a collection.
    const isDocument = path.split('/').length % 2 === 0;
    // A document that doesn't exist gives null here, which is dropped below, so the answer is an
    // empty list.
    const found = isDocument ? [documents.get(path)] : [...documents.documentsOf(path)];
    return found.flatMap((document) =>
      document ? [{ path: document.path, fields: document.readFields() }] : [],
    );
  },
  async layAccounts({ accounts }, request) {
    // The uids come back in the order of the request, made up where none was given.
    const uids = request.accounts.map(({ email, password, uid }) => {
      const account = accounts.add(email, uid);
      accounts.setPassword(account.uid, password);
      return account.uid;
    });
    // Passwords are derived in the background; without waiting, the uids would be answered before
    // the accounts have theirs.
    await accounts.settled();
    return uids;
  },
  readAccounts: ({ accounts }, { emails }) =>
    emails.map((email) => accounts.byEmail(email)?.uid ?? null),
  // The documents' clock counts microseconds.
  startTimeAt: ({ documents }, { millis }) => documents.startTimeAt(millis * 1000),
  fail: ({ failures }, failure) => failures?.plan(failure),
  goAway({ failures }, _, cutStreams) {
    // The flag is set before the streams are cut, so a client that reconnects at once already
    // finds the cloud away.
    if (failures) failures.isAway = true;
    cutStreams();
  },
  comeBack({ failures }) {
    if (failures) failures.isAway = false;
  },
  calls: ({ failures }) => failures?.calls,
  forgetCalls({ failures }) {
    // Empties the same array instead of putting a new one in its place, so whoever holds it sees
    // it empty too.
    if (failures) failures.calls.length = 0;
  },
};

/** Does what a test asks; only reachable in a cloud that was started for tests. */
export async function control(
  project: Project,
  name: string,
  request: unknown,
  cutStreams: () => void,
): Promise<unknown> {
  // Keeps inherited names such as "toString" from passing for operations.
  if (!Object.hasOwn(operations, name)) {
    throw new Refusal('NOT_FOUND', `There is no operation ${name}.`);
  }
  const operation = operations[name as keyof Operations] as (
    project: Project,
    request: unknown,
    cutStreams: () => void,
  ) => unknown;
  // Operations that return nothing answer null, since JSON has no undefined.
  return (await operation(project, request, cutStreams)) ?? null;
}
