/** Shown by their codes. */
export const TASK_AREAS = [
  'ADMINISTRACIÓN',
  'LOGÍSTICA',
  'INVENTARIO',
  'COMPRAS',
  'CARTERA',
  'COMERCIAL',
  'MERCADEO',
  'SERVICIO AL CLIENTE',
  'SOPORTE',
  'GERENCIA',
  'OTRA',
] as const;

export const TASK_PRIORITIES = [
  { id: 'BAJA', label: 'Baja', color: '#0369A1', background: '#E0F2FE' },
  { id: 'MEDIA', label: 'Media', color: '#7C3AED', background: '#F3E8FF' },
  { id: 'ALTA', label: 'Alta', color: '#C2410C', background: '#FFEDD5' },
  { id: 'URGENTE', label: 'Urgente', color: '#B91C1C', background: '#FEE2E2' },
] as const;

export const TASK_STATES = [
  { id: 'PENDIENTE', label: 'Pendiente', color: '#475569', background: '#F1F5F9' },
  { id: 'EN_PROGRESO', label: 'En progreso', color: '#1D4ED8', background: '#DBEAFE' },
  { id: 'PAUSADA', label: 'Pausada', color: '#B45309', background: '#FEF3C7' },
  { id: 'EN_REVISION', label: 'En revisión', color: '#7E22CE', background: '#F3E8FF' },
  { id: 'COMPLETADA', label: 'Completada', color: '#047857', background: '#D1FAE5' },
  { id: 'CANCELADA', label: 'Cancelada', color: '#B91C1C', background: '#FEE2E2' },
] as const;

export const TASK_RELATIONS = [
  { id: 'NINGUNA', label: 'Sin relación' },
  { id: 'CLIENTE', label: 'Cliente' },
  { id: 'OPORTUNIDAD', label: 'Oportunidad' },
  { id: 'PEDIDO', label: 'Pedido' },
  { id: 'RUTA', label: 'Ruta' },
  { id: 'FACTURA', label: 'Factura' },
  { id: 'PRODUCTO', label: 'Producto' },
] as const;

export const TASK_RECURRENCES = [
  { id: 'NINGUNA', label: 'No se repite' },
  { id: 'DIARIA', label: 'Diaria' },
  { id: 'SEMANAL', label: 'Semanal' },
  { id: 'MENSUAL', label: 'Mensual' },
] as const;

export type TaskArea = (typeof TASK_AREAS)[number];
export type TaskPriority = (typeof TASK_PRIORITIES)[number]['id'];
export type TaskState = (typeof TASK_STATES)[number]['id'];
export type TaskRelation = (typeof TASK_RELATIONS)[number]['id'];
export type TaskRecurrence = (typeof TASK_RECURRENCES)[number]['id'];

/** An unknown priority shows as "Media". */
export const describePriority = (code: string) =>
  TASK_PRIORITIES.find(({ id }) => id === code) ?? TASK_PRIORITIES[1];

/** An unknown state shows as "Pendiente". */
export const describeTaskState = (code: string) =>
  TASK_STATES.find(({ id }) => id === code) ?? TASK_STATES[0];

export const isOpenTaskState = (estado: string) =>
  estado !== 'COMPLETADA' && estado !== 'CANCELADA';
