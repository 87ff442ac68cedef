/*
 * Presses the support desk's buttons against a test cloud and compares what ends up stored: the
 * ticket, its messages and its alerts. `atDesk` lays out a ticket, signs somebody in with the
 * permissions under test and returns helpers bound to that ticket. Each test uses a ticket id of
 * its own, because alerts of different tickets share one collection. Whoever signed in last
 * decides what the cloud allows.
 */
import { doc, getDoc, updateDoc } from 'firebase/firestore';
import { ref, uploadBytes } from 'firebase/storage';
import { expect, test } from 'vitest';
import { storage } from '@/core/cloud/fileStorage';
import type { PermissionId } from '@/core/permissions/permissionCatalog';
import {
  postTicketComment,
  publishKnownIssue,
  reopenTicket,
  resolveTicket,
  saveTicketFlow,
} from '@/settings/support/desk/deskService';
import { ticketsCollection } from '@/settings/support/supportCollections';
import { SUPPORT_MAX_FILE_BYTES } from '@/settings/support/supportVocabulary';
import {
  fail,
  layOut,
  signInWith,
  stored,
  storedIn,
} from '../../../local-cloud/testing/testProject';

/**
 * Compared as a subset, so the code counts and not the wording. Storage reports a refusal under
 * another code.
 */
const REFUSED = { code: 'permission-denied' };

/** A new ticket of Rita's, and somebody at the desk who presses buttons on it. */
async function atDesk(ticketId: string, keys: PermissionId[], fields = {}) {
  const path = `soporte_tickets/${ticketId}`;
  await layOut({
    [path]: {
      subject: 'Mapa',
      status: 'ABIERTO',
      priority: 'Media',
      reporterId: 'rita',
      ...fields,
    },
  });
  // Everyone may view; a test adds just the permissions it is about. The returned id becomes the
  // actor's, so a stored assignee can be compared with it.
  const { id } = await signInWith(['soporte:ver', 'ajustes:ver', ...keys]);
  const actor = { id, name: 'Eva', role: 'mesa' };
  return {
    actor,
    path,
    // The same letter is the same attempt: `press('a')` on ticket `flow` gives `flow-a` both
    // times, and a repeat finds the documents named after it. Another action needs another letter,
    // or it would pass for a repeat.
    press: (name: string) => ({ id: `${ticketId}-${name}`, ticketId, actor }),
    messages: async () => (await storedIn(`${path}/mensajes`)).map(({ text }) => text),
    // A team alert has an empty recipient, so its audience is shown instead, as in `KNOWN_ISSUE
    // SUPPORT_TEAM`.
    alerts: async () =>
      (await storedIn('soporte_notificaciones'))
        .filter((alert) => alert.ticketId === ticketId)
        .map(({ type, recipientUserId, audience }) => `${type} ${recipientUserId || audience}`),
  };
}

test('a flow save leaves an assignee who stays alone, and a repeat writes nothing', async () => {
  const { path, press, messages, alerts } = await atDesk('flow', ['soporte:gestionar'], {
    assignedToId: 'gone',
    assignedToName: 'Ida',
  });
  const flow = { status: 'EN_PROCESO', priority: 'Alta' };
  await saveTicketFlow(press('a'), flow, '');
  // Without the repeat check this would store a second message and a second alert; the lists below
  // expect one of each.
  await saveTicketFlow(press('a'), flow, '');
  expect(await stored(path)).toMatchObject({
    ...flow,
    assignedToId: 'gone',
    assignedToName: 'Ida',
  });
  expect(await messages()).toEqual(['Estado: ABIERTO -> EN_PROCESO | Prioridad: Media -> Alta']);
  expect(await alerts()).toEqual(['STATUS rita']);
});

test('a flow save keeps the resolution that came before it', async () => {
  const { actor, path, press } = await atDesk('late', ['soporte:gestionar', 'soporte:resolver']);
  await resolveTicket(press('a'), 'Listo');
  // Names no status and no assignee, so both must survive from the resolution.
  await saveTicketFlow(press('b'), { priority: 'Baja' }, '');
  expect(await stored(path)).toMatchObject({
    status: 'RESUELTO',
    priority: 'Baja',
    assignedToId: actor.id,
    assignedToName: 'Eva',
  });
});

