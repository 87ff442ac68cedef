import { expect, test } from 'vitest';
import { underAttemptId } from '@/core/documents/attemptIds';

test('what failed keeps its id when it is sent again; what is stored and other content get new ones', async () => {
  const send = (content: string, isAnswered = true) => {
    let used = '';
    return underAttemptId(content, async (id) => {
      used = id;
      if (!isAnswered) throw new Error();
    }).then(
      () => used,
      () => used,
    );
  };
  const lost = await send('Hola', false);
  const other = await send('Adiós');
  const again = await send('Hola');
  const later = await send('Hola');
  expect(again).toBe(lost);
  expect(new Set([lost, other, later]).size).toBe(3);
});
