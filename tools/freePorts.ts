import { createServer } from 'node:net';

/** Free ports on this machine: the wished ones where nobody uses them, others in place of the rest. */
export async function freePorts(count: number, wished: readonly number[] = []): Promise<number[]> {
  const servers = [];
  try {
    for (let index = 0; index < count; index++) {
      servers.push(await listen(wished[index] ?? 0).catch(() => listen(0)));
    }
    return servers.map(({ port }) => port);
  } finally {
    for (const { server } of servers) server.close();
  }
}

async function listen(port: number) {
  const server = createServer();
  await new Promise<void>((resolve, reject) => {
    server.once('error', reject).listen(port, '127.0.0.1', resolve);
  });
  const address = server.address();
  if (!address || typeof address === 'string') throw new Error('No port was given.');
  return { server, port: address.port };
}
