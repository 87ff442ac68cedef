import { lazy, useState } from 'react';
import { useInventoryHealthState } from '@/intelligence/inventory-health/inventoryHealthContext';
import type { Oferta } from '@/offers/record/oferta';

const ActionPlansView = lazy(async () => ({
  default: (await import('@/offers/screen/ActionPlansView')).ActionPlansView,
}));

const NONE: never[] = [];

export function EmbeddedStrategies() {
  const {
    catalogo,
    ofertas = NONE,
    setOfertas,
    tiposOfertas = NONE,
  } = useInventoryHealthState().host;
  // What is saved here is remembered, so that saving it again is an update.
  const [saved, setSaved] = useState(ofertas);
  // The host's saver writes the mirror of all plans: from a list that hasn't come it would shrink to one.
  const plans =
    setOfertas && ofertas.length
      ? { ofertas, setOfertas }
      : { ofertas: saved, setOfertas: async (list: Oferta[]) => setSaved(list) };
  return (
    <ActionPlansView
      {...plans}
      catalogo={catalogo}
      tiposOfertas={tiposOfertas}
      hideHeader
      onlyStrategies
    />
  );
}
