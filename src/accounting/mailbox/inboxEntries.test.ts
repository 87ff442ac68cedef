/*
 * Checks the plain functions behind the mailbox list: reading amounts, choosing a total, a
 * document type, a sender's name and the file to show, and filtering. No cloud is needed. The
 * filter cases share one list, built once with `readStoredInboxRecord` and `toInboxEntry`, the
 * same path that the live list takes.
 */
import { expect, test } from 'vitest';
import { findInvoiceFile, shownTypeOf } from '@/accounting/mailbox/inboxAttachments';
import { filterInbox, type InboxFilter, toInboxEntry } from '@/accounting/mailbox/inboxEntries';
import {
  inboxDocumentType,
  readStoredInboxRecord,
  senderDisplayName,
} from '@/accounting/mailbox/inboxRecord';
import { parseLooseAmount, readInboxTotal } from '@/accounting/mailbox/inboxTotal';

/**
 * The type cases write this address in other capitals and with blanks around it, and it still has
 * to match. A record with an empty mailbox must not match the empty ERP address: that case expects
 * null.
 */
const MAILBOXES = { electronicInvoiceMailbox: 'Facturas@a.example', erpMailbox: '' };

// In "1.234,56" the comma has two digits behind it and is the decimal mark. In "1,234" three
// digits follow, so the comma only groups. In "1.234.56" the supposed decimal mark also occurs
// earlier, which gives 0.
test.each([
  ['1.234.567', 1234567],
  ["1'234.567", 1234567],
  ['1.234,56', 1234.56],
  ['1,234.56', 1234.56],
  ['12,5', 12.5],
  ['1,234', 1234],
  ['1.234.56', 0],
  ['1,234,56', 0],
  ['-5', 0],
  ['nada', 0],
])('%s is the amount %d', (text, amount) => {
  expect(parseLooseAmount(text)).toBe(amount);
});

// Labelled sums are searched before bare currency marks, so "valor a pagar 50.000" wins over the
// larger "$9.000.000". "Total: 50" gives 0 because an amount needs at least three characters.
test.each([
  ['what the server read', { total: 5, asuntoCorreo: 'Total 900' }, 5],
  ['the subject', { total: 0, asuntoCorreo: 'Factura 123 Total a pagar: $ 1.190.000' }, 1190000],
  ['the largest label', { snippet: 'Subtotal: $100.000 Total: $119.000' }, 119000],
  ['a label before a larger sum', { snippet: 'Cupo $9.000.000, valor a pagar 50.000' }, 50000],
  ['a currency mark alone', { snippet: 'Pago de COL$ 45.500' }, 45500],
  ['too short', { asuntoCorreo: 'Total: 50' }, 0],
  ['blanks inside', { asuntoCorreo: 'Total 100 200' }, 100200],
  ['a full stop behind the cents', { snippet: 'Total: $119.000,00. Gracias' }, 119000],
  ['a numbered file', { asuntoCorreo: 'Total $ 119.000', attachmentNames: ['20418.pdf'] }, 119000],
])('The total: %s', (_, record, total) => {
  expect(readInboxTotal({ id: 'a', ...record })).toBe(total);
});

// The cases also fix the precedence: a written type beats the XML status, and an image beats the
// mailbox that it came to.
test.each([
  [{ documentType: ' soporte ', extractionStatus: 'XML' }, 'SOPORTE'],
  [{ extractionStatus: 'xml_leido', attachmentNames: ['a.pdf'] }, 'ELECTRONICA'],
  [{ attachmentNames: ['a.pdf', 'b.ZIP'] }, 'ELECTRONICA'],
  [{ attachmentNames: ['a.HEIC'], gmailMailbox: 'facturas@a.example' }, 'SOPORTE'],
  [{ gmailMailbox: ' facturas@A.example' }, 'ELECTRONICA'],
  [{ gmailMailbox: '' }, null],
])('%j is of the type %s', (record, type) => {
  expect(inboxDocumentType(readStoredInboxRecord(record), MAILBOXES)).toBe(type);
});

test.each([
  ['"Molinos, S.A." <a@b.co>', 'Molinos, S.A.'],
  ['Molinos <a@b.co>', 'Molinos'],
  ['Notificaciones <a@b.co>', 'Notificaciones <a@b.co>'],
  ['a@b.co', 'a@b.co'],
  [' ', 'Remitente sin identificar'],
])('The sender %s is shown as %s', (sender, name) => {
  expect(senderDisplayName(sender)).toBe(name);
});

/**
 * "night" falls on September 10 only where local time is more than three hours behind UTC.
 * "damaged" has fields of the wrong kinds and must still become an entry, while "bank" yields null
 * and is dropped by `?? []`.
 */
const entries = [
  { id: 'night', receivedAt: new Date('2026-09-11T03:00Z'), proveedorNombre: 'Química Sol' },
  { id: 'dated', fechaFactura: '2026-09-11', estado: 'REVISADA', attachmentNames: ['a.xml'] },
  { id: 'damaged', estado: 'OTRO', asuntoCorreo: {}, attachmentNames: 7, receivedAt: [] },
  { id: 'bank', remitenteCorreo: 'Banco de Bogotá <a@b.co>' },
].flatMap((record) => toInboxEntry(readStoredInboxRecord(record), MAILBOXES) ?? []);

// A search of one blank is not trimmed. It finds everything because `searchText` has a blank
// between its two halves.
test.each<[Partial<InboxFilter>, string[]]>([
  [{ search: ' ' }, ['night', 'dated', 'damaged']],
  [{ state: 'PENDIENTE' }, ['night']],
  [{ type: 'ELECTRONICA' }, ['dated']],
  [{ end: '2026-09-10' }, ['night']],
  [{ start: '2026-09-11', end: '2026-09-11' }, ['dated']],
  [{ search: 'QUIMICA' }, ['night']],
])('The filter %j finds %j', (filter, ids) => {
  const all = { state: 'TODAS', type: 'TODOS', search: '', start: '', end: '' } as const;
  expect(filterInbox(entries, { ...all, ...filter }).map(({ record }) => record.id)).toEqual(ids);
});

test('The stored PDF is preferred, and nothing that can hold a script is shown as such', () => {
  // The first PDF has no path and can't be fetched, so it is passed over. The last one takes its
  // name from its path, and its ending counts in capitals too.
  const attachments = [{ name: 'a.pdf' }, { name: 'b.xml', path: 'x/b' }, { path: 'x/c.PDF' }];
  expect(findInvoiceFile({ id: 'a', attachments })).toEqual({ name: 'c.PDF', path: 'x/c.PDF' });
  expect(shownTypeOf('Text/XML; charset=utf-8')).toMatch(/^text\/plain/);
  expect(['text/html', 'image/svg+xml', 'application/xhtml+xml'].filter(shownTypeOf)).toEqual([]);
});
