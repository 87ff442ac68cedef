/** What a call can be refused with, and the numbers that HTTP and the database's streams use for it. */
const statuses = {
  INVALID_ARGUMENT: { http: 400, stream: 3 },
  NOT_FOUND: { http: 404, stream: 5 },
  ALREADY_EXISTS: { http: 409, stream: 6 },
  PERMISSION_DENIED: { http: 403, stream: 7 },
  RESOURCE_EXHAUSTED: { http: 429, stream: 8 },
  FAILED_PRECONDITION: { http: 400, stream: 9 },
  ABORTED: { http: 409, stream: 10 },
  INTERNAL: { http: 500, stream: 13 },
  UNAVAILABLE: { http: 503, stream: 14 },
  UNAUTHENTICATED: { http: 401, stream: 16 },
} as const;

export type RefusalStatus = keyof typeof statuses;

export const isRefusalStatus = (text: string): text is RefusalStatus =>
  Object.hasOwn(statuses, text);

export class Refusal extends Error {
  constructor(
    readonly status: RefusalStatus,
    message: string,
    readonly details?: unknown,
  ) {
    super(message);
  }
  get httpCode(): number {
    return statuses[this.status].http;
  }
  get streamCode(): number {
    return statuses[this.status].stream;
  }
  /** The body that the SDK reads the refusal from. */
  get answer() {
    return { error: { code: this.httpCode, message: this.message, status: this.status } };
  }
}

export const noPermission = () =>
  new Refusal('PERMISSION_DENIED', 'Missing or insufficient permissions.');

/**
 * Anything else than a refusal is a fault in this server or in a rule: printed here, and answered with a status
 * that the client gives up on, where it would repeat an internal error for ever.
 */
export function toRefusal(error: unknown): Refusal {
  if (error instanceof Refusal) return error;
  console.error(error);
  return new Refusal('INVALID_ARGUMENT', `Fault in the local cloud: ${String(error)}`);
}
