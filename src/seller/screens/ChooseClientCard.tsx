import { Store } from 'lucide-react';
import { EmptyState } from '@/controls/EmptyState';

export interface ChooseClientCardProps {
  message: string;
  buttonLabel?: string;
  onOpenRoute(): void;
}

/** In place of a screen that needs a client. */
export function ChooseClientCard(props: ChooseClientCardProps) {
  const { message, buttonLabel = 'Ir a Ruta', onOpenRoute } = props;
  return (
    <div className="card">
      <EmptyState
        list={null}
        icon={<Store aria-hidden="true" />}
        message={message}
        action={
          <button className="btn primary" type="button" onClick={() => onOpenRoute()}>
            {buttonLabel}
          </button>
        }
      />
    </div>
  );
}
