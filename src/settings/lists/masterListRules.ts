import type { MaestroItem } from '@/core/records/maestroItem';

/** Id prefixes by the exact title of a list. */
const MASTER_LIST_ID_PREFIXES: Readonly<Partial<Record<string, string>>> = {
  'Empaques (Unidad de Venta)': 'emp',
  Empaques: 'emp',
  Categorias: 'cat',
  'Presentaciones de Producto': 'pres',
  Presentaciones: 'pres',
  'Zonas de Trabajo': 'zona',
  Zonas: 'zona',
  Segmentos: 'seg',
  Canales: 'canal',
  'Formas de Pago': 'fp',
  'Motivos de Visita': 'mv',
  'Motivos No Venta': 'mnv',
  'Estados de Pedido': 'est',
  'Numeración Facturas': 'num',
  'Administrar Listas de Precios': 'prc',
};

/** Prefix of a list's ids; a title outside the table gives one made of its letters ("ZONA / RUTAS" gives "z/r"). */
export function masterListIdPrefix(title: string): string {
  const known = MASTER_LIST_ID_PREFIXES[title];
  if (known) return known;
  const words = title.split(' ');
  const letters =
    words.length === 1 ? title.slice(0, 3) : words.map((word) => word.charAt(0)).join('');
  return letters.slice(0, 4).toLowerCase();
}

/** Prefix, hyphen and the smallest free number. */
export function nextMasterItemId(prefix: string, items: readonly { id: string }[]): string {
  const taken = new Set(items.map(({ id }) => id));
  let number = 1;
  while (taken.has(`${prefix}-${number}`)) number++;
  return `${prefix}-${number}`;
}

/** What the items of a list hold besides their name. */
export type MasterListKind = 'plain' | 'zone' | 'visitReason' | 'noSaleReason';

export function masterListKind(title: string): MasterListKind {
  if (title.toUpperCase().replace(/\s/g, '').includes('ZONA')) return 'zone';
  if (title === 'Motivos de Visita') return 'visitReason';
  return title === 'Motivos No Venta' ? 'noSaleReason' : 'plain';
}

export function masterListLabels(title: string): { list: string; item: string } {
  const list = title === 'Empaques (Unidad de Venta)' ? 'Empaques' : title;
  const item = list === 'Empaques' ? 'Empaque / Unidad de Venta' : list.replace(/(es|s)$/, '');
  return { list, item };
}

/** Items can be told apart by their ids; the rest of a list is only carried along. */
export const hasId = (item: MaestroItem | null | undefined): item is MaestroItem =>
  Boolean(item?.id);

/** Older channels have a label in place of a name. */
export const masterItemName = ({ nombre, label }: MaestroItem): string => nombre || label || '';

/** The list with this item in its place, or first when it is new. Entries without an id go to the end. */
export function putMasterItem(
  items: readonly MaestroItem[],
  changed: MaestroItem,
  isNew: boolean,
): MaestroItem[] {
  const known = items.filter(hasId);
  const kept = isNew
    ? [changed, ...known]
    : known.map((item) => (item.id === changed.id ? changed : item));
  return [...kept, ...items.filter((item) => !hasId(item))];
}
