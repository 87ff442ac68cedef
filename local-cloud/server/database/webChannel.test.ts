/*
 * Runs `Channels` behind a real HTTP server on a free local port and plays the client with
 * `fetch`. The opening POST yields the channel's id, which the later requests carry as SID. Two
 * messages are sent before the long GET and one after it, and the handler's list shows their
 * order.
 */
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { expect, test } from 'vitest';
import { Channels } from './webChannel';

test('what the client says before its first long request is heard in order', async () => {
  const heard: string[] = [];
  const channels = new Channels((_service, channel) => {
    channel.onMessage = (text) => heard.push(text);
  });
  const server = createServer((request, response) => {
    const { searchParams } = new URL(request.url ?? '/', 'http://cloud');
    channels.answer('Listen', searchParams, request, response);
  });
  await new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve));
  const { port } = server.address() as AddressInfo;
  const say = async (query: string, offset: number, text: string) => {
    const body = new URLSearchParams({ count: '1', ofs: `${offset}`, req0___data__: text });
    const answer = await fetch(`http://127.0.0.1:${port}/?${query}`, { method: 'POST', body });
    return answer.text();
  };

  const id = /"c","(\w+)"/.exec(await say('', 0, 'first'))?.[1];
  await say(`SID=${id}`, 1, 'second');
  const line = await fetch(`http://127.0.0.1:${port}/?SID=${id}&AID=0`);
  // The GET releases the held messages from a timer, so its answer alone doesn't mean that they
  // were heard.
  await expect.poll(() => heard).toEqual(['first', 'second']);
  await say(`SID=${id}`, 2, 'third');
  expect(heard).toEqual(['first', 'second', 'third']);

  await line.body?.cancel();
  channels.stopAll();
  server.close();
});
