import { FileText } from 'lucide-react';
import { noVentaIconOptions } from './noVentaReasons';

export interface NoVentaIconProps {
  /** Value of one of `noVentaIconOptions`. */
  icon: string;
  /** Pixels; 24 when not given. */
  size?: number;
  color?: string;
  /** 1.9 when not given. */
  strokeWidth?: number;
}

const glyphs = new Map(noVentaIconOptions.map(({ value, Icon }) => [value, Icon]));

/** Decoration beside the reason's name; the set hides such glyphs from assistive technology. */
export function NoVentaIcon({
  icon,
  size = 24,
  color = 'currentColor',
  strokeWidth = 1.9,
}: NoVentaIconProps) {
  const Icon = glyphs.get(icon) ?? FileText;
  return <Icon size={size} color={color} strokeWidth={strokeWidth} />;
}
