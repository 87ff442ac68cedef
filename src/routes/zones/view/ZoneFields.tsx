import type { ZoneEditing } from '@/routes/zones/useZoneEditing';
import styles from './Zones.module.css';

export interface ZoneFieldsProps {
  editing: ZoneEditing;
  nameLabel: string;
  colorLabel: string;
}

export function ZoneFields({
  editing: { name, color, edit },
  nameLabel,
  colorLabel,
}: ZoneFieldsProps) {
  return (
    <div className={styles.fields}>
      <label className="field">
        <span>{nameLabel}</span>
        <input
          className="input"
          placeholder="Ej: Zona Norte"
          value={name}
          onChange={({ target }) => edit({ name: target.value })}
        />
      </label>
      <label className="field">
        <span>{colorLabel}</span>
        <input
          type="color"
          className={styles.color}
          value={color}
          onChange={({ target }) => edit({ color: target.value })}
        />
      </label>
    </div>
  );
}
