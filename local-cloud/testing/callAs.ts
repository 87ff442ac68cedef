import type { Account, Callable, CallableError, CallableRequest } from '../contract';

/** Answer of an operation to whoever holds the account, or to nobody; a refusal as its code and its sentence. */
export function callAs(
  account: Account | null,
  operation: Callable | undefined,
  data: object,
  project: Pick<CallableRequest, 'db' | 'accounts'>,
): unknown {
  const caller = account && { uid: account.uid, email: account.email, anonymous: false };
  try {
    return operation?.({ data, caller, ...project, now: () => new Date() });
  } catch (error) {
    const { code, message } = error as CallableError;
    return `${code}: ${message}`;
  }
}
