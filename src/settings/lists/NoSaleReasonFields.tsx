/*
 * Lets the user pick an icon and a colour for a no-sale reason and previews the result in a tile.
 * It holds no state: the values come from the draft, a choice goes out through `onChange` as a
 * partial draft, and the next render shows it in both the pickers and the tile.
 */
import { noVentaIconOptions } from '@/controls/noVentaReasons';
import { ColorField } from '@/settings/lists/ColorField';
import { NoSaleReasonTile } from '@/settings/lists/NoSaleReasonTile';
import type { MasterItemDraft } from '@/settings/lists/useMasterListForm';
import styles from './NoSaleReasonFields.module.css';

/** Icon and colour of the button by which a seller gives the reason. */
export function NoSaleReasonFields({
  draft: { name, icon, buttonColor },
  onChange,
}: {
  /**
   * The name serves the preview alone; it is edited in the form around these fields.
   */
  draft: Pick<MasterItemDraft, 'name' | 'icon' | 'buttonColor'>;
  /**
   * Receives just the changed key, so the parent must merge it into the draft and not replace the
   * draft with it.
   */
  onChange(part: Partial<MasterItemDraft>): void;
}) {
  // An icon button counts as pressed when its option value equals the draft's icon; a value
  // outside the options leaves all of them unpressed. A name of spaces trims to nothing and the
  // tile shows "MOTIVO".
  return (
    <section className="layout-section">
      <div>
        <h3>Apariencia del botón</h3>
        <p className="muted">
          {`El vendedor verá el icono en negro sobre fondo blanco; el color se aplicará cuando seleccione el motivo. Hay ${noVentaIconOptions.length} opciones.`}
        </p>
      </div>
      <fieldset className="field">
        <legend>Icono</legend>
        <div className={styles.icons}>
          {noVentaIconOptions.map(({ value, label, Icon }) => (
            <button
              key={value}
              type="button"
              aria-label={label}
              title={label}
              aria-pressed={value === icon}
              onClick={() => onChange({ icon: value })}
            >
              <Icon size={22} strokeWidth={1.9} />
            </button>
          ))}
        </div>
      </fieldset>
      <div className="form-grid">
        <ColorField
          label="Color del botón"
          color={buttonColor}
          onChange={(color) => onChange({ buttonColor: color })}
        />
        <div className="field">
          <span>Vista al seleccionar</span>
          <NoSaleReasonTile icon={icon} color={buttonColor} name={name.trim() || 'MOTIVO'} />
        </div>
      </div>
    </section>
  );
}