test('the cloud refuses a whole action that lacks its right', async () => {
  const { press, messages, alerts } = await atDesk('rights', ['soporte:gestionar']);
  // Status and priority equal the stored ones, so the assignee is the only change that can be
  // refused.
  const flow = { status: 'ABIERTO', priority: 'Media', assignedToId: 'eva' };
  await expect(saveTicketFlow(press('a'), flow, 'Eva')).rejects.toMatchObject(REFUSED);
  await expect(resolveTicket(press('b'), 'Listo')).rejects.toMatchObject(REFUSED);
  // A refused transaction leaves neither a message nor an alert behind.
  expect([await messages(), await alerts()]).toEqual([[], []]);
});

test('who may only resolve takes over an unassigned ticket, and cannot reopen it', async () => {
  const { actor, path, press, alerts } = await atDesk('resolve', ['soporte:resolver']);
  await resolveTicket(press('a'), 'Listo');
  expect(await stored(path)).toMatchObject({ status: 'RESUELTO', assignedToId: actor.id });
  expect(await alerts()).toEqual(['RESOLVED rita']);
  await expect(reopenTicket(press('b'))).rejects.toMatchObject(REFUSED);
});

test('a comment goes on past a failed file, and its repeat tells what was really stored', async () => {
  // Rita is reporter and assignee at once, yet gets a single COMMENT alert.
  const { path, press, alerts } = await atDesk('files', [], { assignedToId: 'rita' });
  const comment = {
    text: ' ',
    files: [new File(['1'], 'a ñ.txt'), new File(['2'], 'b.txt')],
    isInternal: false,
  };
  await fail({ call: 'file', how: 'refuse', status: 'PERMISSION_DENIED' });
  expect(await postTicketComment(press('a'), comment)).toEqual(['a-n.txt']);
  // The stored message decides the answer: it holds only `b.txt`, so the first file is still
  // reported missing, whatever became of its second upload.
  expect(await postTicketComment(press('a'), comment)).toEqual(['a-n.txt']);
  expect(await storedIn(`${path}/mensajes`)).toMatchObject([
    { isInternal: false, attachments: [{ name: 'b.txt', scope: 'MESSAGE' }] },
  ]);
  // An internal comment adds no alert for Rita, so the list keeps its one entry.
  await postTicketComment(press('b'), { text: 'Ojo', files: [], isInternal: true });
  expect(await alerts()).toEqual(['COMMENT rita']);
});

test('two publications from one ticket make one incident', async () => {
  // The ticket points to an incident that was not laid out, so the first publication has to create
  // one, named `issue-a` after its attempt; the second finds it through the ticket and updates it.
  const { path, press, alerts } = await atDesk('issue', [], { knownIssueId: 'deleted' });
  const form = {
    status: 'MITIGADO',
    title: ' Mapa ',
    summary: 'Lento',
    workaround: '',
    active: true,
  };
  await publishKnownIssue(press('a'), form);
  await publishKnownIssue(press('b'), { ...form, summary: 'Muy lento' });
  expect(await storedIn('soporte_incidencias')).toMatchObject([
    { title: 'Mapa', summary: 'Muy lento', module: 'General' },
  ]);
  expect(await stored(path)).toMatchObject({ knownIssueId: 'issue-a' });
  expect(await alerts()).toEqual(['KNOWN_ISSUE SUPPORT_TEAM', 'KNOWN_ISSUE SUPPORT_TEAM']);
});

test('a reporter sets no status and uploads no more than 15 MB; a seller reads no ticket', async () => {
  await atDesk('closed', []);
  const ticket = doc(ticketsCollection(), 'closed');
  // Writes directly, past the service, so that the refusal comes from the cloud's own rules.
  await expect(updateDoc(ticket, { status: 'CERRADO' })).rejects.toMatchObject(REFUSED);
  // One byte over the limit: 15,728,641.
  const tooLarge = new Uint8Array(SUPPORT_MAX_FILE_BYTES + 1);
  await expect(
    uploadBytes(ref(storage, 'support/closed/ticket/a'), tooLarge),
  ).rejects.toMatchObject({ code: 'storage/unauthorized' });
  await signInWith(['pedidos:crear']);
  await expect(getDoc(ticket)).rejects.toMatchObject(REFUSED);
});
