const DESK_VIEWS = [
  'SUGERIDO',
  'HISTORIAL',
  'FACTURAR',
  'CAMBIOS_DEVOLUCIONES',
  'NO_VENTA',
] as const;

/** Views of the order desk; the order under way survives a change between them. */
export type MerchandiserDeskView = (typeof DESK_VIEWS)[number];

export const isDeskView = (screen: string): screen is MerchandiserDeskView =>
  DESK_VIEWS.some((view) => view === screen);

/** Screens of the merchandiser home; it shows the dashboard for any other text. */
export type MerchandiserScreenId =
  | 'DASHBOARD'
  | 'KPI'
  | 'AVANCE'
  | 'VISITA'
  | 'VISITA_HISTORIAL'
  | 'CLIENTE'
  | 'CREAR_CLIENTE'
  | 'CLIENTE_KPI'
  | 'OFERTAS'
  | 'INCENTIVOS_VIEW'
  | 'COMISIONES_VIEW'
  | 'PARETO_VIEW'
  | 'SIN_STOCK'
  | 'CRM_VIEW'
  | 'RESUMEN'
  | MerchandiserDeskView;
