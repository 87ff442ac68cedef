import {
  Banknote,
  Box,
  Briefcase,
  Clipboard,
  Flag,
  Gift,
  Heart,
  type LucideIcon,
  Rocket,
  ShieldCheck,
  Smile,
  Sparkles,
  Star,
  Target,
  Trophy,
  Truck,
  User,
  Wallet,
  Zap,
} from 'lucide-react';
import type { Incentivo } from '@/core/records/incentivo';

/** By their stored names, in the order offered. */
export const INCENTIVE_ICONS: ReadonlyMap<string, LucideIcon> = new Map(
  Object.entries({
    Trophy,
    Target,
    Wallet,
    Gift,
    Truck,
    Box,
    Star,
    ShieldCheck,
    Sparkles,
    Clipboard,
    Money: Banknote,
    User,
    Zap,
    Heart,
    Smile,
    Flag,
    Rocket,
    Briefcase,
  }),
);

/** `main` draws icon, amounts and bar; `soft` is the icon's ground. Incentives store a place in this list. */
export const INCENTIVE_COLOR_THEMES = [
  { main: '#10B981', soft: '#DCFCE7' },
  { main: '#3B82F6', soft: '#DBEAFE' },
  { main: '#8B5CF6', soft: '#EDE9FE' },
  { main: '#F59E0B', soft: '#FEF3C7' },
  { main: '#EC4899', soft: '#FCE7F3' },
  { main: '#06B6D4', soft: '#CFFAFE' },
  { main: '#F97316', soft: '#FFEDD5' },
  { main: '#6366F1', soft: '#E0E7FF' },
  { main: '#14B8A6', soft: '#CCFBF1' },
  { main: '#D946EF', soft: '#FAE8FF' },
] as const;

const ICON_OF_METRIC = new Map<Incentivo['metricType'], LucideIcon>([
  ['DELIVERIES_COMPLETED', Truck],
  ['PACKING_COUNT', Box],
  ['PERFECT_INVENTORY', Clipboard],
  ['IMPECCABLE_EXECUTION', ShieldCheck],
  ['INNOVATIVE_PACKAGING', Sparkles],
  ['OUTSTANDING_COLLABORATOR', Star],
]);

function placeOfId(id: string): number {
  let hash = 0;
  for (let at = 0; at < id.length; at++) hash = id.charCodeAt(at) + (hash << 5) - hash;
  return Math.abs(hash) % INCENTIVE_COLOR_THEMES.length;
}

/** The chosen colours, else a pair that always belongs to the same incentive. */
export function incentiveColorPair({ id, colorTheme }: Pick<Incentivo, 'id' | 'colorTheme'>) {
  return (
    INCENTIVE_COLOR_THEMES[colorTheme ?? -1] ??
    INCENTIVE_COLOR_THEMES[placeOfId(id)] ??
    INCENTIVE_COLOR_THEMES[0]
  );
}

export function incentiveIcon({ iconName, metricType, category }: Incentivo): LucideIcon {
  return (
    INCENTIVE_ICONS.get(iconName ?? '') ??
    ICON_OF_METRIC.get(metricType) ??
    (category === 'CONCURSO' ? Gift : Wallet)
  );
}
