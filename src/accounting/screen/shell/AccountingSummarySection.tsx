import { AUXILIARY_GROUPS, groupBalances } from '@/accounting/screen/auxiliaries/auxiliaryGroups';
import { AnimatedAmount } from '@/accounting/screen/statements/AnimatedAmount';
import type { Books } from '@/accounting/screen/statements/accountBalances';
import { findShownPeriod } from '@/accounting/screen/statements/defaultPeriod';
import { computeResult } from '@/accounting/screen/statements/periodResult';
import { useWorkingMoment } from '@/controls/useWorkingDate';
import { todayBogotaISODate } from '@/core/calendar/bogotaDate';
import { formatCount } from '@/core/formatting/numberFormats';
import styles from './accounting.module.css';

export interface AccountingSummarySectionProps extends Books {
  incidenciasAbiertas: number;
}

const SHOWN_GROUPS = ['CAJA_BANCOS', 'COBRAR', 'PAGAR'] as const;

export function AccountingSummarySection(props: AccountingSummarySectionProps) {
  const { comprobantes, cuentas, periodos, incidenciasAbiertas } = props;
  const period = findShownPeriod('', periodos, todayBogotaISODate(useWorkingMoment()));
  const drafts = comprobantes.filter(({ status }) => status === 'BORRADOR').length;
  const { result } = computeResult(comprobantes, cuentas, period);
  return (
    <section className="layout-stack-md" aria-label="Resumen contable">
      <dl className={styles.tiles}>
        <div>
          <dt>Borradores pendientes</dt>
          <dd>{formatCount(drafts)}</dd>
        </div>
        <div>
          <dt>Incidencias abiertas</dt>
          <dd className={incidenciasAbiertas > 0 ? styles.loss : undefined}>
            {formatCount(incidenciasAbiertas)}
          </dd>
        </div>
      </dl>
      <h2 className={`on-ground ${styles.heading}`}>
        {period ? `Período ${period.id}` : 'Todos los períodos'}
      </h2>
      <dl className={styles.tiles}>
        {SHOWN_GROUPS.map((id) => (
          <div key={id}>
            <dt>{AUXILIARY_GROUPS[id].title}</dt>
            <dd>
              <AnimatedAmount valor={groupBalances(id, comprobantes, cuentas, period).total} />
            </dd>
          </div>
        ))}
        <div>
          <dt>Resultado del periodo</dt>
          <dd className={result < 0 ? styles.loss : styles.gain}>
            <AnimatedAmount valor={result} />
          </dd>
        </div>
      </dl>
      <p className="muted on-ground">Los importes solo incluyen comprobantes contabilizados.</p>
    </section>
  );
}
