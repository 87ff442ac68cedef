import styles from './BrandMark.module.css';

/** The product's name in its two lines; `heading` where it is the title of the page. */
export function BrandMark({ heading = false }: { heading?: boolean }) {
  const Name = heading ? 'h1' : 'span';
  return (
    <div className={styles.mark}>
      <Name className={styles.name}>Solvane One</Name>
      <span className={styles.field}>
        ERP &amp; CRM<sub>®</sub>
      </span>
    </div>
  );
}
