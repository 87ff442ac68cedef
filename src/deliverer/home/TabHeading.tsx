/*
 * Heads a tab with its title, an optional line below and room for extra content.
 */
import type { ReactNode } from 'react';
import styles from './DelivererHome.module.css';

export interface TabHeadingProps {
  title: string;
  line?: string;
  /** Stands at the right edge. */
  children?: ReactNode;
}

/**
 * Greets by the first word only: ' Ana María ' becomes 'Hola, Ana'.
 */
export const greeting = (name: string) => `Hola, ${name.trim().split(/\s+/)[0]}`;

export function TabHeading({ title, line, children }: TabHeadingProps) {
  return (
    <header className={styles.heading}>
      <div>
        <h1 className="admin-header-title">{title}</h1>
        {line ? <p className="muted">{line}</p> : null}
      </div>
      {children}
    </header>
  );
}
