import { RotateCw, TriangleAlert } from 'lucide-react';

export interface LoadFailureProps {
  /** What couldn't be had; a sentence that a person can act on. */
  message: string;
  onRetry?(): void;
}

/** In place of a list that couldn't be read. */
export function LoadFailure({ message, onRetry }: LoadFailureProps) {
  return (
    <div className="empty" role="alert">
      <TriangleAlert className="failed" aria-hidden="true" />
      <p>{message}</p>
      {onRetry ? (
        <button className="btn small" type="button" onClick={() => onRetry()}>
          <RotateCw aria-hidden="true" />
          Reintentar
        </button>
      ) : null}
    </div>
  );
}
