/*
 * Draws one offer as a card with its state, strategy group, elapsed run time and, where there is
 * one, the progress of its internal challenge. It keeps no state and saves nothing: the figures
 * come from `planFigures` and the props, and the buttons go straight to the host's callbacks.
 */
import type { ReactNode } from 'react';
import { formatDeviceCount } from '@/core/formatting/numberFormats';
import { toFiniteNumber } from '@/core/formatting/numbers';
import type { Logro } from '@/core/records/logro';
import type { Oferta } from '@/offers/record/oferta';
import { StrategyIcon } from '@/offers/strategies/StrategyIcon';
import {
  describePlanGroup,
  formatPlanDate,
  runTimeShare,
} from '@/supervision/crm/action-plans/planFigures';
import cards from '@/supervision/crm/controls/crmCards.module.css';
import { ProgressBar } from '@/supervision/crm/controls/ProgressBar';
import styles from './actionPlans.module.css';

export interface ActionPlanCardProps {
  oferta: Oferta;
  /**
   * Undefined when no progress is recorded for the offer; the challenge bar is then left out.
   */
  logro: Logro | undefined;
  /**
   * Given by the host, so that all cards of a list measure against the same moment. The time bar
   * moves when the host renders with a later one.
   */
  now: Date;
  /** Everybody sees these three buttons; the host checks the permission. */
  onToggleActive(): void;
  onComment(): void;
  onDelete(): void;
  /** What the host puts at the card's foot. */
  children: ReactNode;
}

export function ActionPlanCard({
  oferta,
  logro,
  now,
  onToggleActive,
  onComment,
  onDelete,
  children,
}: ActionPlanCardProps) {
  // `activo` drives both the pill and the first button, in opposite senses: the pill tells the
  // state, the button the change a press asks for.
  const { nombre, descripcion, activo, retoInterno } = oferta;
  const group = describePlanGroup(oferta);
  // Only a goal above 0 draws the challenge bar, which also keeps the percentage from dividing by
  // zero.
  const goal = toFiniteNumber(retoInterno?.valorTotal);
  // 30 reached of 120 gives 25 percent. The share is not capped here, unlike that of the run time:
  // 150 of 120 goes to the bar as 125.
  const reached = logro?.progreso_actual ?? 0;
  // Any goal type but 'Unidades', a missing one included, reads as 'Ingresos'.
  const challenge = `Progreso del Reto (${retoInterno?.tipoMeta === 'Unidades' ? 'Unidades' : 'Ingresos'})`;

  return (
    <article className={`card ${styles.plan}`} aria-label={nombre}>
      <header>
        <h3>{nombre}</h3>
        <span className={activo ? 'pill ok' : 'pill no'}>{activo ? 'Activo' : 'Inactivo'}</span>
        <span
          className={`badge ${cards.toned} ${styles.group}`}
          style={{ '--tone': group.color, background: group.background }}
        >
          <StrategyIcon name={group.icon} size={16} color={group.color} />
          {group.label.toUpperCase()}
        </span>
      </header>
      <p className={`${cards.description} ${styles.description}`}>{descripcion}</p>
      <div className={styles.gauge}>
        <strong>Duración</strong>
        <ProgressBar label="Duración" percent={runTimeShare(oferta, now)} color="#3B82F6" />
        <span>{formatPlanDate(oferta.fecha_inicio)}</span>
        <span className={styles.end}>{formatPlanDate(oferta.fecha_fin)}</span>
      </div>
      {logro && goal > 0 && (
        <div className={styles.gauge}>
          <strong>{challenge}</strong>
          <ProgressBar label={challenge} percent={(reached / goal) * 100} color="#10B981" />
          <span className={styles.end}>
            {formatDeviceCount(reached)} / {formatDeviceCount(goal)}
          </span>
        </div>
      )}
      <div className={styles.buttons}>
        <button
          className={`btn small ${activo ? styles.pausing : styles.starting}`}
          type="button"
          onClick={onToggleActive}
        >
          {activo ? 'Desactivar' : 'Activar'}
        </button>
        <button className="btn small" type="button" onClick={onComment}>
          Comentarios
        </button>
        <button className={`btn small ${cards.destroying}`} type="button" onClick={onDelete}>
          Eliminar
        </button>
      </div>
      {children}
    </article>
  );
}
