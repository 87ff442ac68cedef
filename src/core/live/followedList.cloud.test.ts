import { doc } from 'firebase/firestore';
import { expect, onTestFinished, test, vi } from 'vitest';
import { db } from '@/core/cloud/cloudClient';
import { followedList, noteDeletion } from '@/core/live/followedList';
import { layOut, removeDocuments, signInWith } from '../../../local-cloud/testing/testProject';

test('A list that was read once follows changes, and loses what was deleted here or elsewhere', async () => {
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] });
  onTestFinished(() => void vi.useRealTimers());
  await signInWith(['crm:ver']);
  await layOut({
    'crm_oportunidades/changed': { titulo: 'Antes', updatedAt: new Date('2025-01-10') },
    'crm_oportunidades/old': { titulo: 'Vieja' },
    'crm_oportunidades/dropped': { titulo: 'Propia' },
    'crm_oportunidades/gone': { titulo: 'Ajena' },
  });
  let titles: string[] = [];
  const read = (stored: unknown) => stored as { id: string; titulo: string };
  const follow = followedList('crm_oportunidades', read);
  const fail = vi.fn();
  onTestFinished(
    follow((rows) => {
      titles = rows.map(({ titulo }) => titulo).sort();
    }, fail),
  );
  await expect.poll(() => titles).toEqual(['Ajena', 'Antes', 'Propia', 'Vieja']);

  await layOut({
    'crm_oportunidades/changed': { titulo: 'Después', updatedAt: new Date() },
    'crm_oportunidades/new': { titulo: 'Nueva', updatedAt: new Date() },
  });
  await expect.poll(() => titles).toEqual(['Ajena', 'Después', 'Nueva', 'Propia', 'Vieja']);

  await removeDocuments('crm_oportunidades/dropped');
  noteDeletion(doc(db, 'crm_oportunidades/dropped'));
  expect(titles).toEqual(['Ajena', 'Después', 'Nueva', 'Vieja']);

  await removeDocuments('crm_oportunidades/gone');
  await expect
    .poll(() => {
      vi.advanceTimersByTime(60_000);
      return titles;
    })
    .toEqual(['Después', 'Nueva', 'Vieja']);
  expect(fail).not.toHaveBeenCalled();
});
