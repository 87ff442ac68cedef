import { type ComponentType, useEffect, useState } from 'react';
import { LoadFailure } from '@/controls/LoadFailure';
import { LoadingRows } from '@/controls/LoadingRows';
import { Modal } from '@/controls/Modal';
import { SectionPlaceholderCard } from '@/controls/SectionPlaceholderCard';

const LOAD_FAILED = 'No se pudo abrir esta pantalla. Revisa la conexión.';

type Arrival<Props> = { View: ComponentType<Props> | undefined } | { error: unknown };

/** A view whose code is fetched when it is first needed, and again after a failure. */
export interface OnDemandView<Props> {
  name: string;
  /** Null until the code is there. */
  arrived(): Arrival<Props> | null;
  /** Never rejects. */
  load(): Promise<Arrival<Props>>;
}

/** `fetchView` gives nothing while the application has no such view. */
export function onDemandView<Props>(
  name: string,
  fetchView: () => Promise<ComponentType<Props> | undefined>,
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

  const View = arrival && 'View' in arrival ? arrival.View : undefined;
  if (View) return <View {...props} />;

  let standIn = arrival ? <SectionPlaceholderCard viewName={view.name} /> : <LoadingRows />;
  if (arrival && 'error' in arrival) {
    standIn = <LoadFailure message={LOAD_FAILED} onRetry={() => setArrival(null)} />;
  }
  if (!onCloseDialog) return standIn;
  return (
    <Modal open title={view.name} onClose={onCloseDialog} mobileFullHeight={false}>
      {standIn}
    </Modal>
  );
}
