import type { LucideIcon } from 'lucide-react';
import { formatPesos } from '@/intelligence/inventory-health/shared/inventoryFormats';
import styles from './goal.module.css';

interface FigureCardProps {
  title: string;
  pesos: number;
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
      <strong>{formatPesos(pesos)}</strong>
      {caption && <p>{caption}</p>}
    </section>
  );
}
