import { Search } from 'lucide-react';
import type { ReactNode } from 'react';

export interface EmptyStateProps {
  /** One sentence that says what there isn't. */
  message: string;
  hint?: string;
  /** A magnifying glass when not given. */
  icon?: ReactNode;
  /** The way out, a `btn small`. */
  action?: ReactNode;
}

/** In place of a list that holds nothing. */
export function EmptyState({ message, hint, icon, action }: EmptyStateProps) {
  return (
    <div className="empty">
      {icon ?? <Search aria-hidden="true" />}
      <p>{message}</p>
      {hint ? <p>{hint}</p> : null}
      {action}
    </div>
  );
}
