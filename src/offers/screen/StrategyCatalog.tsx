import { InfoIcon } from '@/offers/goals/InfoIcon';
import { strategyColors } from '@/offers/screen/strategyColors';
import { type PlanStrategy, planStrategies } from '@/offers/strategies/planStrategies';
import { StrategyIcon } from '@/offers/strategies/StrategyIcon';
import { strategyGroupHeadings } from '@/offers/strategies/strategyGroups';
import styles from './ActionPlansView.module.css';

interface StrategyCatalogProps {
  onChoose(strategy: PlanStrategy): void;
  onExplain(strategy: PlanStrategy): void;
}

export function StrategyCatalog({ onChoose, onExplain }: StrategyCatalogProps) {
  return strategyGroupHeadings.map(({ id, title, subtitle }) => (
    <section key={id} className="layout-stack-md">
      <header className={styles.heading}>
        <h2>{title}</h2>
        <p className="muted">{subtitle}</p>
      </header>
      <ul className={styles.cards}>
        {planStrategies
          .filter(({ grupo }) => grupo === id)
          .map((strategy) => (
            <li key={strategy.id} style={strategyColors(strategy)}>
              <button type="button" className={styles.strategy} onClick={() => onChoose(strategy)}>
                <b>
                  <StrategyIcon name={strategy.icon} /> {strategy.nombre}
                </b>
                <span>
                  {strategy.descripcion}{' '}
                  {strategy.requiere_aprobacion ? (
                    <span className="badge">Requiere Aprobación</span>
                  ) : null}
                </span>
              </button>
              <button
                type="button"
                className={styles.explain}
                title="Más información"
                aria-label="Más información"
                onClick={() => onExplain(strategy)}
              >
                <InfoIcon color={strategy.textColor} />
              </button>
            </li>
          ))}
      </ul>
    </section>
  ));
}
