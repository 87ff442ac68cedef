import { Circle, Download, type LucideIcon, Pencil, Tag } from 'lucide-react';

export interface PlanIconProps {
  /** Any other name draws a circle. */
  name: 'etiqueta' | 'retos' | 'descarga' | 'reglas' | (string & {});
  /** Pixels, 24 by default. */
  size?: number;
  /** The surrounding text colour by default. */
  color?: string;
}

const DRAWINGS = new Map<string, LucideIcon>([
  ['etiqueta', Tag],
  ['retos', Download],
  ['descarga', Download],
  ['reglas', Pencil],
]);

export function PlanIcon({ name, size = 24, color = 'currentColor' }: PlanIconProps) {
  const Drawing = DRAWINGS.get(name) ?? Circle;
  return <Drawing size={size} color={color} aria-hidden="true" />;
}
