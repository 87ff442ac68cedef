/*
 * Keeps users' notifications in one Firestore collection: streams them to a listener, marks them
 * as read, deletes them and writes new ones. Writers take a text from the notices module, add the
 * recipient and a server time, and store it; a live subscription then brings it to the list.
 * Marking or deleting a single notification is handed off without waiting, while the bulk
 * operations read the matching documents first and await their writes. The backfill compares a
 * user's open tasks with their stored notifications, and a shared map keeps two runs for one user
 * from overlapping.
 */
import {
  collection,
  doc,
  getDocs,
  getDocsFromServer,
  limit,
  onSnapshot,
  orderBy,
  type Query,
  type QueryConstraint,
  query,
  serverTimestamp,
  where,
} from 'firebase/firestore';
import { db } from '@/core/cloud/cloudClient';
import { requireDocumentId } from '@/core/documents/documentIds';
import { snapshotRecords } from '@/core/documents/snapshotRecords';
import {
  type DocumentWrite,
  writeAtomically,
  writeInBatches,
} from '@/core/documents/writeAtomically';
import { writeForLater } from '@/core/documents/writeForLater';
import { sortNewestFirst } from '@/core/lists/sortNewestFirst';
import { distinctTexts } from '@/core/text/trimmedText';
import { readTimestampMillis } from '@/core/time/timestamps';
import { normalizeIdentifier } from '@/core/users/userNames';
import {
  type CrmNotificacion,
  readNotification,
} from '@/supervision/notifications/crmNotificationRecord';
import {
  type AnnouncedActivity,
  type AnnouncedOpportunity,
  type AnnouncedTask,
  activityNotice,
  commentNotice,
  type Notice,
  opportunityNotice,
  type TaskCommentNotice,
  taskNotice,
} from '@/supervision/notifications/notices';
import { readTask, TASKS_COLLECTION } from '@/supervision/tasks/taskRecords';
import { isOpenTaskState } from '@/supervision/tasks/taskVocabulary';

const NOTIFICATIONS = 'crm_notificaciones';
const LATEST = 200;

const notificationDocument = (id: string) => doc(db, NOTIFICATIONS, requireDocumentId(id));
const ofUser = (userId: string, ...more: QueryConstraint[]) =>
  query(collection(db, NOTIFICATIONS), where('userId', '==', userId), ...more);
const unreadOf = (userId: string) => ofUser(userId, where('read', '==', false));

/**
 * Keying by id drops the second copy of a notification that both queries return: lists [a, b] and
 * [b, c] give a, b and c once each.
 */
function mergeNewestFirst(lists: CrmNotificacion[][]): CrmNotificacion[] {
  const byId = new Map(lists.flat().map((notification) => [notification.id, notification]));
  return sortNewestFirst([...byId.values()], ({ createdAt }) => readTimestampMillis(createdAt));
}

/** Live list of the latest 200 and every older unread notification, newest first. Returns the end of the subscription. */
export function subscribeNotifications(
  userId: string,
  onChange: (list: CrmNotificacion[]) => void,
  unreadOnly = false,
): () => void {
  const queries: Query[] = [unreadOf(userId)];
  // Goes in front, so that for an id in both lists the unread query's copy, being later, wins the
  // merge. Ordering by createdAt leaves out documents without that field; the unread query has no
  // such condition.
  if (!unreadOnly) queries.unshift(ofUser(userId, orderBy('createdAt', 'desc'), limit(LATEST)));
  // One slot for each query, at the same index, so a snapshot replaces only its own query's
  // results. Until both have answered, the merged list holds just what has come so far.
  const delivered = queries.map((): CrmNotificacion[] => []);
  const stops = queries.map((question, place) =>
    onSnapshot(
      question,
      (snapshot) => {
        delivered[place] = snapshotRecords(snapshot).map(readNotification);
        onChange(mergeNewestFirst(delivered));
      },
      () => onChange(mergeNewestFirst(delivered.filter((_, other) => other !== place))),
    ),
  );
  // Each listener has to stop, or one would go on calling onChange after the subscriber has left.
  return () => {
    for (const stop of stops) stop();
  };
}

/** The list shows what is stored, so a change that was refused needs no alert. */
const changeForLater = (write: DocumentWrite) =>
  writeForLater([write], (error) => console.warn('[crm_notificaciones]', error));

/**
 * Returns before the write is settled. A failure ends up in the console, so the caller can't react
 * to it.
 */
export function markNotificationRead(notificationId: string): void {
  const document = notificationDocument(notificationId);
  changeForLater({ action: 'update', document, fields: { read: true } });
}

/**
 * Covers what is unread at the moment of the read; whatever arrives later stays unread. Errors
 * reach the caller here, unlike in markNotificationRead.
 */
export async function markAllNotificationsRead(userId: string): Promise<void> {
  const { docs } = await getDocs(unreadOf(userId));
  await writeInBatches(docs, ({ ref }) => ({
    action: 'update',
    document: ref,
    fields: { read: true },
  }));
}

