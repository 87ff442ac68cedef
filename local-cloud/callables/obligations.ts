import type { Callables } from '../contract';
import { cancelarObligacionProgramada } from './obligations/cancelObligation';
import { registrarPagoProgramado } from './obligations/payInstalment';
import { guardarObligacionProgramada } from './obligations/saveObligation';

export const callables: Callables = {
  guardarObligacionProgramada,
  registrarPagoProgramado,
  cancelarObligacionProgramada,
};
