/*
 * Supplies the mailbox view with its actions on records: changing a state, opening the invoice,
 * deleting one record or all of a type. Each action checks its right first and reports by an
 * alert, so callers get neither a result nor an error. Two ids in the hook's state tell which row
 * is being worked on.
 */
import { useState } from 'react';
import { openWaitingWindow, showAttachment } from '@/accounting/mailbox/attachmentWindow';
import { findInvoiceFile } from '@/accounting/mailbox/inboxAttachments';
import {
  type FacturaElectronicaInbox,
  INBOX_STATES,
  type InboxDocumentType,
  type InboxState,
} from '@/accounting/mailbox/inboxRecord';
import { deleteInboxRecords, saveInboxState } from '@/accounting/mailbox/inboxService';
import { alertAndLog } from '@/controls/useAction';
import { confirmAction, showErrorAlert, showSuccessAlert } from '@/core/messages/alertService';
import { getErrorText } from '@/core/messages/errorText';

export interface MailboxRights {
  maySync: boolean;
  mayReview: boolean;
  mayDiscard: boolean;
  mayOpen: boolean;
  mayClean: boolean;
}

/**
 * The methods return before their work is done; the ids below show the progress.
 */
export interface InboxActions {
  /** Ids of the rows that are being written and opened; "" for none. */
  busyId: string;
  openingId: string;
  setInboxState(record: FacturaElectronicaInbox, state: InboxState): void;
  openInboxAttachment(record: FacturaElectronicaInbox): void;
  deleteInboxRecord(record: FacturaElectronicaInbox): void;
  clearInboxByType(type: InboxDocumentType): void;
}

export const TYPE_LABELS: Record<InboxDocumentType, string> = {
  SOPORTE: 'Soportes',
  ELECTRONICA: 'Electrónicas',
};

/**
 * Builds a handler for a rejected promise, so it is called with its text at once and with the
 * error later.
 */
const failure = (text: string) => alertAndLog(text, 'Buzón ERP:');

/**
 * A call that succeeds may still have deleted nothing, because the record was gone or its files
 * couldn't be removed. Both cases share one message; a failed call is left to the caller.
 */
async function deleteOne(id: string): Promise<void> {
  const { deletedRecords } = await deleteInboxRecords({ docIds: [id] });
  if (deletedRecords === 1) showSuccessAlert('Documento eliminado del buzón y de Storage.');
  else showErrorAlert('El documento ya no existe o no se pudo eliminar de Storage.');
}

async function deleteOfType(documentType: InboxDocumentType): Promise<void> {
  const { deletedRecords, failedRecords } = await deleteInboxRecords({ documentType });
  // Failures are looked at first because a run can succeed in part: with 5 deleted and 2 kept, the
  // user has to hear both numbers.
  if (failedRecords > 0) {
    showErrorAlert(
      `Se eliminaron ${deletedRecords} registros, pero ${failedRecords} conservaron sus datos porque Storage no pudo limpiarlos.`,
    );
  } else {
    showSuccessAlert(
      `${TYPE_LABELS[documentType]} eliminadas del buzón y de Storage: ${deletedRecords}.`,
    );
  }
}

/** `reviewer` is the name that a review is signed with. The list itself changes through its live query. */
export function useInboxActions(rights: MailboxRights, reviewer: string): InboxActions {
  const [busyId, setBusyId] = useState('');
  const [openingId, setOpeningId] = useState('');

  const setInboxState: InboxActions['setInboxState'] = (record, state) => {
    const isDiscard = state === 'DESCARTADA';
    // Only discarding has a right of its own. Setting any other state, also back to pending, takes
    // the right to review.
    if (!(isDiscard ? rights.mayDiscard : rights.mayReview)) {
      const what = isDiscard ? 'descartar' : 'revisar';
      return showErrorAlert(`No tienes permiso para ${what} documentos del Buzón ERP.`);
    }
    setBusyId(record.id);
    // The failure handler settles the promise, so the step after it clears `busyId` in either
    // case.
    saveInboxState(record, state, reviewer)
      .then(
        () => showSuccessAlert(`Factura marcada como ${INBOX_STATES[state].label.toLowerCase()}.`),
        failure('No se pudo actualizar la factura.'),
      )
      .then(() => setBusyId(''));
  };

  const openInboxAttachment: InboxActions['openInboxAttachment'] = (record) => {
    if (!rights.mayOpen) {
      return showErrorAlert('No tienes permiso para abrir adjuntos del Buzón ERP.');
    }
    // The file is looked up before a window is opened, so a record without one leaves no empty
    // window behind.
    const file = findInvoiceFile(record);
    if (!file) {
      return showErrorAlert('Este registro no tiene una factura disponible para visualizar.');
    }
    // Opened within the press itself: browsers tend to block a window that is opened only after
    // waiting for the download. `showAttachment` then gets this window to fill.
    const waiting = openWaitingWindow();
    if (!waiting) {
      return showErrorAlert(
        'El navegador bloqueó la nueva ventana. Permite ventanas emergentes para ver la factura.',
      );
    }
    setOpeningId(record.id);
    showAttachment(waiting, record.id, file)
      .catch((error) => {
        // Without this the waiting window would stay open with nothing to show.
        waiting.close();
        showErrorAlert(`No se pudo abrir: ${getErrorText(error)}`);
      })
      .then(() => setOpeningId(''));
  };

  const deleteInboxRecord: InboxActions['deleteInboxRecord'] = ({ id }) => {
    if (!rights.mayClean) {
      return showErrorAlert('No tienes permiso para eliminar facturas de la bandeja.');
    }
    // Nothing is deleted or marked as busy until the user confirms.
    confirmAction(
      '¿Eliminar este documento y sus archivos guardados?\n\nEsta acción es permanente.',
      async () => {
        setBusyId(id);
        // The error is handled here so that the next line runs after a failure too; otherwise the
        // row would stay busy.
        await deleteOne(id).catch(failure('No se pudo eliminar el documento ni sus archivos.'));
        setBusyId('');
      },
    );
  };

  const clearInboxByType: InboxActions['clearInboxByType'] = (type) => {
    if (!rights.mayClean) return showErrorAlert('No tienes permiso para limpiar la bandeja.');
    const label = TYPE_LABELS[type];
    // No row is marked as busy, since this concerns a whole type. The deletion also reaches
    // records that a filter currently hides, because only the type is sent.
    confirmAction(
      `¿Borrar todos los documentos de tipo ${label} y sus archivos?\n\nSe eliminarán de forma permanente los pendientes, revisados y descartados de este tipo. El otro tipo de documento no se eliminará.`,
      () =>
        deleteOfType(type).catch(
          failure(`No se pudieron eliminar los documentos de tipo ${label.toLowerCase()}.`),
        ),
    );
  };

  return {
    busyId,
    openingId,
    setInboxState,
    openInboxAttachment,
    deleteInboxRecord,
    clearInboxByType,
  };
}
