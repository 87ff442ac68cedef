import type { DOMAttributes, SyntheticEvent } from 'react';
import { findSameContact } from '@/clients/contact-field/contactSearch';
import { ClientEditorForm } from '@/clients/editor/ClientEditorForm';
import { guardarCliente } from '@/clients/record/clientSaveService';
import { Modal } from '@/controls/Modal';
import { useIsOpen } from '@/controls/useIsOpen';
import { showErrorAlert, showSuccessAlert, showWarningAlert } from '@/core/messages/alertService';
import type { Cliente } from '@/core/records/cliente';
import styles from './ContactBeneficiaryField.module.css';

/** Above the dialogs that hold forms of their own (--layer-modal). */
const LAYER = 12010;

const keepInside = (event: SyntheticEvent) => event.stopPropagation();

/** React hands the dialog's events on to the form around the field, though the page has them apart. */
const NOTHING_LEAVES: DOMAttributes<HTMLElement> = {
  onBeforeInput: keepInside,
  onBlur: keepInside,
  onChange: keepInside,
  onClick: keepInside,
  onDoubleClick: keepInside,
  onFocus: keepInside,
  onInput: keepInside,
  onInvalid: keepInside,
  onKeyDown: keepInside,
  onKeyUp: keepInside,
  onMouseDown: keepInside,
  onMouseUp: keepInside,
  onPaste: keepInside,
  onPointerDown: keepInside,
  onPointerUp: keepInside,
  onSubmit: keepInside,
  onTouchEnd: keepInside,
  onTouchStart: keepInside,
};

/** Creates a supplier or beneficiary, unless one of the contacts is the same. */
export function NewContactDialog({
  contacts,
  initialName,
  onChoose,
  onClose,
}: {
  contacts: readonly Cliente[];
  initialName: string;
  onChoose(contact: Cliente): void;
  onClose(): void;
}) {
  const isOpen = useIsOpen();

  const chooseKnown = (contact: Cliente): boolean => {
    const known = findSameContact(contacts, contact);
    if (!known) return false;
    onChoose(known);
    showWarningAlert('El contacto ya existe y fue seleccionado.');
    return true;
  };

  const save = async (contact: Cliente): Promise<boolean> => {
    const code = contact.codigo.trim();
    if (!code) return false;
    try {
      await guardarCliente(code, { ...contact, tipo_contacto: 'BENEFICIARIO_PROVEEDOR' });
    } catch {
      showErrorAlert('No se pudo crear el contacto.');
      return false;
    }
    // Whoever closed the dialog meanwhile may have chosen somebody else.
    if (isOpen.current) {
      onChoose({ ...contact, id: code });
      showSuccessAlert('Contacto creado y seleccionado.');
    }
    return true;
  };

  return (
    <div className={styles.aside} {...NOTHING_LEAVES}>
      <Modal
        open
        onClose={onClose}
        maxWidth="1000px"
        maxHeight="80vh"
        mobileFullHeight={false}
        zIndex={LAYER}
      >
        <ClientEditorForm
          isEditing
          isModal
          formMode="CONTACT"
          initialName={initialName}
          takesKnown={chooseKnown}
          onSave={save}
          onClose={onClose}
        />
      </Modal>
    </div>
  );
}
