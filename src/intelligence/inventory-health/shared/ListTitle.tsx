/*
 * Draws the heading of a list as an icon, a title and an accent behind a slash, with room beside
 * it for the caller's own controls.
 */
import type { LucideIcon } from 'lucide-react';
import type { ReactNode } from 'react';
import styles from './cells.module.css';

interface ListTitleProps {
  icon: LucideIcon;
  /** Of the icon. */
  color?: string;
  title: string;
  accent: string;
  /** At the right edge. */
  children?: ReactNode;
}

/**
 * The icon gets a capitalised name because JSX reads a lower-case tag as an HTML element.
 */
export function ListTitle({ icon: Icon, color, title, accent, children }: ListTitleProps) {
  return (
    <header className={styles.title}>
      <h2 className="card-title">
        <Icon aria-hidden="true" style={{ color }} />
        {title}
        <span> / {accent}</span>
      </h2>
      {children}
    </header>
  );
}
