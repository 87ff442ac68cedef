/*
 * Maps an order's state to the tone and optional pill shape it is drawn with. States are
 * normalized before the lookup, so the keys must be written in that normalized form, in capitals
 * with underscores.
 */
import { normalizeStatusCode } from '@/core/text/foldText';

export type Tone =
  | 'green'
  | 'red'
  | 'darkRed'
  | 'orange'
  | 'amber'
  | 'blue'
  | 'sky'
  | 'teal'
  | 'indigo'
  | 'violet'
  | 'purple'
  | 'deepPurple'
  | 'pink'
  | 'slate'
  | 'grey';

/** `shape` is a class of the global pills. */
const STATE_LOOKS = new Map<string, { tone: Tone; shape?: string }>([
  ['FACTURADO', { tone: 'green' }],
  ['ANULADO', { tone: 'red', shape: 'no' }],
  ['RECHAZADO', { tone: 'darkRed', shape: 'no' }],
  ['PENDIENTE', { tone: 'amber', shape: 'waiting' }],
  ['ENTREGADO', { tone: 'blue', shape: 'ok' }],
  ['ENTREGADO_PARCIAL', { tone: 'sky', shape: 'waiting' }],
  ['NO_ENTREGADO', { tone: 'pink', shape: 'urgent' }],
  ['REENVIO', { tone: 'violet', shape: 'moving' }],
  ['EN_RUTA', { tone: 'purple', shape: 'moving' }],
  ['EN_TRANSITO', { tone: 'deepPurple', shape: 'moving' }],
]);

/**
 * A state without an entry is grey and has no shape, so an unfamiliar text still gets a badge.
 */
export const orderStateLook = (state: string) =>
  STATE_LOOKS.get(normalizeStatusCode(state)) ?? { tone: 'grey' };
