/**
 * Draws a checkbox whose state is held by the parent. The label wraps the box, so clicking its
 * text toggles it too, and no id is needed.
 */
interface TickFieldProps {
  /** Stands over the box. */
  caption?: string;
  label: string;
  checked: boolean;
  onChange(checked: boolean): void;
}

export function TickField({ caption, label, checked, onChange }: TickFieldProps) {
  return (
    <div className="field">
      {caption ? <span>{caption}</span> : null}
      <div>
        <label className="tick">
          <input
            type="checkbox"
            checked={checked}
            onChange={(event) => onChange(event.target.checked)}
          />
          {label}
        </label>
      </div>
    </div>
  );
}
