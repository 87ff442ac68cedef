/*
 * Sorts screens into the three titled sections of the menu and recases labels for it. Two sets
 * name the strategic and operative screens, and whatever is in neither counts as administrative.
 */
import type { ScreenId } from '@/controls/navigation/screenIds';

export type MenuSection = 'ESTRATEGICO' | 'OPERATIVO' | 'ADMINISTRATIVO';

/**
 * The order here is the order in which the menu draws its sections.
 */
export const MENU_SECTIONS: readonly { id: MenuSection; title: string }[] = [
  { id: 'ESTRATEGICO', title: 'Estratégico' },
  { id: 'OPERATIVO', title: 'Operativo' },
  { id: 'ADMINISTRATIVO', title: 'Administrativo' },
];

const STRATEGIC_VIEWS: ReadonlySet<ScreenId> = new Set<ScreenId>([
  'KPI_VIEW',
  'KPI_CHARTS',
  'REPORTES',
  'SALUD_INVENTARIO',
  'FLUJO_DE_CAJA',
  'CRM',
  'OFERTAS',
  'VENTAS_LIST',
]);

const OPERATIVE_VIEWS: ReadonlySet<ScreenId> = new Set<ScreenId>([
  'PEDIDOS_LIST',
  'CARGUE_DIARIO',
  'ENTREGAS',
  'GESTOR_RUTAS',
  'CLIENTES_LIST',
  'INVENTARIO_LIST',
  'PRODUCTOS',
  'MERCANCIA_CARGA',
  'APK_ANDROID_DOWNLOAD',
]);

/**
 * A new screen falls under ADMINISTRATIVO until it is added to a set. Were it in both, ESTRATEGICO
 * would win, being asked first.
 */
export function getMenuSectionForView(view: ScreenId): MenuSection {
  if (STRATEGIC_VIEWS.has(view)) return 'ESTRATEGICO';
  return OPERATIVE_VIEWS.has(view) ? 'OPERATIVO' : 'ADMINISTRATIVO';
}

/** Each section keeps the order of the input. */
export function groupViewsBySection(views: readonly ScreenId[]): Record<MenuSection, ScreenId[]> {
  // Made anew on each call, with empty lists for sections that get no view.
  const sections: Record<MenuSection, ScreenId[]> = {
    ESTRATEGICO: [],
    OPERATIVO: [],
    ADMINISTRATIVO: [],
  };
  for (const view of views) sections[getMenuSectionForView(view)].push(view);
  return sections;
}

/** "BUZÓN ERP" as "Buzón Erp". */
export function toMenuTitleCase(label: string): string {
  // Only a space starts a new word: 'a-b c' becomes 'A-b C'.
  return label
    .toLowerCase()
    .split(' ')
    .map((word) => word.charAt(0).toUpperCase() + word.slice(1))
    .join(' ');
}
