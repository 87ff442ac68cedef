import type { SVGProps } from 'react';
import styles from '@/kpi/engine/card/visuals/cardVisuals.module.css';

/** Of a circle round the origin, clockwise from the top. Nothing at 0, where round ends would leave a dot. */
export function Arc({ percent, ...circle }: { percent: number } & SVGProps<SVGCircleElement>) {
  if (percent <= 0) return null;
  // The browser's measure of a circle is a little short, which would leave a seam in a full ring.
  const dash = percent >= 100 ? 101 : percent;
  return (
    <circle
      className={styles.arc}
      pathLength={100}
      strokeDasharray={`${dash} 200`}
      transform="rotate(-90)"
      stroke="currentColor"
      {...circle}
    />
  );
}
