import {
  INBOX_COLLECTION,
  inboxDocumentType,
  readStoredInboxRecord,
} from '@/accounting/mailbox/inboxRecord';
import { requirePerson, textOf } from '../access/person';
import type { Callable, Callables, Fields, Transaction } from '../contract';
import { MAILBOX_ADDRESSES } from '../outside/mailAuthorization';
import { invalid, requireId } from './ledger/requestChecks';
import { contentPath, deletedMailPath } from './mailbox/storedMail';
import {
  exchangeAuthorizationCode,
  syncWithStoredToken,
  tellConnection,
} from './mailbox/syncMailbox';
import { readRequest, recordsOf } from './orders/fieldReaders';

const MAILBOXES = {
  electronicInvoiceMailbox: MAILBOX_ADDRESSES.electronica,
  erpMailbox: MAILBOX_ADDRESSES.erp,
};

const attachmentPathsOf = (record: Fields): string[] =>
  recordsOf(record.attachments)
    .map(({ path }) => textOf(path))
    .filter(Boolean);

const getElectronicInvoiceAttachmentDownloadUrl: Callable = ({ data, caller, db }) =>
  db.transaction((tx) => {
    requirePerson(caller, tx).requireAny(['buzon:descargar'], 'abrir adjuntos del Buzón ERP');
    const request = readRequest(data);
    const record = tx.get(`${INBOX_COLLECTION}/${requireId(request.docId, 'Documento')}`);
    if (!record) throw invalid('El documento ya no existe.');
    const path = textOf(request.path);
    if (!attachmentPathsOf(record).includes(path)) {
      throw invalid('El archivo no pertenece a este documento.');
    }
    const file = tx.get(contentPath(path));
    if (!file) throw invalid('El archivo ya no existe.');
    return { contentBase64: file.contentBase64, mimeType: file.mimeType };
  });

function idsToDelete(tx: Transaction, { docIds, documentType }: Fields): string[] {
  if (Array.isArray(docIds)) return docIds.map((id) => requireId(id, 'Documento'));
  if (documentType !== 'SOPORTE' && documentType !== 'ELECTRONICA') {
    throw invalid('Indica qué documentos se eliminan.');
  }
  const typeOf = (fields: Fields) => inboxDocumentType(readStoredInboxRecord(fields), MAILBOXES);
  return tx
    .find(INBOX_COLLECTION)
    .filter(({ fields }) => typeOf(fields) === documentType)
    .map(({ id }) => id);
}

const deleteElectronicInvoiceInboxRecords: Callable = ({ data, caller, db }) =>
  db.transaction((tx) => {
    requirePerson(caller, tx).requireAny(['buzon:limpiar'], 'limpiar la bandeja');
    let deletedRecords = 0;
    for (const id of idsToDelete(tx, readRequest(data))) {
      const record = tx.get(`${INBOX_COLLECTION}/${id}`);
      if (!record) continue;
      for (const path of attachmentPathsOf(record)) tx.delete(contentPath(path));
      tx.delete(`${INBOX_COLLECTION}/${id}`);
      tx.set(deletedMailPath(id), { createdAt: tx.now });
      deletedRecords += 1;
    }
    // Here a record and its files go in one transaction, so none can stay behind.
    return { deletedRecords, failedRecords: 0 };
  });

export const callables: Callables = {
  getGmailOAuthClientId: tellConnection('electronica'),
  getGmailInboxOAuthClientId: tellConnection('erp'),
  syncElectronicInvoicesWithStoredTokenNow: syncWithStoredToken('electronica'),
  syncGmailInboxWithStoredTokenNow: syncWithStoredToken('erp'),
  exchangeGmailAuthorizationCode: exchangeAuthorizationCode('electronica'),
  exchangeGmailInboxAuthorizationCode: exchangeAuthorizationCode('erp'),
  getElectronicInvoiceAttachmentDownloadUrl,
  deleteElectronicInvoiceInboxRecords,
};
