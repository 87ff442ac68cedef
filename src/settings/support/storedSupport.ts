/*
 * Turns raw stored support documents into typed records that lists and rules can use without
 * checking each field again. Every reader pairs the kinds of its fields with fallbacks for missing
 * or damaged ones. The small converters answer `undefined` for a value they do not accept, which
 * leaves the choice of a fallback to the reader. Fields without a fallback here need care from
 * whoever uses them.
 */
import { createRecordReader, listOf, recordOf } from '@/core/documents/fieldKinds';
import type {
  SoporteAdjunto,
  SoporteIncidencia,
  SoporteMensaje,
  SoporteNotificacion,
  SoporteTicket,
} from '@/settings/support/supportRecords';

/**
 * A number becomes text, so 12 reads as "12". Trimming also matters for ids: " me " has to equal
 * "me" when tickets are matched to a user.
 */
const trimmed = (stored: unknown) =>
  typeof stored === 'string' || typeof stored === 'number' ? String(stored).trim() : undefined;
/**
 * Nothing is converted: 0 stays 0, while "3" and NaN are refused.
 */
const count = (stored: unknown) => (Number.isFinite(stored) ? stored : undefined);
/**
 * The text "false" is refused rather than taken as true.
 */
const flag = (stored: unknown) => (typeof stored === 'boolean' ? stored : undefined);

/** Kinds and fallbacks of fields that are trimmed texts, "" when they are missing or damaged. */
const texts = (...fields: string[]) => ({
  kinds: Object.fromEntries(fields.map((field) => [field, trimmed])),
  blanks: Object.fromEntries(fields.map((field) => [field, ''])),
});

const attachmentTexts = texts('id', 'name', 'url');
/**
 * Size and upload time have no fallback, unlike the three texts.
 */
const attachments = listOf(
  recordOf<SoporteAdjunto>(
    { ...attachmentTexts.kinds, sizeBytes: count, uploadedAt: 'moment' },
    attachmentTexts.blanks,
  ),
);

const ticketTexts = texts(
  'requestType',
  'priority',
  'module',
  'subject',
  'description',
  'steps',
  'expectedResult',
  'actualResult',
  'impactScope',
  'relatedReference',
  'evidenceUrl',
  'contactEmail',
  'status',
  'reporterId',
  'reporterName',
  'diagnosticsText',
);
/**
 * The assignee, the note, the known issue, the count and the moments are given no fallback. An
 * absent list of attachments becomes an empty one.
 */
export const readStoredTicket = createRecordReader<SoporteTicket>(
  {
    ...ticketTexts.kinds,
    attachments,
    attachmentCount: count,
    assignedToId: trimmed,
    assignedToName: trimmed,
    resolutionNote: trimmed,
    knownIssueId: trimmed,
    slaDueAt: 'moment',
    createdAt: 'moment',
    lastCommentAt: 'moment',
    updatedAt: 'moment',
    resolvedAt: 'moment',
  },
  { ...ticketTexts.blanks, attachments: [] },
);

const messageTexts = texts('text', 'kind', 'createdByName');
export const readStoredMessage = createRecordReader<SoporteMensaje>(
  { ...messageTexts.kinds, attachments, isInternal: flag, createdAt: 'moment' },
  // The reporter's query finds no message without the mark.
  { ...messageTexts.blanks, attachments: [], isInternal: true },
);

const notificationTexts = texts('type', 'title', 'body');
/**
 * Without a usable mark a notification counts as unread, so it is not passed over.
 */
export const readStoredNotification = createRecordReader<SoporteNotificacion>(
  { ...notificationTexts.kinds, isRead: flag, createdAt: 'moment' },
  { ...notificationTexts.blanks, isRead: false },
);

const incidentTexts = texts('title', 'summary', 'workaround', 'module', 'status');
/**
 * An incident without a usable mark counts as active.
 */
export const readStoredIncident = createRecordReader<SoporteIncidencia>(
  { ...incidentTexts.kinds, active: flag, createdAt: 'moment', updatedAt: 'moment' },
  { ...incidentTexts.blanks, active: true },
);
