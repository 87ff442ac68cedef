/*
 * Shows the editor's tab bar, in which one entry is no tab: "Reto" calls `onOpenGoals` and the
 * others call `onSelect`. The active tab is held by the caller.
 */
import { BookOpen, Gift, Info, Settings, Target } from 'lucide-react';
import { type Tab, TabMenu } from '@/controls/TabMenu';
import type { PlanEditorTab } from './planEditorTabs';

const TABS: readonly Tab<PlanEditorTab | 'RETO'>[] = [
  { id: 'GENERAL', label: 'Configuración', icon: <Settings aria-hidden="true" /> },
  { id: 'GUIA', label: 'Guía', icon: <BookOpen aria-hidden="true" /> },
  { id: 'INFO', label: 'Info Plan', icon: <Info aria-hidden="true" /> },
  { id: 'BENEFICIO', label: 'Beneficio', icon: <Gift aria-hidden="true" /> },
  { id: 'RETO', label: 'Reto', icon: <Target aria-hidden="true" /> },
];

interface PlanTabMenuProps {
  active: PlanEditorTab;
  onSelect(tab: PlanEditorTab): void;
  /** "Reto" opens a dialog and is never the active tab. */
  onOpenGoals(): void;
}

/**
 * Testing for 'RETO' also narrows `id` to `PlanEditorTab`, the only type that `onSelect` accepts.
 * Another entry that opens a dialog would need its own branch here.
 */
export function PlanTabMenu({ active, onSelect, onOpenGoals }: PlanTabMenuProps) {
  return (
    <TabMenu
      tabs={TABS}
      active={active}
      onSelect={(id) => (id === 'RETO' ? onOpenGoals() : onSelect(id))}
    />
  );
}
