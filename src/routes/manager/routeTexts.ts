import { formatDay } from '@/core/formatting/dateFormats';

type Dated = Partial<Record<'fecha_vigencia' | 'fecha' | 'fecha_creacion' | 'createdAt', unknown>>;

export function routeDateText(route: Dated): string {
  const date = route.fecha_vigencia || route.fecha || route.fecha_creacion || route.createdAt;
  return date ? formatDay(date, 'named') || 'Fecha inválida' : 'Sin fecha';
}

export function capitalizeRouteName(name = ''): string {
  const text = name.trim().toLowerCase();
  return text.charAt(0).toUpperCase() + text.slice(1);
}
