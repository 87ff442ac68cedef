/**
 * Save button that is disabled and reads "Guardando..." while isBusy, so a click then does
 * nothing.
 */
export interface SaveButtonProps {
  label: string;
  isBusy: boolean;
  onSave(): void;
}

export function SaveButton({ label, isBusy, onSave }: SaveButtonProps) {
  return (
    <button type="button" className="btn primary whole" disabled={isBusy} onClick={onSave}>
      {isBusy ? 'Guardando...' : label}
    </button>
  );
}
