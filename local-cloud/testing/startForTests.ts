import { fork } from 'node:child_process';
import { once } from 'node:events';
import { fileURLToPath } from 'node:url';
import type { TestProject } from 'vitest/node';

declare module 'vitest' {
  interface ProvidedContext {
    /** Base addresses of the local cloud that all tests of a run share. */
    localCloud: { firestore: string; services: string };
  }
}

/** One local cloud for the whole run, in memory and in a process of its own; it ends with this one. */
export default async function startForTests({ provide }: TestProject) {
  const program = fileURLToPath(new URL('../main.ts', import.meta.url));
  const server = fork(program, ['--ports', '0,0', '--control'], {
    cwd: fileURLToPath(new URL('../..', import.meta.url)),
    execArgv: ['--import', 'tsx'],
  });
  const ended = once(server, 'exit');
  const first = await Promise.race([once(server, 'message'), ended.then(() => null)]);
  if (!first) throw new Error('The local cloud did not start.');
  provide('localCloud', first[0]);
  return async () => {
    server.kill();
    await ended;
  };
}
