/*
 * Finds the service that fits the URL and passes its answer on. A planned refusal strikes before
 * the service works, a lost answer or a delay only afterwards.
 */
import type { IncomingMessage, ServerResponse } from 'node:http';
import type { OutsideService } from '../contract';
import { delayOf, refusalOf } from './failures';
import { readBody } from './httpAnswers';
import type { Project } from './project';
import { Refusal } from './refusal';

/** Answers in place of somebody else's service. */
export async function answerOutside(
  services: readonly OutsideService[],
  project: Project,
  url: URL,
  request: IncomingMessage,
  response: ServerResponse,
): Promise<void> {
  const service = services.find(({ path }) =>
    path.endsWith('*') ? url.pathname.startsWith(path.slice(0, -1)) : url.pathname === path,
  );
  if (!service) throw new Refusal('NOT_FOUND', `Nobody answers ${url.pathname}.`);
  const body = (await readBody(request)).toString();
  const failure = project.failures?.take({
    call: service.path,
    paths: [url.pathname],
    uid: '',
    content: url.search || body,
  });
  if (failure?.how === 'refuse') throw refusalOf(failure);
  const method = request.method ?? 'GET';
  const answer = await service.answer({ url, method, body, db: project.database });
  // The service has done its work by now; the client sees only a broken connection and can't tell
  // whether it happened.
  if (failure?.how === 'loseAnswer') {
    response.destroy();
    return;
  }
  await delayOf(failure ?? null);
  response
    .writeHead(answer.status ?? 200, {
      'Content-Type': answer.contentType ?? 'application/json; charset=utf-8',
    })
    .end(answer.body);
}
