/**
 * Defines the kinds of intervention and what each one asks of the supervisor. The chosen value
 * selects an entry of INTERVENTION_TYPE_CONFIG, which findTargets, interventionRefusal and
 * toInterventionFields read for the targets, the required entries and the headings of the stored
 * texts. The value itself is stored with the record, so a renamed one would leave older records
 * with the fallback label of interventionTypeLabel.
 */
export type InterventionType =
  | 'ACOMPANAMIENTO_RUTA'
  | 'COACHING_COMERCIAL'
  | 'AUDITORIA_PDV'
  | 'SEGUIMIENTO_NO_VENTA'
  | 'CLIENTE_CRITICO'
  | 'RECUPERACION_CLIENTE'
  | 'REVISION_MERCADERISTA'
  | 'REVISION_CRM';

/**
 * Kept in step with InterventionType by hand: the compiler rejects an unknown value here but
 * doesn't notice a missing one, which would then get the fallback label.
 */
export const INTERVENTION_TYPES: readonly { value: InterventionType; label: string }[] = [
  { value: 'ACOMPANAMIENTO_RUTA', label: 'Acompañamiento de ruta' },
  { value: 'COACHING_COMERCIAL', label: 'Coaching comercial' },
  { value: 'AUDITORIA_PDV', label: 'Auditoría PDV' },
  { value: 'SEGUIMIENTO_NO_VENTA', label: 'Seguimiento a no venta' },
  { value: 'CLIENTE_CRITICO', label: 'Seguimiento a cliente crítico' },
  { value: 'RECUPERACION_CLIENTE', label: 'Recuperación de cliente' },
  { value: 'REVISION_MERCADERISTA', label: 'Revisión de mercaderista' },
  { value: 'REVISION_CRM', label: 'Seguimiento CRM' },
];

/**
 * Takes any text because stored records may hold no type or an unknown one. 'REVISION_CRM' gives
 * "Seguimiento CRM"; undefined gives "Gestión de Intervención".
 */
export const interventionTypeLabel = (value: string | undefined): string =>
  INTERVENTION_TYPES.find((type) => type.value === value)?.label ?? 'Gestión de Intervención';

/**
 * One shape for three things: the texts of a draft, their labels and their hints. A new field must
 * therefore be added to the blank draft and to every type's labels and hints, which the compiler
 * enforces; toInterventionFields lists its fields by hand and has to be extended separately.
 */
export interface InterventionFieldTexts {
  /**
   * Required in every type, as are hallazgo and observaciones; the three share one refusal
   * message.
   */
  foco: string;
  hallazgo: string;
  observaciones: string;
  /**
   * Never required; it goes into obstaculos and has no stored field of its own.
   */
  bloqueos: string;
  /**
   * Required where actionRequired is set. It is stored in obstaculos and again as
   * supervisionAccionCorrectiva.
   */
  accion: string;
  /**
   * Required where commitmentRequired is set. Unlike the action, it goes into comentarios, besides
   * its own field.
   */
  compromiso: string;
  /**
   * Its need depends on the draft as well as on the type: as soon as a follow-up date is entered,
   * this must be filled.
   */
  resultadoEsperado: string;
  /**
   * Never required, so an intervention can be saved before any result is seen.
   */
  resultadoObservado: string;
}

/**
 * Someone or something the intervention is about: a collaborator or a client.
 */
export interface InterventionTarget {
  /**
   * Serves as a heading in the stored obstaculos and, in lower case, in the refusal: "Cliente
   * crítico" becomes "Selecciona cliente crítico."
   */
  label: string;
  /**
   * Means different things for the two targets: a collaborator must be one of the known users,
   * while for a client any text that isn't blank will do. When false, an entered target is still
   * stored.
   */
  required: boolean;
}

/**
 * An absent target differs from an optional one. AUDITORIA_PDV has no collaborator, so an id left
 * over from another type is dropped; SEGUIMIENTO_NO_VENTA has an optional one, so a chosen
 * collaborator is stored with the record.
 */
