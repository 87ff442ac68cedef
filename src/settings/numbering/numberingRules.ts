import type { Numeracion } from '@/core/records/numeracion';

/** A range as its form holds it: the numbers as they are typed. */
export interface RangeDraft {
  resolucion: string;
  prefijo: string;
  numInicial: string;
  numFinal: string;
  siguienteNum: string;
  activa: boolean;
}

export const BLANK_RANGE: RangeDraft = {
  resolucion: '',
  prefijo: '',
  numInicial: '1',
  numFinal: '1000',
  siguienteNum: '1',
  activa: true,
};

export const INVALID_RANGE = 'Datos incompletos. Revisa el prefijo y que el rango sea válido.';

const toWhole = (text: string) => Number.parseInt(text, 10) || 0;

export const firstNumberOf = ({ numInicial }: Numeracion) =>
  typeof numInicial === 'number' ? numInicial : 1;

export const toRangeDraft = (range: Numeracion): RangeDraft => ({
  resolucion: range.resolucion ?? '',
  prefijo: range.prefijo ?? '',
  numInicial: String(firstNumberOf(range)),
  numFinal: String(range.numFinal ?? ''),
  siguienteNum: String(range.siguienteNum ?? ''),
  activa: Boolean(range.activa),
});

/** The range with what was typed over it; every other field stays as it is. */
export function withTyped(range: Numeracion, typed: Partial<RangeDraft>): Numeracion {
  const { numInicial, numFinal, siguienteNum, ...others } = typed;
  return {
    ...range,
    ...others,
    numInicial: numInicial === undefined ? firstNumberOf(range) : toWhole(numInicial),
    numFinal: numFinal === undefined ? range.numFinal : toWhole(numFinal),
    siguienteNum: siguienteNum === undefined ? range.siguienteNum : toWhole(siguienteNum),
  };
}

export function newRange(draft: RangeDraft): Numeracion {
  const numInicial = toWhole(draft.numInicial);
  const numFinal = toWhole(draft.numFinal);
  return { ...draft, id: `num-${Date.now()}`, numInicial, numFinal, siguienteNum: numInicial };
}

export const isValidRange = ({ prefijo, numInicial, numFinal }: Numeracion) =>
  Boolean(prefijo) && numFinal > numInicial;

/** The list with the range in its place, or at the end when it is new; an active range is the only active one. */
export function putRange(list: readonly Numeracion[], range: Numeracion): Numeracion[] {
  const others = range.activa ? list.map((other) => ({ ...other, activa: false })) : list;
  return others.some(({ id }) => id === range.id)
    ? others.map((other) => (other.id === range.id ? range : other))
    : [...others, range];
}
