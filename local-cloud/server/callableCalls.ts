/*
 * Runs a server operation by its name and sends back what it returns. The body is read first, then
 * the caller is worked out and a planned failure is taken, which may refuse the call before the
 * operation runs, or drop or delay the answer after it. Whatever is thrown on the way ends in one
 * catch, which turns it into a refusal and sends that as the error.
 */
import type { IncomingMessage, ServerResponse } from 'node:http';
import { CallableError, type Callables } from '../contract';
import { delayOf, refusalOf } from './failures';
import { readBody, sendJson } from './httpAnswers';
import type { Project } from './project';
import { isRefusalStatus, Refusal } from './refusal';

/** Answers the SDK's call of an operation that runs on the server. */
export async function answerCallable(
  callables: Callables,
  name: string,
  project: Project,
  request: IncomingMessage,
  response: ServerResponse,
): Promise<void> {
  try {
    const { data = null } = JSON.parse((await readBody(request)).toString()) as { data?: unknown };
    const caller = project.callerOf(request.headers.authorization);
    const failure = project.failures?.take({
      call: name,
      paths: [],
      uid: caller?.uid ?? '',
      content: data,
    });
    if (failure?.how === 'refuse') throw refusalOf(failure);
    // Own properties only: a name such as "toString" would otherwise find a function inherited by
    // the object.
    const callable = Object.hasOwn(callables, name) ? callables[name] : undefined;
    if (!callable) throw new Refusal('NOT_FOUND', `There is no callable ${name}.`);
    const { database: db, accounts } = project;
    const now = () => new Date(project.now());
    const result = await callable({ data, caller, db, accounts, now });
    // An operation may have set a password, which is derived in the background; once the answer is
    // out, signing in with it has to work.
    await accounts.settled();
    if (failure?.how === 'loseAnswer') {
      // The operation has done its work by now; the client only sees the connection break.
      response.destroy();
      return;
    }
    await delayOf(failure ?? null);
    sendJson(response, 200, { result: result ?? null });
  } catch (error) {
    const { httpCode, status, message, details } = toAnswerable(name, error);
    sendJson(response, httpCode, { error: { status, message, details } });
  }
}

function toAnswerable(name: string, error: unknown): Refusal {
  if (error instanceof Refusal) return error;
  if (error instanceof CallableError) {
    // "permission-denied" becomes "PERMISSION_DENIED"; a code that gives no known status is sent
    // as INTERNAL.
    const status = error.code.toUpperCase().replaceAll('-', '_');
    return new Refusal(isRefusalStatus(status) ? status : 'INTERNAL', error.message, error.details);
  }
  // The details of an unexpected error go to the console alone; the client gets a bare INTERNAL.
  console.error(`Fault in the callable ${name}:`, error);
  return new Refusal('INTERNAL', 'INTERNAL');
}