export interface InterventionTypeConfig {
  /** Absent when the form doesn't ask for a collaborator. */
  collaborator?: InterventionTarget;
  /** Absent when the form doesn't ask for a client. */
  client?: InterventionTarget;
  /**
   * False only for ACOMPANAMIENTO_RUTA.
   */
  actionRequired: boolean;
  /**
   * Set for COACHING_COMERCIAL, REVISION_MERCADERISTA and REVISION_CRM, which all require a
   * collaborator too.
   */
  commitmentRequired: boolean;
  /** Follow-up date and expected result. */
  followUpRequired: boolean;
  /**
   * Written into the stored texts as headings, so a changed label affects new records only; older
   * ones keep the wording they were saved with. The labels of accion, compromiso and
   * resultadoEsperado also appear in refusals: "Plan de contención" gives "Completa plan de
   * contención."
   */
  labels: InterventionFieldTexts;
  /** Shown inside the empty fields. */
  hints: InterventionFieldTexts;
}

/**
 * Leaves out foco, observaciones and bloqueos, so each type has to word those three itself or it
 * won't compile. The entries below spread this first and can then override it: COACHING_COMERCIAL
 * keeps "Hallazgo clave" but replaces "Acción correctiva" with "Plan de mejora inmediato".
 */
const USUAL_LABELS = {
  hallazgo: 'Hallazgo clave',
  accion: 'Acción correctiva',
  compromiso: 'Compromiso acordado',
  resultadoEsperado: 'Resultado esperado',
  resultadoObservado: 'Resultado observado',
};

/**
 * The Record type makes a missing intervention type a compile error. Each entry requires exactly
 * one of the two targets, so an accepted draft is always about somebody or some client. As an
 * example, a CLIENTE_CRITICO draft with its three basic texts, a client and an action but no date
 * is refused for the date; once that is entered, it is refused until the expected result is filled
 * in as well.
 */
