/*
 * Draws the outer article of a card and hands the definition's width and colours to the stylesheet
 * as custom properties, which the content inside can use.
 */
import type { ComponentProps } from 'react';
import { normalizeGridSpan } from '@/kpi/dashboard/definitions/gridSpan';
import type { SysKpiDefinition } from '@/kpi/dashboard/definitions/sysKpiDefinition';
import { DEFAULT_CARD_COLOR } from '@/kpi/engine/commercialCycle';
import styles from './KpiCard.module.css';

export interface CardSurfaceProps extends Omit<ComponentProps<'article'>, 'style'> {
  kpi: SysKpiDefinition;
}

/** An indicator's place in the grid, in its width and colours. */
export function CardSurface({ kpi, className = '', ...article }: CardSurfaceProps) {
  // The caller's attributes are spread first, so the class list, label and style set here win over
  // them.
  return (
    <article
      {...article}
      className={`card ${styles.card} ${className}`}
      aria-label={kpi.label}
      style={{
        backgroundColor: kpi.cardBgColor || undefined,
        '--span': normalizeGridSpan(kpi.gridSpan),
        '--card-accent': kpi.cardIconColor || DEFAULT_CARD_COLOR,
      }}
    />
  );
}
