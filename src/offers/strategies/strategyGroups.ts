/*
 * Gives the strategy groups their names, colours and display order. The styles are keyed by group
 * id and the headings form an ordered list, so a screen can walk the headings and take each style
 * by its id. Lookup of a stored text goes through the headings first, which makes both tables
 * matter: an id without a heading finds no style.
 */
import type { StrategyGroupId } from '@/offers/strategies/strategyTemplates';

export interface StrategyGroupStyle {
  nombre: string;
  /** Accent colour. */
  color: string;
  /** Tint behind it. */
  bgColor: string;
}

export interface StrategyGroupHeading {
  id: StrategyGroupId;
  title: string;
  subtitle: string;
}

/**
 * The Record type forces an entry for each StrategyGroupId, so a new group does not compile until
 * it has a style. The headings below are a plain array without that check.
 */
export const strategyGroupStyles: Readonly<Record<StrategyGroupId, StrategyGroupStyle>> = {
  LIQUIDEZ: { nombre: 'Ataque de Liquidez', color: '#059669', bgColor: '#ECFDF5' },
  VISIBILIDAD: { nombre: 'Ataque de Visibilidad', color: '#7C3AED', bgColor: '#F5F3FF' },
  ROTACION: { nombre: 'Ataque de Rotación', color: '#F59E0B', bgColor: '#FFFBEB' },
  FIDELIZACION: { nombre: 'Ataque de Fidelización', color: '#EC4899', bgColor: '#FDF2F8' },
};

/** The four groups in display order. */
export const strategyGroupHeadings: readonly StrategyGroupHeading[] = [
  { id: 'LIQUIDEZ', title: 'ATAQUE DE LIQUIDEZ', subtitle: 'Flujo de caja inmediato' },
  { id: 'VISIBILIDAD', title: 'VISIBILIDAD & TRADE', subtitle: 'Ganar espacio en tienda' },
  { id: 'ROTACION', title: 'ACELERADORES DE ROTACIÓN', subtitle: 'Sell-out y activación' },
  { id: 'FIDELIZACION', title: 'DEFENSA Y FIDELIZACIÓN', subtitle: 'Retención de clientes' },
];

/** The style of a stored group; none for a text that names no group. */
export function findGroupStyle(group: string | null | undefined): StrategyGroupStyle | undefined {
  // Comparing with the known ids turns free text into a StrategyGroupId before the record is
  // indexed. The match is exact: "ROTACION" gives the #F59E0B style, while "rotacion", null and
  // undefined give undefined.
  const heading = strategyGroupHeadings.find(({ id }) => id === group);
  return heading && strategyGroupStyles[heading.id];
}
