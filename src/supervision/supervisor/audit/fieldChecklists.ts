import type { PreguntaChecklist } from '@/core/records/auditRecord';

const question = (
  id: string,
  pregunta: string,
  tipo: PreguntaChecklist['tipo'],
  peso: number,
): Readonly<PreguntaChecklist> => Object.freeze({ id, pregunta, tipo, valor: null, peso });

/** Point-of-sale audit, unanswered: copy the list before filling it in. */
export const pdvAuditChecklist: readonly Readonly<PreguntaChecklist>[] = Object.freeze([
  question('pdv_1', '¿Exhibición principal limpia, visible y alineada a marca?', 'BOOLEAN', 15),
  question('pdv_2', '¿Precios visibles, correctos y actualizados?', 'BOOLEAN', 10),
  question('pdv_3', '¿Stock disponible en productos foco y de alta rotación?', 'RATING_1_5', 20),
  question('pdv_4', '¿Portafolio base completo en el punto de venta?', 'RATING_1_5', 15),
  question(
    'pdv_5',
    '¿Material POP y comunicación comercial instalados correctamente?',
    'BOOLEAN',
    10,
  ),
  question('pdv_6', '¿Espacio en anaquel y visibilidad son competitivos?', 'RATING_1_5', 15),
  question(
    'pdv_7',
    '¿Se identifican oportunidades de impulso, negociación o exhibición adicional?',
    'RATING_1_5',
    15,
  ),
]);

/** Coaching of a seller, unanswered: copy the list before filling it in. */
export const coachingChecklist: readonly Readonly<PreguntaChecklist>[] = Object.freeze([
  question(
    'coach_1',
    '¿Apertura comercial, saludo y objetivo de la visita fueron claros?',
    'BOOLEAN',
    10,
  ),
  question(
    'coach_2',
    '¿Revisó inventario, historial y necesidad real antes de ofrecer?',
    'BOOLEAN',
    15,
  ),
  question(
    'coach_3',
    '¿Desarrolló portafolio completo y priorizó foco / lanzamientos?',
    'RATING_1_5',
    20,
  ),
  question(
    'coach_4',
    '¿Argumentó beneficios, rentabilidad y rotación al cliente?',
    'RATING_1_5',
    15,
  ),
  question('coach_5', '¿Manejó objeciones de precio, inventario o competencia?', 'RATING_1_5', 15),
  question(
    'coach_6',
    '¿Cerró la venta con claridad y dejó siguiente paso definido?',
    'RATING_1_5',
    15,
  ),
  question(
    'coach_7',
    '¿Registró bien la gestión, pedido o novedad en la herramienta?',
    'BOOLEAN',
    10,
  ),
]);
