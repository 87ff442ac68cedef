import styles from './KpiCard.module.css';

/** In place of the figure of a card that has never had one. */
export function CardWaiting() {
  return (
    <div className={styles.waiting}>
      <span className="bone" aria-hidden="true" />
      <span className="loading">Cargando...</span>
    </div>
  );
}
