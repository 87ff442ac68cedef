import type { PreguntaChecklist } from '@/core/records/auditRecord';

type Row = [id: string, weight: number, tipo: PreguntaChecklist['tipo'], question: string];

const unanswered = (rows: readonly Row[]): PreguntaChecklist[] =>
  rows.map(([id, peso, tipo, pregunta]) => ({ id, pregunta, tipo, valor: null, peso }));

// Audits keep the questions as they read when they were answered.
export const answeredShopQuestions = unanswered([
  ['pdv_1', 15, 'BOOLEAN', '¿La exhibición principal está limpia, visible y con la marca?'],
  ['pdv_2', 10, 'BOOLEAN', '¿Los precios están a la vista, correctos y al día?'],
  ['pdv_3', 20, 'RATING_1_5', '¿Hay existencias de los productos foco y de mayor rotación?'],
  ['pdv_4', 15, 'RATING_1_5', '¿El surtido básico está completo?'],
  ['pdv_5', 10, 'BOOLEAN', '¿El material del punto de venta está bien instalado?'],
  ['pdv_6', 15, 'RATING_1_5', '¿El espacio en el estante compite con las otras marcas?'],
  ['pdv_7', 15, 'RATING_1_5', '¿Se vieron oportunidades de impulso o de otra exhibición?'],
]);

export const answeredCoachingQuestions = unanswered([
  ['coach_1', 10, 'BOOLEAN', '¿Abrió la visita con saludo y propósito claros?'],
  ['coach_2', 15, 'BOOLEAN', '¿Revisó existencias, historial y necesidad antes de ofrecer?'],
  ['coach_3', 20, 'RATING_1_5', '¿Trabajó todo el portafolio, con los productos foco primero?'],
  ['coach_4', 15, 'RATING_1_5', '¿Argumentó con beneficio, rentabilidad y rotación?'],
  ['coach_5', 15, 'RATING_1_5', '¿Manejó las objeciones de precio, inventario o competencia?'],
  ['coach_6', 15, 'RATING_1_5', '¿Cerró con claridad y acordó el siguiente paso?'],
  ['coach_7', 10, 'BOOLEAN', '¿Registró la visita, el pedido o la novedad en la aplicación?'],
]);
