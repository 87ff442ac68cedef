/*
 * Checks that the data file outlives a killed process and is held by one cloud at a time. A real
 * child process writes until it is killed, then a cloud in this process opens the same file and
 * compares what it finds with what was confirmed. It is stopped in turn, and a third one checks
 * that an account and its password were kept. The steps build on each other through that one file.
 */
import { fork } from 'node:child_process';
import { once } from 'node:events';
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterAll, expect, test } from 'vitest';
import { startLocalCloud } from './startLocalCloud';

const folder = mkdtempSync(join(tmpdir(), 'local-cloud-'));
/**
 * The folder with spaces doesn't exist yet, so opening the file has to create it.
 */
const file = join(folder, 'datos con espacios', 'cloud.db');
afterAll(() => rmSync(folder, { recursive: true }));
const rootOf = (project: string) => `projects/${project}/databases/(default)/documents`;

test('killed while it writes, it starts again with all that it had confirmed', async () => {
  const server = fork('local-cloud/main.ts', ['--ports', '0', '--open', '--file', file], {
    execArgv: ['--import', 'tsx'],
  });
  // The child's first message carries the address of its services; port 0 lets the system choose a
  // free one.
  const [{ services }] = await once(server, 'message');
  let confirmed = 0;
  // Each commit writes document n and deletes n - 1, so exactly one document is left after any
  // whole commit. Half a commit would show as two documents or none.
  const commit = async (n: number) => {
    const write = {
      update: { name: `${rootOf('p')}/c/${n}`, fields: { n: { integerValue: String(n) } } },
    };
    const address = `${services}/v1/${rootOf('p')}:commit`;
    const answer = await fetch(address, {
      method: 'POST',
      body: JSON.stringify({ writes: [write, { delete: `${rootOf('p')}/c/${n - 1}` }] }),
    });
    return (await answer.json()).commitTime as string;
  };
  let lastTime = '';
  const writing = (async () => {
    for (;;) {
      lastTime = await commit(confirmed + 1);
      // Counted only once the answer has been read, so `confirmed` never runs ahead of what the
      // server has promised.
      confirmed++;
      // The loop goes on after the kill and ends only when a request fails, which is the rejection
      // expected below.
      if (confirmed === 50) server.kill('SIGKILL');
    }
  })();
  await expect(writing).rejects.toThrow();

  const again = await startLocalCloud({ file, access: 'open', callables: {}, outside: [] });
  const { documents, accounts } = again.project('p');
  const kept = [...documents.documentsOf('c')].map(({ id }) => Number(id));
  // The one under way when it was killed may have been written without its answer.
  expect([[confirmed], [confirmed + 1]]).toContainEqual(kept);
  // The clock counts microseconds and must go on after the last confirmed commit, even in a new
  // process.
  expect(documents.clock.now()).toBeGreaterThan(Date.parse(lastTime) * 1000);

  // `again` still has the file open at this point.
  await expect(startLocalCloud({ file })).rejects.toThrow('in use by another local cloud');
  accounts.create('ana@tienda.co', 'secreto1');
  await accounts.settled();
  await again.stop();
  const third = await startLocalCloud({ file, access: 'open', callables: {}, outside: [] });
  // Capitals in the address make no difference.
  expect(await third.project('p').accounts.hasPassword('ANA@tienda.co', 'secreto1')).toBe(true);
  // The same address is unknown in another project, though both lie in one file.
  expect(await third.project('otro').accounts.hasPassword('ana@tienda.co', 'secreto1')).toBe(false);
  await third.stop();
});
