/*
 * Turns the challenge and colour fields of the form into a small figure that follows each edit. It
 * has no state and sends nothing back.
 */
import type { KpiCardForm } from '@/kpi/dashboard/card-builder/kpiCardForm';
import { withAlpha } from '@/kpi/engine/chart/chartColors';
import { kpiUiIcons } from '@/kpi/engine/icons/kpiUiIcons';
import styles from './ChallengeSample.module.css';

/** The challenge as the card will draw it, on fixed figures. */
export function ChallengeSample({ form }: { form: KpiCardForm }) {
  const { cardIconColor: color, challengeTextAlign: alignment, challengeShowValues } = form;
  const isCompact = form.challengeDisplayMode === 'compact';
  // The sample figures are literals that must agree with each other: 62 of 100 is 62% and leaves a
  // gap of 38.
  const values = <span style={{ color: form.targetTextColor }}>62 de 100</span>;
  const percentage = form.challengeShowPercentage && <b style={{ color }}>62%</b>;
  // In compact mode the values take the place of the percentage below the bar; otherwise they
  // stand above it and the percentage stays below. Compact with values off falls back to the
  // percentage, and if that is off too, the bottom row appears only for the gap.
  const reached = isCompact && challengeShowValues ? values : percentage;

  return (
    <figure
      className={styles.sample}
      aria-label="Muestra del reto"
      data-alignment={alignment}
      style={{ backgroundColor: form.cardBgColor, color: form.cardTextColor }}
    >
      <div className={styles.top}>
        <b>{form.challengeTitle.trim() || 'Escribe un título'}</b>
        {form.challengeShowStatus && alignment === 'left' && (
          <span className={styles.status}>{kpiUiIcons.Time} 12 días</span>
        )}
      </div>
      {!isCompact && challengeShowValues && values}
      <div
        className={styles.track}
        style={{ height: form.challengeBarHeight, backgroundColor: withAlpha(color, 0.15) }}
      >
        <div style={{ backgroundColor: color }} />
      </div>
      {(reached || form.challengeShowGap) && (
        <div className={styles.bottom}>
          <span>{reached}</span>
          {form.challengeShowGap && <b style={{ color }}>Falta 38</b>}
        </div>
      )}
    </figure>
  );
}
