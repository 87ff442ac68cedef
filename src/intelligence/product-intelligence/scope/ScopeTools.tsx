/*
 * Offers the controls that narrow the sales to one route or zone: buttons or a switch for the
 * mode, a select for the route or zone itself, and a banner that names the one in force. None of
 * them holds state. The first three read the `ScopeChoice` they are given and report back through
 * its `setMode` and `select`, so they agree only when they are given the same choice.
 */
import { Map as MapIcon, Route, X } from 'lucide-react';
import styles from '../HistorialProductos.module.css';
import type { SalesScope } from './salesScope';
import type { ScopeChoice } from './useSalesScope';

/**
 * `other` is the mode that `ScopeSwitch` changes to, so the two entries must point at each other;
 * `as const` keeps it a mode for `setMode` instead of any string.
 */
const MODES = {
  ROUTES_CLOSED: { name: 'Rutas creadas', word: 'Rutas', Icon: Route, other: 'ZONES_REAL' },
  ZONES_REAL: { name: 'Zonas reales', word: 'Zonas', Icon: MapIcon, other: 'ROUTES_CLOSED' },
} as const;

const SWITCH_NAME = 'Cambiar entre rutas y zonas';

/** A button for each mode. */
export function ScopeModes({ choice }: { choice: ScopeChoice }) {
  // Pressing the button of the current mode keeps the selection, as `useScopeChoice` clears it
  // only when the mode changes.
  return (['ROUTES_CLOSED', 'ZONES_REAL'] as const).map((mode) => {
    const { name, Icon } = MODES[mode];
    return (
      <button
        key={mode}
        className={mode === choice.mode ? 'btn small secondary' : 'btn small'}
        type="button"
        aria-pressed={mode === choice.mode}
        onClick={() => choice.setMode(mode)}
      >
        <Icon aria-hidden="true" />
        {name}
      </button>
    );
  });
}

/** One button that tells the mode and changes it. */
export function ScopeSwitch({ choice, isNarrow }: { choice: ScopeChoice; isNarrow: boolean }) {
  // When narrow, the icon stands alone and `aria-label` still names the button.
  const { word, Icon, other } = MODES[choice.mode];
  return (
    <button
      className="btn small"
      type="button"
      title={SWITCH_NAME}
      aria-label={SWITCH_NAME}
      onClick={() => choice.setMode(other)}
    >
      <Icon aria-hidden="true" />
      {isNarrow ? null : word}
    </button>
  );
}

export function ScopeSelect({ choice }: { choice: ScopeChoice }) {
  // The empty value means all orders and is listed under the name of the mode, so choosing it
  // lifts the filter.
  return (
    <select
      className={styles.scope}
      aria-label="Ruta o zona"
      data-chosen={Boolean(choice.selectionId)}
      value={choice.selectionId}
      onChange={({ target }) => choice.select(target.value)}
    >
      <option value="">{MODES[choice.mode].name}</option>
      {choice.options.map(({ id, name }) => (
        <option key={id} value={id}>
          {name}
        </option>
      ))}
    </select>
  );
}

export interface ScopeBannerProps {
  /**
   * `wholeScope` has a null banner, so the caller has to check for one before drawing this.
   */
  banner: NonNullable<SalesScope['banner']>;
  /** False while the orders that it counts are loading. */
  showsCounts: boolean;
  onClear(): void;
}

export function ScopeBanner({ banner, showsCounts, onClear }: ScopeBannerProps) {
  return (
    <div className={styles.banner}>
      <p>
        <strong>{`${banner.kind}: ${banner.title}`}</strong>
        {showsCounts ? <small>{banner.subtitle}</small> : null}
      </p>
      <button className="btn small" type="button" onClick={() => onClear()}>
        <X aria-hidden="true" />
        Quitar filtro
      </button>
    </div>
  );
}