export function deleteNotification(notificationId: string): void {
  changeForLater({ action: 'delete', document: notificationDocument(notificationId) });
}

/**
 * doc() on a collection makes a new id on the device, so each call addresses a document of its
 * own. The server's clock sets createdAt, so the order doesn't hang on the clocks of the devices
 * that write.
 */
const newNotification = (userId: string, notice: Notice): DocumentWrite => ({
  action: 'merge',
  document: doc(collection(db, NOTIFICATIONS)),
  fields: { ...notice, userId, read: false, createdAt: serverTimestamp() },
});

/**
 * An empty userId counts as success without a write; a write that fails rejects.
 */
async function createCrmNotification(userId: string, notice: Notice): Promise<void> {
  if (userId) await writeAtomically([newNotification(userId, notice)]);
}

/** One notification for every distinct assignee. */
export async function notifyTaskAssignees(
  assigneeIds: string[],
  task: AnnouncedTask,
): Promise<void> {
  // Without an id the notification couldn't point to its task, nor could the backfill match it
  // later.
  if (!task.id) return;
  await writeInBatches(distinctTexts(assigneeIds), (userId) =>
    newNotification(userId, taskNotice(task)),
  );
}

/** Does nothing without an owner. */
export function notifyOpportunityAssigned(
  ownerId: string,
  opportunity: AnnouncedOpportunity,
): Promise<void> {
  return createCrmNotification(ownerId, opportunityNotice(opportunity));
}

/** Does nothing without an owner. */
export function notifyActivityScheduled(
  ownerId: string,
  activity: AnnouncedActivity,
): Promise<void> {
  return createCrmNotification(ownerId, activityNotice(activity));
}

/** Notifies every participant but the author; gives the number written and never rejects. */
export async function notifyTaskComment(
  participantIds: string[],
  comment: TaskCommentNotice,
): Promise<number> {
  if (!comment.taskId) return 0;
  // Normalized once; each participant id is lowercased before it is compared with this.
  const author = normalizeIdentifier(comment.autorId);
  let written = 0;
  for (const userId of distinctTexts(participantIds)) {
    if (userId.toLowerCase() === author) continue;
    // Each write stands alone: a failure adds 0 and the loop goes on. With three recipients and
    // one failed write the result is 2.
    written += await createCrmNotification(userId, commentNotice(comment)).then(
      () => 1,
      () => 0,
    );
  }
  return written;
}

/** For all recipients, by the comment's author; never rejects. */
export async function deleteCommentNotifications(
  taskId: string,
  commentId: string,
  authorId: string,
): Promise<void> {
  try {
    // These are the fields that commentNotice fills in, so a change there has to be matched here
    // or the notifications won't be found.
    const { docs } = await getDocs(
      query(
        collection(db, NOTIFICATIONS),
        where('entidadId', '==', taskId),
        where('entidadTipo', '==', 'TAREA'),
        where('tipo', '==', 'COMENTARIO'),
        where('comentarioId', '==', commentId),
        where('autorId', '==', authorId),
      ),
    );
    await writeInBatches(docs, ({ ref }) => ({ action: 'delete', document: ref }));
  } catch {
    // The comment is gone; each recipient can still delete what is left of it.
  }
}

async function writeMissingTaskNotifications(userId: string): Promise<void> {
  // What the device holds may lack notifications, which would then be written again.
  const [tasks, notifications] = await Promise.all([
    getDocsFromServer(
      query(collection(db, TASKS_COLLECTION), where('responsableIds', 'array-contains', userId)),
    ),
    getDocsFromServer(ofUser(userId)),
  ]);
  // Limited to TAREA because entidadId can also hold the id of an opportunity or an activity.
  const known = new Set(
    snapshotRecords(notifications)
      .map(readNotification)
      .filter(({ entidadTipo }) => entidadTipo === 'TAREA')
      .map(({ entidadId }) => entidadId),
  );
  // Closed tasks are passed over even if they were never announced. With open tasks A and B and a
  // notification for A, only B gets one.
  const missing = snapshotRecords(tasks)
    .map(readTask)
    .filter(({ id, estado }) => isOpenTaskState(estado) && !known.has(id));
  await writeInBatches(missing, (task) => newNotification(userId, taskNotice(task)));
}

/**
 * Keyed by the trimmed user id; an entry lasts as long as its run.
 */
const runningBackfills = new Map<string, Promise<void>>();

/** Writes the notifications that the user lacks for open tasks assigned to them; one run at a time, never rejects. */
export async function backfillTaskNotifications(userId: string): Promise<void> {
  const id = userId.trim();
  if (!id) return;
  // A call during a run joins that run's promise. A second read could miss what the first is still
  // writing and store it twice. The entry is cleared after a failure too, so a later call can try
  // again.
  const run =
    runningBackfills.get(id) ??
    writeMissingTaskNotifications(id)
      // The next start makes up for it.
      .catch(() => {})
      .finally(() => runningBackfills.delete(id));
  // Nothing is awaited between the lookup and this line, so no other call can slip in and start a
  // second run.
  runningBackfills.set(id, run);
  await run;
}
