/*
 * Draws a card headed by the view's name; its body is the children, and `??` falls back to the
 * notice only for null or undefined, so `false` leaves the body blank.
 */
import type { ReactNode } from 'react';

export interface SectionPlaceholderCardProps {
  viewName: string;
  /** Without children the card says that the section is under construction. */
  children?: ReactNode;
}

export function SectionPlaceholderCard({ viewName, children }: SectionPlaceholderCardProps) {
  return (
    <section className="card">
      <header className="card-header">
        <h2 className="card-title">{viewName}</h2>
      </header>
      <div className="card-content">
        {children ?? <p className="muted">{`Sección (${viewName}) en construcción.`}</p>}
      </div>
    </section>
  );
}
