import { FirebaseError } from 'firebase/app';
import {
  connectFunctionsEmulator,
  type Functions,
  getFunctions,
  httpsCallable,
} from 'firebase/functions';
import { FIREBASE_FUNCTIONS_REGION } from '@/core/cloud/buildSettings';
import { firebaseApp } from '@/core/cloud/cloudClient';
import { toLocalServices } from '@/core/cloud/localCloud';
import { stripUndefinedDeep } from '@/core/documents/cleanPayload';
import { NO_ANSWER, NO_CONNECTION } from '@/core/messages/errorText';

export interface CallOptions {
  /** `FIREBASE_FUNCTIONS_REGION` when not given. */
  region?: string;
  /** Milliseconds after which the call fails with "functions/deadline-exceeded". */
  timeout?: number;
}

export interface CallableError extends Error {
  /** With the prefix "functions/". */
  code: string;
  details?: unknown;
}

const CODE_PREFIX = 'functions/';

const clients = new Map<string, Functions>();

function functionsIn(region: string): Functions {
  const known = clients.get(region);
  if (known) return known;
  const functions = getFunctions(firebaseApp, region);
  toLocalServices((host, port) => connectFunctionsEmulator(functions, host, port));
  clients.set(region, functions);
  return functions;
}

/**
 * The server's own text. The SDK puts the HTTP status behind it, and a filler of its own where the server gave none.
 * The status 0 is its word for a request that got no answer.
 */
function serverText(message: string): string {
  if (message.endsWith('[0]')) return navigator.onLine ? NO_ANSWER : NO_CONNECTION;
  const text = message.replace(/\s*\[\d+\]$/, '');
  return text.startsWith('Backend error status: ') ? '' : text;
}

/**
 * Calls a function of the server and gives its data. The payload is cleaned with `stripUndefinedDeep`.
 * Rejects with a `CallableError`.
 */
export async function callFunction<TResult>(
  name: string,
  payload: object = {},
  { region = FIREBASE_FUNCTIONS_REGION, timeout }: CallOptions = {},
): Promise<TResult> {
  const call = httpsCallable<object, TResult>(
    functionsIn(region),
    name,
    timeout === undefined ? undefined : { timeout },
  );
  try {
    return (await call(stripUndefinedDeep(payload))).data;
  } catch (error) {
    if (error instanceof FirebaseError) error.message = serverText(error.message);
    throw error;
  }
}

/** Code of a failed call without the prefix "functions/", in lower case; "" for any other error. */
export function callableErrorCode(error: unknown): string {
  const code = (error as { code?: unknown } | null | undefined)?.code;
  return typeof code === 'string' && code.startsWith(CODE_PREFIX)
    ? code.slice(CODE_PREFIX.length).trim().toLowerCase()
    : '';
}
