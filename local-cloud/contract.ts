// What the server of the local cloud and its parts agree on. The folders access/, callables/, triggers/, outside/ and
// demo/ hold one file a subsystem; the server takes in every file that stands there.

/** A moment as the database stores it; server times only grow. */
export class Moment {
  constructor(readonly micros: number) {}
  static fromMillis(millis: number): Moment {
    return new Moment(Math.round(millis * 1000));
  }
  toMillis(): number {
    return this.micros / 1000;
  }
  toDate(): Date {
    return new Date(this.toMillis());
  }
}

export class Position {
  constructor(
    readonly latitude: number,
    readonly longitude: number,
  ) {}
}

export type Value =
  | null
  | boolean
  | number
  | string
  | Moment
  | Position
  | Uint8Array
  | Value[]
  | { [field: string]: Value };

export type Fields = { [field: string]: Value };

export interface StoredDocument {
  id: string;
  /** Collection and id, such as "pedidos/a1" or "empresas/co-9/periodos_contables/2026-06". */
  path: string;
  fields: Fields;
}

export type Comparison = '==' | '!=' | '<' | '<=' | '>' | '>=' | 'in' | 'array-contains';

export interface Question {
  where?: readonly (readonly [field: string, comparison: Comparison, value: Value])[];
  orderBy?: readonly (readonly [field: string, direction: 'asc' | 'desc'])[];
  limit?: number;
}

/** Everything in it happens at one moment: nobody writes in between, and an error thrown leaves nothing written. */
export interface Transaction {
  /** The server time that this transaction's writes get. */
  readonly now: Moment;
  get(path: string): Fields | null;
  find(collection: string, question?: Question): StoredDocument[];
  set(path: string, fields: Fields): void;
  /** Writes the given fields into the document, records inside it field by field; creates it when missing. */
  merge(path: string, fields: Fields): void;
  /** Writes single fields, named by dotted paths; undefined removes one. Fails without the document. */
  update(path: string, fields: { [fieldPath: string]: Value | undefined }): void;
  delete(path: string): void;
  newId(): string;
}

export interface Database {
  transaction<T>(work: (tx: Transaction) => T): T;
}

/** The account that a request is signed in with. */
export interface Caller {
  uid: string;
  email: string;
  anonymous: boolean;
}

export interface Account {
  uid: string;
  email: string;
}

/** Sign-in accounts of the project. */
export interface Accounts {
  byUid(uid: string): Account | null;
  byEmail(email: string): Account | null;
  create(email: string, password: string): Account;
  setPassword(uid: string, password: string): void;
  delete(uid: string): void;
}

export interface CallableRequest {
  /** As the client sent it: plain JSON, not looked at yet. */
  data: unknown;
  caller: Caller | null;
  db: Database;
  accounts: Accounts;
  /** The project's time, which a test may have set. */
  now(): Date;
}

export type Callable = (request: CallableRequest) => unknown;

/** Each file of callables/ exports its operations by name as `callables`. */
export type Callables = Record<string, Callable>;

/**
 * Work that follows a write. Each file of triggers/ exports a list of these as `triggers`. It runs for every document
 * that was created, changed or deleted: after the commit, in a transaction of its own, before the writer is answered.
 */
export interface Trigger {
  collections: readonly string[];
  run(tx: Transaction, id: string, collection: string): void;
}

export type CallableErrorCode =
  | 'invalid-argument'
  | 'failed-precondition'
  | 'already-exists'
  | 'permission-denied'
  | 'unauthenticated'
  | 'aborted'
  | 'internal';

/** Refuses a call with a Spanish sentence that is shown as it is. */
export class CallableError extends Error {
  constructor(
    readonly code: CallableErrorCode,
    message: string,
    readonly details?: unknown,
  ) {
    super(message);
  }
}

/** A read or a write that the client asks for itself; callables aren't checked here. */
export interface AccessRequest {
  action: 'read' | 'create' | 'change' | 'delete';
  path: string;
  /** The stored document; null when there is none. */
  before: Fields | null;
  /** The document as the write would leave it; null for reads and deletions. */
  after: Fields | null;
  caller: Caller | null;
  /** Milliseconds since 1970, by the server, at which a client's write is stored. */
  storedAt?: number;
  /** Other documents, as they stand at that moment, with the writes of the same batch that come before. */
  read(path: string): Fields | null;
}

export interface AccessCheck {
  /** True when the caller may read every document of the collection, so that none is looked at by itself. */
  readsWhole(collection: string, caller: Caller | null, read: AccessRequest['read']): boolean;
  allows(request: AccessRequest): boolean;
  /** Files of the storage: `path` is the file's, `contentType` that of an upload. */
  allowsFile(request: {
    action: 'read' | 'create' | 'change' | 'delete';
    path: string;
    contentType: string;
    size: number;
    caller: Caller | null;
    read: AccessRequest['read'];
  }): boolean;
}

/** A service of somebody else's, answered on the same machine. Each file of outside/ exports a list of these as `outsideServices`. */
export interface OutsideService {
  /** The path that it answers, such as "/precios/1"; with a "*" at its end, everything below. */
  path: string;
  answer(request: {
    url: URL;
    method: string;
    body: string;
    db: Database;
  }): OutsideAnswer | Promise<OutsideAnswer>;
}

export interface OutsideAnswer {
  status?: number;
  contentType?: string;
  body: string;
}
