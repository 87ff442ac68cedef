import { TrendingUp, Zap } from 'lucide-react';
import { FigureCard } from '@/intelligence/inventory-health/goal/FigureCard';
import { GoalButtons } from '@/intelligence/inventory-health/goal/GoalButtons';
import { GoalCard } from '@/intelligence/inventory-health/goal/GoalCard';
import { computeGoalFigures } from '@/intelligence/inventory-health/goal/goalFigures';
import { SalesPlanTable } from '@/intelligence/inventory-health/goal/SalesPlanTable';
import { StrategyTable } from '@/intelligence/inventory-health/goal/StrategyTable';
import { useInventoryHealthState } from '@/intelligence/inventory-health/inventoryHealthContext';
import styles from './goal.module.css';

export function GoalStrategyTab() {
  const {
    productsData,
    totalRealMonthGlobal,
    excludedSkus,
    gapUnits,
    goalAmount,
    hasGoal,
    goalView,
  } = useInventoryHealthState();
  const figures = computeGoalFigures(
    productsData,
    excludedSkus,
    gapUnits,
    goalAmount,
    totalRealMonthGlobal,
  );
  const fallsShort = figures.goalShortfall > 0;
  return (
    <>
      <div className="layout-stack-md">
        <div className={styles.band}>
          <GoalCard />
          <FigureCard
            title="REAL (HOY)"
            pesos={totalRealMonthGlobal}
            caption="Venta acumulada del mes"
          />
          <FigureCard
            title="PROMEDIO ESPERADO"
            pesos={figures.expectedTotal}
            caption="Suma de proyecciones activas"
          />
          <FigureCard
            title="GAP (EXTRA)"
            pesos={figures.gapValue}
            caption={`${figures.gapUnitsTotal} uds adicionales`}
            className={styles.whole}
          />
        </div>
        <div className={styles.band}>
          <FigureCard title="Proyección Total (Esperado + Gap)" pesos={figures.projectedTotal} />
          {hasGoal ? (
            <FigureCard
              title={fallsShort ? 'Faltante para Meta' : 'Superávit Proyectado'}
              icon={fallsShort ? Zap : TrendingUp}
              pesos={Math.abs(figures.goalShortfall)}
              className={fallsShort ? styles.short : styles.ahead}
            />
          ) : (
            <FigureCard
              title="Faltante para Meta"
              pesos={null}
              caption="Escribe la meta mensual para compararla."
            />
          )}
          <GoalButtons />
        </div>
      </div>
      {goalView === 'EXECUTION' ? (
        <StrategyTable rows={figures.activeListGoal} />
      ) : (
        <SalesPlanTable />
      )}
    </>
  );
}
