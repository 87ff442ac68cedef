/*
 * Builds the parts of one project and connects them: accounts, sign-in and files share the clock
 * of the document store, and changes to documents lead to the triggers. The constructor's order
 * matters, since later parts take earlier ones, and catching up on changes needs them in place.
 * The methods translate between the outside and the project: time, laid-out documents, callers and
 * resource names.
 */
import type { Database, Trigger } from '../contract';
import { AccountStore } from './accounts';
import type { CallerTokens } from './callerTokens';
import type { IndexGuard } from './database/compositeIndexes';
import { type ChangedPlace, DocumentStore } from './database/documentStore';
import type { DocumentTable } from './database/documentTable';
import { databaseOf } from './database/projectDatabase';
import { toWireFields } from './database/wireValues';
import type { DataFile } from './dataFile';
import { Failures } from './failures';
import { FileStore } from './fileStore';
import { Refusal } from './refusal';
import { SignIn } from './signIn';
import { runTriggers } from './triggerCalls';

/**
 * Converts each document only when it is asked for, so a very large set needn't lie in memory a
 * second time.
 */
function* toLaidDocuments(documents: Iterable<{ path: string; fields: object }>) {
  for (const { path, fields } of documents) yield { path, fields: toWireFields(fields) };
}

/** A world of its own: documents, accounts and time of one project. */
export class Project {
  readonly documents: DocumentStore;
  readonly accounts: AccountStore;
  readonly signIn: SignIn;
  readonly database: Database;
  readonly files: FileStore;
  readonly indexes: IndexGuard;
  /** Before every resource name, such as "projects/demo/databases/(default)/documents". */
  readonly root: string;
  /** Only there when tests control the cloud. */
  readonly failures: Failures | null;

  constructor(
    readonly name: string,
    file: DataFile,
    table: DocumentTable,
    readonly tokens: CallerTokens,
    options: {
      passwordCost: number;
      isControlled: boolean;
      triggers: readonly Trigger[];
      indexes: IndexGuard;
    },
  ) {
    this.root = `projects/${name}/databases/(default)/documents`;
    // Reads `this.database` only when changes arrive. That allows the store to be built with this
    // function before `database`, which itself needs the store.
    const follow = (changes: readonly ChangedPlace[]) =>
      runTriggers(options.triggers, this.database, changes);
    this.documents = new DocumentStore(table, name, follow);
    this.indexes = options.indexes;
    this.database = databaseOf(this.documents, this.indexes);
    // The clock is passed as a function, so each use reads the current time instead of the time of
    // construction.
    this.accounts = new AccountStore(file, name, options.passwordCost, () => this.now());
    this.signIn = new SignIn(name, this.accounts, tokens, () => this.now());
    this.files = new FileStore(file, name, () => this.now());
    this.failures = options.isControlled ? new Failures() : null;
    // Comes last because it is given `follow`, whose triggers work on `database`.
    this.documents.catchUp(
      options.triggers.flatMap(({ collections }) => collections),
      follow,
    );
  }

  /** Milliseconds since 1970. */
  now(): number {
    // The document clock counts microseconds: 1700000000123456 becomes 1700000000123.
    return Math.floor(this.documents.clock.now() / 1000);
  }

  /** Puts whole documents into place, hundreds of thousands if need be; a `Date` becomes a timestamp. */
  layOut(documents: Iterable<{ path: string; fields: object }>): number {
    return this.documents.layOut(toLaidDocuments(documents));
  }

  callerOf(authorization: string | undefined) {
    // The project's name goes along, so a token is judged for this project.
    return this.tokens.callerOf(authorization, this.name);
  }

  /** The path in this project of a resource name; "" for the root. */
  toPath(resourceName: string): string {
    if (resourceName === this.root) return '';
    // The slash belongs to the test: a name that merely begins with the same letters, such as one
    // under "documents2", is refused. For a valid name, the root followed by "/orders/7", the path
    // is "orders/7".
    if (!resourceName.startsWith(`${this.root}/`)) {
      throw new Refusal('INVALID_ARGUMENT', `${resourceName} is not in project ${this.name}.`);
    }
    return resourceName.slice(this.root.length + 1);
  }
}
