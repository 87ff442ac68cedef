import { Search } from 'lucide-react';
import { type ReactNode, use } from 'react';
import { type AppList, AwaitedListsContext } from './app/awaitedLists';
import { LoadingRows } from './LoadingRows';

export interface EmptyStateProps {
  /**
   * The App's list whose emptiness the message tells, or several: while one is on its way, loading rows stand here.
   * Null for what the screen reads itself, and waits for itself.
   */
  list: AppList | readonly AppList[] | null;
  /** One sentence that says what there isn't. */
  message: string;
  hint?: string;
  /** A magnifying glass when not given. */
  icon?: ReactNode;
  /** The way out, a `btn small`. */
  action?: ReactNode;
}

/** In place of a list that holds nothing. */
export function EmptyState({ list, message, hint, icon, action }: EmptyStateProps) {
  const awaited = use(AwaitedListsContext);
  if ([list ?? []].flat().some((one) => awaited[one])) return <LoadingRows />;
  return (
    <div className="empty">
      {icon ?? <Search aria-hidden="true" />}
      <p>{message}</p>
      {hint ? <p>{hint}</p> : null}
      {action}
    </div>
  );
}
