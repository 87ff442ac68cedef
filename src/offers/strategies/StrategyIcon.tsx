/*
 * Draws the icon that a strategy's data asks for by name. The name is looked up in a fixed table
 * of Lucide drawings, and a name outside the table falls back to a warning circle instead of
 * failing.
 */
import {
  Banknote,
  Calendar,
  CircleAlert,
  Gift,
  House,
  Layers,
  LayoutGrid,
  Lock,
  type LucideIcon,
  Megaphone,
  Package,
  Paintbrush,
  PanelsTopLeft,
  Scissors,
  ShieldCheck,
  ShoppingCart,
  Sunrise,
  Target,
  Trophy,
  Zap,
} from 'lucide-react';

export interface StrategyIconProps {
  /** An unknown or missing name draws a circle with an exclamation mark. */
  name?: string;
  /** Pixels, 24 by default. */
  size?: number;
  /** The surrounding text colour by default. */
  color?: string;
}

/**
 * The keys are the names used in the strategy data, not Lucide's own: "store" draws House.
 * Renaming a key raises no type error, it just turns the icons that use it into the fallback.
 * `undefined` is allowed as a key type so that a missing name can be looked up directly.
 */
const DRAWINGS = new Map<string | undefined, LucideIcon>([
  ['grid', LayoutGrid],
  ['layout', PanelsTopLeft],
  ['calendar', Calendar],
  ['gift', Gift],
  ['lock', Lock],
  ['layers', Layers],
  ['zap', Zap],
  ['store', House],
  ['box', Package],
  ['paint', Paintbrush],
  ['megaphone', Megaphone],
  ['scissors', Scissors],
  ['banknote', Banknote],
  ['shopping-cart', ShoppingCart],
  ['trophy', Trophy],
  ['sunrise', Sunrise],
  ['shield-check', ShieldCheck],
  ['target', Target],
]);

export function StrategyIcon({ name, size = 24, color = 'currentColor' }: StrategyIconProps) {
  const Drawing = DRAWINGS.get(name) ?? CircleAlert;
  // Hidden from screen readers, so the text beside the icon has to carry the meaning.
  return <Drawing size={size} color={color} aria-hidden="true" />;
}
