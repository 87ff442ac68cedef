import type { DraftFieldsProps } from '@/kpi/dashboard/payroll/incentives/IncentiveForm';
import {
  INCENTIVE_COLOR_THEMES,
  INCENTIVE_ICONS,
} from '@/kpi/dashboard/payroll/incentives/incentiveLooks';
import styles from './Incentives.module.css';

export function IncentiveLookFields({ draft, onChange }: DraftFieldsProps) {
  return (
    <>
      <fieldset className="field">
        <legend>ICONO</legend>
        <div className={styles.picks}>
          {[...INCENTIVE_ICONS].map(([iconName, Icon]) => (
            <button
              key={iconName}
              type="button"
              aria-label={iconName}
              aria-pressed={draft.iconName === iconName}
              onClick={() => onChange({ iconName })}
            >
              <Icon size={20} aria-hidden="true" />
            </button>
          ))}
        </div>
      </fieldset>
      <fieldset className="field">
        <legend>COLOR DE LA TARJETA</legend>
        <div className={styles.picks}>
          {INCENTIVE_COLOR_THEMES.map(({ main }, colorTheme) => (
            <button
              key={main}
              type="button"
              title={`Color ${colorTheme + 1}`}
              aria-pressed={draft.colorTheme === colorTheme}
              onClick={() => onChange({ colorTheme })}
            >
              <span style={{ backgroundColor: main }} />
            </button>
          ))}
          <button
            type="button"
            title="Automático"
            aria-pressed={typeof draft.colorTheme !== 'number'}
            onClick={() => onChange({ colorTheme: null })}
          >
            <span>?</span>
          </button>
        </div>
      </fieldset>
    </>
  );
}
