import { type ComponentType, useEffect, useState } from 'react';
import { LoadFailure } from '@/controls/LoadFailure';
import { LoadingRows } from '@/controls/LoadingRows';
import { Modal } from '@/controls/Modal';

const LOAD_FAILED = 'No se pudo abrir esta pantalla. Revisa la conexión.';

type Arrival<Props> = { View: ComponentType<Props> } | { error: unknown };

/** A view whose code is fetched when it is first needed, and again after a failure. */
export interface OnDemandView<Props> {
  name: string;
  /** Null until the code is there. */
  arrived(): Arrival<Props> | null;
  /** Never rejects. */
  load(): Promise<Arrival<Props>>;
}

export function onDemandView<Props>(
  name: string,
  fetchView: () => Promise<ComponentType<Props>>,
): OnDemandView<Props> {
  let arrival: Arrival<Props> | null = null;
  return {
    name,
    arrived: () => arrival,
    async load() {
      try {
        arrival ??= { View: await fetchView() };
        return arrival;
      } catch (error) {
        console.warn(`[Vendedor] No se pudo cargar ${name}:`, error);
        return { error };
      }
    },
  };
}

/** Draws the view with these props; at once when its code is there. */
export function OnDemand<Props extends object>(host: {
  view: OnDemandView<Props>;
  props: NoInfer<Props>;
  /** For a view that is a dialog: its wait and its failure then stand in one too. */
  onCloseDialog?(): void;
}) {
  const { view, props, onCloseDialog } = host;
  const [arrival, setArrival] = useState(view.arrived);
  useEffect(() => {
    if (!arrival) view.load().then(setArrival);
  }, [view, arrival]);

  if (arrival && 'View' in arrival) return <arrival.View {...props} />;

  const standIn = arrival ? (
    <LoadFailure message={LOAD_FAILED} onRetry={() => setArrival(null)} />
  ) : (
    <LoadingRows />
  );
  if (!onCloseDialog) return standIn;
  return (
    <Modal open title={view.name} onClose={onCloseDialog} mobileFullHeight={false}>
      {standIn}
    </Modal>
  );
}
