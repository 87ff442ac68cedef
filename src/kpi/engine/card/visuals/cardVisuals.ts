import type { ComponentType } from 'react';
import type { CardViewProps } from '@/kpi/engine/card/cardView';
import { BulletVisual } from '@/kpi/engine/card/visuals/BulletVisual';
import { DonutVisual } from '@/kpi/engine/card/visuals/DonutVisual';
import { DualArcVisual } from '@/kpi/engine/card/visuals/DualArcVisual';
import { GaugeVisual } from '@/kpi/engine/card/visuals/GaugeVisual';
import { LiquidVisual } from '@/kpi/engine/card/visuals/LiquidVisual';
import { PieVisual } from '@/kpi/engine/card/visuals/PieVisual';
import { PointerVisual } from '@/kpi/engine/card/visuals/PointerVisual';
import { PulseVisual } from '@/kpi/engine/card/visuals/PulseVisual';
import { RadarVisual } from '@/kpi/engine/card/visuals/RadarVisual';
import { SegmentRingVisual } from '@/kpi/engine/card/visuals/SegmentRingVisual';
import { SmallRingVisual } from '@/kpi/engine/card/visuals/SmallRingVisual';
import { SolidBarVisual } from '@/kpi/engine/card/visuals/SolidBarVisual';
import { StackVisual } from '@/kpi/engine/card/visuals/StackVisual';

/** By `chartType` exactly as stored. Types without a drawing of their own are missing. */
export const CARD_VISUALS: ReadonlyMap<string | undefined, ComponentType<CardViewProps>> = new Map([
  ['DONUT', DonutVisual],
  ['SOLID_BAR', SolidBarVisual],
  ['LIQUID', LiquidVisual],
  ['RADAR_HEX', RadarVisual],
  ['SEGMENT_RING', SegmentRingVisual],
  ['TARGET_POINTER', PointerVisual],
  ['STACK_METER', StackVisual],
  ['DUAL_ARC', DualArcVisual],
  // The builder no longer offers these; older definitions hold them.
  ['PIE', PieVisual],
  ['GAUGE', GaugeVisual],
  ['SEMICIRCLE', SmallRingVisual],
  ['BULLET', BulletVisual],
  ['PULSE_COLUMNS', PulseVisual],
  ['THERMOMETER', PointerVisual],
  ['STEP_PROGRESS', StackVisual],
]);
