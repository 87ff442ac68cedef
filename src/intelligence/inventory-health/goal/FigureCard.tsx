import type { LucideIcon } from 'lucide-react';
import { formatPesos } from '@/intelligence/inventory-health/shared/inventoryFormats';
import styles from './goal.module.css';

interface FigureCardProps {
  title: string;
  /** Null when it is not known. */
  pesos: number | null;
  caption?: string;
  icon?: LucideIcon;
  className?: string;
}

export function FigureCard({ title, pesos, caption, icon: Icon, className = '' }: FigureCardProps) {
  return (
    <section className={`card ${styles.figure} ${className}`} aria-label={title}>
      <h2 className="with-icon">
        {Icon && <Icon aria-hidden="true" size={16} />}
        {title}
      </h2>
      <strong>{pesos === null ? '-' : formatPesos(pesos)}</strong>
      {caption && <p>{caption}</p>}
    </section>
  );
}
