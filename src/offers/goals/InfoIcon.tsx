/*
 * Draws an information icon of fixed size in the given colour, hidden from screen readers.
 */
import { Info } from 'lucide-react';

export interface InfoIconProps {
  color: string;
}

export function InfoIcon({ color }: InfoIconProps) {
  return <Info size={22} color={color} aria-hidden="true" />;
}
