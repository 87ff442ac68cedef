import { isRefusalStatus, Refusal } from './refusal';

/** A fault that a test asks for. */
export interface Failure {
  /**
   * A callable's name or an outside service's path (with its "*"), or one of "read" (documents and queries), "write", "signIn" and
   * "file".
   */
  call: string;
  /** Only calls that touch a document, collection or file whose path begins like this. */
  path?: string;
  /** Only reads of the collection as a list: no single document, nor a search for certain values. */
  collection?: string;
  /**
   * "refuse" does nothing and answers with an error, "loseAnswer" does the work and breaks the line in place of the
   * answer, "late" does the work and answers after `delay`.
   */
  how: 'refuse' | 'loseAnswer' | 'late';
  /** How many calls fail; one when it is missing. */
  times?: number;
  /** Status of a refusal, such as "UNAVAILABLE"; for sign-in a word such as "TOO_MANY_ATTEMPTS_TRY_LATER". */
  status?: string;
  message?: string;
  /** Milliseconds of a late answer. */
  delay?: number;
  /** In place of `delay`: the answer waits for it. */
  until?: Promise<void>;
}

/** A call that a client made. */
export interface MadeCall {
  call: string;
  /** Documents, collections or the file that it touches. */
  paths: string[];
  /** The account that made it; "" for none. */
  uid: string;
  /** A callable's data, a query, or the writes of a batch. */
  content: unknown;
}

const seeksValues = ({ content }: MadeCall) => /"op":"(IN|EQUAL)"/.test(JSON.stringify(content));

/** Faults that tests ask for, and the record of the calls that were made. */
export class Failures {
  readonly calls: MadeCall[] = [];
  /** While true, nobody of this project reaches the server. */
  isAway = false;
  private planned: Failure[] = [];

  plan(failure: Failure): void {
    this.planned.push({ ...failure, times: failure.times ?? 1 });
  }
  clear(): void {
    this.planned = [];
    this.isAway = false;
    this.calls.length = 0;
  }

  /** Notes the call and finds out whether it has to fail. */
  take(made: MadeCall): Failure | null {
    this.calls.push(made);
    const failure = this.planned.find(
      ({ call, path = '', collection, times = 0 }) =>
        times > 0 &&
        call === made.call &&
        (!collection || (made.paths.includes(collection) && !seeksValues(made))) &&
        (!path || made.paths.some((touched) => touched.startsWith(path))),
    );
    if (failure?.times) failure.times--;
    return failure ?? null;
  }
}

export function refusalOf({ status = '', message }: Failure): Refusal {
  return new Refusal(
    isRefusalStatus(status) ? status : 'FAILED_PRECONDITION',
    message ?? 'Refused by the test.',
  );
}

export const delayOf = (failure: Failure | null): Promise<void> | null =>
  failure?.how === 'late'
    ? (failure.until ?? new Promise((resolve) => setTimeout(resolve, failure.delay ?? 1000)))
    : null;
