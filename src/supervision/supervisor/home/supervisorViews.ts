/** With the name under which a view's failure is shown. */
export const SUPERVISOR_VIEWS = {
  INICIO: 'Inicio',
  INTERVENCION: 'Gestión de Intervención',
  AUDITORIA_PDV: 'Auditoría PDV',
  COACHING: 'Coaching',
  CRM: 'CRM',
  OFERTAS: 'Ofertas',
  ESTADO_ACTUAL: 'Estado Actual',
  ACTIVIDAD_RECIENTE: 'Actividad',
};

export type SupervisorView = keyof typeof SUPERVISOR_VIEWS;
