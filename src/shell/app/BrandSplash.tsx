import { BrandMark } from '@/shell/app/BrandMark';
import styles from './BrandSplash.module.css';

/** The one fallback while a home or screen is loading. */
export function BrandSplash() {
  return (
    <div className={styles.splash} aria-hidden="true">
      <BrandMark />
    </div>
  );
}
