/*
 * Puts the caller's fields into an open modal and passes the title, subtitle, width and close
 * handler straight on to it.
 */
import { type ReactNode, useId } from 'react';
import { Modal } from '@/controls/Modal';

export interface FormDialogProps {
  title: string;
  subtitle?: string;
  /** CSS length. */
  maxWidth: string;
  submitLabel: string;
  /**
   * While true the submit button is disabled, so a second click can't send the form again.
   */
  isBusy: boolean;
  onSubmit(): void;
  onClose(): void;
  children: ReactNode;
}

/** A dialog of fields in two columns, with one button that saves. */
export function FormDialog({
  submitLabel,
  isBusy,
  onSubmit,
  children,
  ...dialog
}: FormDialogProps) {
  // The button sits in the modal's footer, outside the form element, and submits it only through
  // this shared id.
  const formId = useId();
  return (
    <Modal
      open
      {...dialog}
      footer={
        <button className="btn primary whole" type="submit" form={formId} disabled={isBusy}>
          {submitLabel}
        </button>
      }
    >
      <form
        id={formId}
        className="form-grid"
        noValidate
        onSubmit={(event) => {
          // Otherwise the browser would submit the form itself and load the page anew.
          event.preventDefault();
          onSubmit();
        }}
      >
        {children}
      </form>
    </Modal>
  );
}
