/*
 * Offers the given business segments in a `ChoiceSheet`, each tinted by `segmentColor`. Passing
 * `nothingFound` turns the search field on, and leaving out `swatch` means that the options have
 * no dot.
 */
import { Store } from 'lucide-react';
import { ChoiceSheet, type FilterSheetProps } from '@/routes/creator/sheets/ChoiceSheet';
import { segmentColor } from '@/routes/creator/sheets/segmentColors';

const HEAD = {
  icon: <Store aria-hidden="true" />,
  color: '#b45309',
  title: 'Filtrar por Segmento',
  subtitle: 'Selecciona el tipo de negocio a mostrar',
};

export function SegmentFilterSheet({
  segmentos,
  ...sheet
}: FilterSheetProps & { segmentos: readonly string[] }) {
  return (
    <ChoiceSheet
      {...sheet}
      head={HEAD}
      singleLabel="Un Segmento"
      options={segmentos.map((name) => ({ name, color: segmentColor(name) }))}
      nothingFound="No se encontraron segmentos"
    />
  );
}
