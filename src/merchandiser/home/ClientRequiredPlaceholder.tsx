/*
 * Draws a titled card asking the user to choose a client first; the message is fixed, and callers
 * supply just the title and an optional hint.
 */
import { Store } from 'lucide-react';
import { EmptyState } from '@/controls/EmptyState';

export function ClientRequiredPlaceholder({ title, hint }: { title: string; hint?: string }) {
  return (
    <section className="card">
      <header className="card-header">
        <h2 className="card-title">{title}</h2>
      </header>
      <EmptyState
        list={null}
        icon={<Store aria-hidden="true" />}
        message="Elige un cliente en la lista de visita para que se active la factura"
        hint={hint}
      />
    </section>
  );
}