export const INTERVENTION_TYPE_CONFIG: Readonly<Record<InterventionType, InterventionTypeConfig>> =
  {
    ACOMPANAMIENTO_RUTA: {
      collaborator: { label: 'Colaborador acompañado', required: true },
      client: { label: 'Cliente visitado', required: false },
      actionRequired: false,
      commitmentRequired: false,
      followUpRequired: false,
      labels: {
        ...USUAL_LABELS,
        foco: 'Foco del acompañamiento',
        observaciones: 'Observaciones de campo',
        bloqueos: 'Bloqueos o riesgos',
      },
      hints: {
        foco: 'Ruta, cobertura, disciplina comercial, ejecución o prioridad del día.',
        hallazgo: 'Principal hallazgo detectado durante la salida de campo.',
        observaciones:
          'Qué viste en terreno, cómo se ejecutó la visita y qué oportunidad encontraste.',
        bloqueos: 'Quiebres, cartera, no venta, competencia, devoluciones o cobertura.',
        accion: 'Qué ajuste puntual dejó el supervisor durante la ruta.',
        compromiso: 'Qué hará el colaborador después del acompañamiento.',
        resultadoEsperado: 'Qué mejora puntual esperas lograr en la siguiente visita.',
        resultadoObservado: 'Qué avance viste realmente o qué hallazgo apareció después.',
      },
    },
    COACHING_COMERCIAL: {
      collaborator: { label: 'Colaborador en coaching', required: true },
      actionRequired: true,
      commitmentRequired: true,
      followUpRequired: false,
      labels: {
        ...USUAL_LABELS,
        foco: 'Competencia a reforzar',
        observaciones: 'Desarrollo del coaching',
        bloqueos: 'Brechas detectadas',
        accion: 'Plan de mejora inmediato',
        compromiso: 'Compromiso del colaborador',
        resultadoEsperado: 'Indicador esperado',
      },
      hints: {
        foco: 'Sondeo, cierre, argumento comercial, objeciones, portafolio o disciplina comercial.',
        hallazgo: 'Qué comportamiento comercial detectaste y por qué afecta el resultado.',
        observaciones: 'Cómo vendió, qué dijo, qué omitió y cómo reaccionó al acompañamiento.',
        bloqueos: 'Hábitos, vacíos de conocimiento o barreras que limitan el desempeño comercial.',
        accion: 'Qué instrucción concreta dejaste para corregir el comportamiento.',
        compromiso: 'Qué se comprometió a cambiar o ejecutar desde hoy.',
        resultadoEsperado: 'Qué cambio esperas ver en conversión, pedidos, disciplina o ejecución.',
        resultadoObservado: 'Qué avance real observaste frente al coaching aplicado.',
      },
    },
    AUDITORIA_PDV: {
      client: { label: 'Cliente auditado', required: true },
      actionRequired: true,
      commitmentRequired: false,
      followUpRequired: false,
      labels: {
        ...USUAL_LABELS,
        foco: 'Objetivo de la revisión',
        observaciones: 'Resumen de auditoría',
        bloqueos: 'Riesgos detectados',
      },
      hints: {
        foco: 'Exhibición, surtido, precios, material POP, ejecución o cumplimiento en PDV.',
        hallazgo: 'Qué hallazgo principal detectaste en el punto de venta.',
        observaciones: 'Cómo estaba el PDV, qué se encontró y cuál fue el impacto comercial.',
        bloqueos:
          'Quiebres, mala ejecución, exhibición deficiente, cartera o pérdida de visibilidad.',
        accion: 'Qué corrección o instrucción quedó definida para el PDV.',
        compromiso: 'Qué compromiso quedó con el cliente o con el equipo para corregir.',
        resultadoEsperado: 'Qué mejora concreta esperas lograr tras la revisión del PDV.',
        resultadoObservado: 'Qué resultado real viste luego de la intervención en PDV.',
      },
    },
    SEGUIMIENTO_NO_VENTA: {
      collaborator: { label: 'Colaborador relacionado', required: false },
      client: { label: 'Cliente sin venta', required: true },
      actionRequired: true,
      commitmentRequired: false,
      followUpRequired: true,
      labels: {
        ...USUAL_LABELS,
        foco: 'Causa prioritaria de no venta',
        observaciones: 'Detalle del caso',
        bloqueos: 'Barreras detectadas',
      },
      hints: {
        foco: 'Razón principal a atacar: surtido, cartera, visita, precio, competencia o gestión comercial.',
        hallazgo: 'Qué descubriste que explica la no venta.',
        observaciones:
          'Qué pasó con la visita, el pedido, la negociación o el comportamiento del cliente.',
        bloqueos: 'Quiebres, cartera, baja rotación, objeciones, frecuencia o atención deficiente.',
        accion: 'Qué acción concreta se ejecutará para recuperar la venta.',
        compromiso:
          'Qué debe hacer el colaborador, el supervisor o el cliente para reactivar la compra.',
        resultadoEsperado:
          'Qué cambio esperas ver en la próxima revisión: pedido, visita efectiva o reactivación.',
        resultadoObservado: 'Qué ocurrió realmente después del seguimiento al caso.',
      },
    },
    CLIENTE_CRITICO: {
      collaborator: { label: 'Colaborador responsable', required: false },
      client: { label: 'Cliente crítico', required: true },
      actionRequired: true,
      commitmentRequired: false,
      followUpRequired: true,
      labels: {
        ...USUAL_LABELS,
        foco: 'Riesgo principal del cliente',
        observaciones: 'Desarrollo del caso',
        bloqueos: 'Bloqueos o riesgos',
        accion: 'Plan de contención',
      },
      hints: {
        foco: 'Cartera, caída de compra, reclamo, competencia, servicio o riesgo de pérdida.',
        hallazgo: 'Qué situación vuelve crítico a este cliente hoy.',
        observaciones:
          'Qué encontraste en la revisión del cliente y cómo impacta la relación comercial.',
        bloqueos: 'Factores que amenazan continuidad, compra o satisfacción del cliente.',
        accion: 'Qué acción concreta se definió para estabilizar la cuenta.',
        compromiso: 'Qué quedó comprometido por parte del equipo o del cliente.',
        resultadoEsperado: 'Qué señal de recuperación esperas ver en el siguiente seguimiento.',
        resultadoObservado: 'Qué respuesta real tuvo el cliente tras la gestión.',
      },
    },
    RECUPERACION_CLIENTE: {
      collaborator: { label: 'Colaborador responsable', required: false },
      client: { label: 'Cliente a recuperar', required: true },
      actionRequired: true,
      commitmentRequired: false,
      followUpRequired: true,
      labels: {
        ...USUAL_LABELS,
        foco: 'Objetivo de recuperación',
        observaciones: 'Desarrollo de la gestión',
        bloqueos: 'Barreras de recuperación',
      },
      hints: {
        foco: 'Qué se busca recuperar: frecuencia, ticket, portafolio, relación o confianza.',
        hallazgo: 'Qué diagnóstico explica la caída o pérdida del cliente.',
        observaciones: 'Cómo fue la conversación, qué se ofreció y qué respuesta dejó el cliente.',
        bloqueos: 'Motivos que frenan la recompra o reactivación del cliente.',
        accion: 'Qué propuesta o acción quedó definida para recuperar al cliente.',
        compromiso: 'Qué debe ejecutar el equipo para reactivar la cuenta.',
        resultadoEsperado: 'Qué indicador o señal concreta confirmará la recuperación.',
        resultadoObservado: 'Qué comportamiento real mostró el cliente luego de la gestión.',
      },
    },
    REVISION_MERCADERISTA: {
      collaborator: { label: 'Mercaderista revisado', required: true },
      client: { label: 'Punto revisado', required: false },
      actionRequired: true,
      commitmentRequired: true,
      followUpRequired: false,
      labels: {
        ...USUAL_LABELS,
        foco: 'Aspecto de ejecución revisado',
        observaciones: 'Observaciones de ejecución',
        bloqueos: 'Riesgos de ejecución',
        accion: 'Corrección inmediata',
        compromiso: 'Compromiso del mercaderista',
      },
      hints: {
        foco: 'Surtido, rotación, exhibición, material POP, inventario o disciplina de visita.',
        hallazgo: 'Qué hallazgo principal encontraste en la ejecución del mercaderista.',
        observaciones: 'Qué estaba bien, qué estaba mal y qué oportunidad de mejora detectaste.',
        bloqueos: 'Faltantes, materiales, tiempos, cobertura o problemas operativos.',
        accion: 'Qué ajuste concreto se dejó en la ejecución del mercaderista.',
        compromiso: 'Qué debe cumplir después de la revisión.',
        resultadoEsperado: 'Qué mejora debe verse en la próxima visita o revisión.',
        resultadoObservado: 'Qué resultado real se observó después de la corrección.',
      },
    },
    REVISION_CRM: {
      collaborator: { label: 'Colaborador revisado', required: true },
      actionRequired: true,
      commitmentRequired: true,
      followUpRequired: false,
      labels: {
        ...USUAL_LABELS,
        foco: 'Proceso CRM revisado',
        observaciones: 'Observaciones de seguimiento CRM',
        bloqueos: 'Brechas o riesgos',
        accion: 'Ajuste requerido',
        compromiso: 'Compromiso de gestión',
      },
      hints: {
        foco: 'Planeación, frecuencia, registro de visitas, oportunidades, tareas o cierres.',
        hallazgo: 'Qué falla o brecha encontraste en el uso del CRM.',
        observaciones: 'Qué estaba omitido, incompleto o mal ejecutado dentro del proceso CRM.',
        bloqueos: 'Hábitos, omisiones, carga tardía o falta de disciplina comercial.',
        accion: 'Qué corrección concreta debe aplicar el colaborador en CRM.',
        compromiso: 'Qué se comprometió a actualizar o ejecutar en CRM.',
        resultadoEsperado: 'Qué mejora debe verse en disciplina, trazabilidad o cumplimiento.',
        resultadoObservado: 'Qué cambio real se observó luego del ajuste en CRM.',
      },
    },
  };
