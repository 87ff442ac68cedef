import { type ReactNode, useId } from 'react';
import { Modal } from '@/controls/Modal';

export interface RuleDialogFrameProps {
  title: string;
  saveLabel: string;
  onSave(): void;
  onClose(): void;
  children: ReactNode;
}

/** A small form over the rules; Enter in a field takes it. */
export function RuleDialogFrame({
  title,
  saveLabel,
  onSave,
  onClose,
  children,
}: RuleDialogFrameProps) {
  const formId = useId();
  const footer = (
    <>
      <button className="btn" type="button" onClick={onClose}>
        Cancelar
      </button>
      <button className="btn primary" type="submit" form={formId}>
        {saveLabel}
      </button>
    </>
  );
  return (
    <Modal
      open
      title={title}
      onClose={onClose}
      maxWidth="500px"
      mobileFullHeight={false}
      footer={footer}
    >
      <form
        id={formId}
        className="layout-section"
        onSubmit={(event) => {
          event.preventDefault();
          onSave();
        }}
      >
        {children}
      </form>
    </Modal>
  );
}
