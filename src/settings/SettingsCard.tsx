/*
 * Frames a group of settings as a titled card; ordinary children get a stacked content wrapper,
 * while a list follows the header directly, without it.
 */
import type { ReactNode } from 'react';

interface SettingsCardProps {
  title: string;
  /** A list reaches the card's edges. */
  holdsList?: boolean;
  children: ReactNode;
}

export function SettingsCard({ title, holdsList = false, children }: SettingsCardProps) {
  return (
    <section className="card">
      <header className="card-header">
        <h2 className="card-title">{title}</h2>
      </header>
      {holdsList ? children : <div className="card-content layout-stack-lg">{children}</div>}
    </section>
  );
}
