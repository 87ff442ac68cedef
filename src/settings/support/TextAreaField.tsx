/*
 * Draws a labelled text area whose text is held by the parent. A generated id ties label and box
 * together, so several can share a page.
 */
import { useId } from 'react';

interface TextAreaFieldProps {
  label: string;
  placeholder: string;
  value: string;
  /** Takes the whole row of a form grid. */
  isWide?: boolean;
  onChange(text: string): void;
}

export function TextAreaField({ label, isWide, onChange, ...area }: TextAreaFieldProps) {
  const id = useId();
  return (
    <div className={isWide ? 'field whole' : 'field'}>
      <label htmlFor={id}>{label}</label>
      <textarea id={id} rows={3} {...area} onChange={(event) => onChange(event.target.value)} />
    </div>
  );
}
