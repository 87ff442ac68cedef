/*
 * Describes the manual entry form as data, so that the form needs no code for a single figure. It
 * makes a button from each area and a panel from the chosen one, both in the order given here. A
 * new figure needs an entry in an area and a name that the record's field type knows.
 */
import { Boxes, ChartColumn, type LucideIcon, SquareCheck, Star, Users } from 'lucide-react';
import type { ManualKpiField } from '@/admin/indicators/manualKpiRecord';

export interface ManualKpiInput {
  /**
   * Figures are read and changed under this name, so the same field in two areas would show one
   * shared value. Within an area it also serves as React's key and must not repeat.
   */
  field: ManualKpiField;
  label: string;
  /**
   * The form shows "0" when this is left out.
   */
  placeholder?: string;
  hint?: string;
  /** Good or bad by itself. */
  tone?: 'good' | 'bad';
}

export interface ManualKpiArea {
  /**
   * Must be unique, as it decides which panel is drawn. The form starts with "MARKETING"; if that
   * id changes here, it has to change there too.
   */
  id: string;
  /**
   * Text in the list of areas; `heading` is the title of the panel and may be worded differently.
   */
  button: string;
  heading: string;
  Icon: LucideIcon;
  /**
   * One number field is drawn for each, in this order.
   */
  inputs: readonly ManualKpiInput[];
}

/** What is typed in by hand each month, by who knows it. */
export const MANUAL_KPI_AREAS: readonly ManualKpiArea[] = [
  {
    id: 'MARKETING',
    button: 'Marketing Digital',
    heading: 'Métricas de Marketing',
    Icon: ChartColumn,
    inputs: [
      { field: 'mkt_inversion', label: 'Inversión Total en Ads ($)' },
      { field: 'mkt_leads', label: 'Leads Generados (#)' },
      { field: 'mkt_nuevos_clientes', label: 'Clientes Nuevos Reales (#)' },
    ],
  },
  {
    id: 'WAREHOUSE',
    button: 'Bodega & Logística',
    heading: 'Eficiencia de Bodega',
    Icon: Boxes,
    inputs: [
      { field: 'wh_pedidos_totales_bodega', label: 'Total Pedidos Preparados' },
      { field: 'wh_pedidos_con_error', label: 'Pedidos con Error de Picking' },
      { field: 'wh_inventario_teorico', label: 'Valor Inv. Teórico (Sistema)' },
      { field: 'wh_inventario_fisico', label: 'Valor Inv. Físico (Conteo)' },
    ],
  },
  {
    id: 'SERVICE',
    button: 'Calidad / NPS',
    heading: 'Calidad y NPS',
    Icon: Star,
    inputs: [
      { field: 'svc_encuestas', label: 'Total Encuestas Realizadas' },
      { field: 'svc_promotores', label: 'Promotores (9-10)', tone: 'good' },
      { field: 'svc_detractores', label: 'Detractores (0-6)', tone: 'bad' },
    ],
  },
  {
    id: 'HR',
    button: 'Talento Humano',
    heading: 'Talento Humano',
    Icon: Users,
    inputs: [
      { field: 'hr_empleados_inicio', label: 'Empleados al Inicio del Mes' },
      { field: 'hr_retiros', label: 'Retiros Voluntarios/Despidos' },
    ],
  },
  {
    id: 'AUDIT',
    button: 'Auditoría PDV',
    heading: 'Auditoría de Campo',
    Icon: SquareCheck,
    inputs: [
      {
        field: 'audit_score_promedio',
        label: 'Puntaje Promedio Auditoría (0-100)',
        placeholder: 'Ej: 85',
        hint: 'Ingresa el promedio consolidado de todas las listas de chequeo de supervisión realizadas en este mes.',
      },
    ],
  },
];
