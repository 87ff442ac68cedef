import { rememberForList } from '@/core/lists/rememberForList';
import type { Producto } from '@/core/records/producto';
import type { Choice } from './PlanFields';

export const WEEKDAYS = ['Lunes', 'Martes', 'Miércoles', 'Jueves', 'Viernes', 'Sábado', 'Domingo'];

/** Each category of the catalogue once, in the order of first appearance. */
export const categoryChoices = rememberForList((catalogo: readonly Producto[]) =>
  [...new Set(catalogo.flatMap(({ categoria }) => categoria || []))].map(
    (name): Choice => [name, name],
  ),
);
