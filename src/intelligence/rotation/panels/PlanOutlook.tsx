import { OctagonAlert, ShieldCheck, TriangleAlert } from 'lucide-react';
import look from '@/clients/intelligence/InteligenciaClientes.module.css';
import { formatCOP } from '@/core/formatting/money';
import { FigureCards } from '@/intelligence/shared/FigureCards';
import type { RotationPlan } from '../plan/rotationRecords';
import styles from '../RotationAssistant.module.css';
import { formatQuantity, formatSellGoal, formatUnits } from '../rotationFormats';

const measured = (figure: number | null, unit: string, otherwise = 'N/D') =>
  figure === null ? otherwise : `${formatQuantity(figure)} ${unit}`;

/** What the purchase costs and returns, and how long that takes. */
export function PlanFigures({ plan, quantity }: { plan: RotationPlan; quantity: number }) {
  const whose = plan.targetWindowMode === 'MANUAL' ? 'Meta manual' : 'Sistema sugiere';
  return (
    <FigureCards
      figures={[
        {
          label: 'Inversion',
          value: formatCOP(plan.investment),
          note: `${formatQuantity(quantity)} unidades + gasto extra`,
        },
        {
          label: 'Ingreso esperado',
          value: formatCOP(plan.projectedRevenue),
          note: 'Si vendes toda la compra al precio indicado',
        },
        {
          label: 'Utilidad esperada',
          value: formatCOP(plan.grossProfit),
          note: `ROI aprox. ${formatQuantity(plan.roiPercent)}%`,
          tone: plan.grossProfit < 0 ? 'falling' : undefined,
        },
        {
          label: 'Recuperas caja',
          value: measured(plan.cashRecoveryDays, 'dias'),
          note: measured(
            plan.cashRecoveryUnits,
            'unidades para recuperar',
            'Sin demanda suficiente',
          ),
        },
        {
          label: 'Venta estimada',
          value: measured(plan.selloutDays, 'dias'),
          note: `${whose} ${plan.targetSellWindowDays} dias | ${formatUnits(plan.requiredDailyUnits)}/dia meta`,
        },
        {
          label: 'Cobertura compra',
          value: measured(plan.demandCoverageMonths, 'meses'),
          note: `${plan.recentBuyers} compradores recientes de este SKU`,
        },
      ]}
    />
  );
}

const RISKS = {
  ALTO: { tint: look.danger, Icon: OctagonAlert },
  MEDIO: { tint: look.warning, Icon: TriangleAlert },
  BAJO: { tint: look.success, Icon: ShieldCheck },
};

const BALANCED = ['La compra luce balanceada frente a la demanda reciente y el margen disponible.'];

export function RiskPanel({ plan }: { plan: RotationPlan }) {
  const { riskLevel, warnings } = plan;
  const { tint, Icon } = RISKS[riskLevel];
  return (
    <section className={`${styles.risk} ${tint}`} aria-label="Riesgo">
      <div>
        <h2>
          <Icon aria-hidden="true" />
          {`Riesgo estimado de esta compra: ${riskLevel}`}
        </h2>
        <ul>
          {(warnings.length ? warnings : BALANCED).map((warning) => (
            <li key={warning}>{warning}</li>
          ))}
        </ul>
      </div>
      <p className={styles.tags}>
        <span className="badge">{`Demanda mensual estimada: ${formatUnits(plan.monthlyDemandUnits)}`}</span>
        <span className="badge">{`${formatSellGoal(plan)} | ${formatUnits(plan.requiredDailyUnits)}/dia`}</span>
      </p>
    </section>
  );
}
