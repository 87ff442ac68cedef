/*
 * Lets somebody pick an icon from the fixed choices and a colour from the list that the caller
 * passes. It keeps no state: a click reports the change, and the pressed button moves when new
 * props arrive.
 */
import { CrmIcon } from '@/supervision/crm/CrmIcon';
import { CRM_ICON_CHOICES } from '@/supervision/crm/crmIconChoices';
import styles from './crmControls.module.css';

export interface IconAndColorFieldProps {
  icon: string;
  color: string;
  colors: readonly string[];
  /**
   * Each call carries one of the two values, so the caller must merge it into what it holds rather
   * than replace both.
   */
  onChange(change: { icon: string } | { color: string }): void;
}

/**
 * The chosen colour tints only the chosen icon; the others stay grey. A value outside the choices
 * leaves no button pressed.
 */
export function IconAndColorField({ icon, color, colors, onChange }: IconAndColorFieldProps) {
  return (
    <fieldset className="field whole">
      <legend>Icono y Color</legend>
      <div className={styles.icons}>
        {CRM_ICON_CHOICES.map(({ name, label }) => (
          <button
            key={name}
            className="icon-btn"
            type="button"
            title={label}
            aria-pressed={name === icon}
            onClick={() => onChange({ icon: name })}
          >
            <CrmIcon name={name} size={16} color={name === icon ? color : '#94A3B8'} />
          </button>
        ))}
      </div>
      <div className={styles.swatches}>
        {colors.map((swatch) => (
          <button
            key={swatch}
            className="reach"
            type="button"
            style={{ '--tone': swatch }}
            aria-label={`Color ${swatch}`}
            aria-pressed={swatch === color}
            onClick={() => onChange({ color: swatch })}
          />
        ))}
      </div>
    </fieldset>
  );
}
