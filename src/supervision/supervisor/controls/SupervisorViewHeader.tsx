/*
 * Looks up the icon and colour for a look key and hands them to ScreenHeader. Title, subtitle and
 * children pass through unchanged in the rest props.
 */
import type { ReactNode } from 'react';
import { ScreenHeader } from '@/controls/ScreenHeader';
import { SUPERVISOR_LOOKS } from './supervisorLooks';

export interface SupervisorViewHeaderProps {
  title: string;
  subtitle: string;
  look: keyof typeof SUPERVISOR_LOOKS;
  /** Buttons beside the title. */
  children?: ReactNode;
}

export function SupervisorViewHeader({ look, ...header }: SupervisorViewHeaderProps) {
  const { Icon, color } = SUPERVISOR_LOOKS[look];
  return <ScreenHeader icon={<Icon aria-hidden="true" />} color={color} {...header} />;
}
