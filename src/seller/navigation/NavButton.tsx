/*
 * Draws one button with icon and label for the seller's navigation bars, and marks the screen
 * shown for assistive technology.
 */
import type { LucideIcon } from 'lucide-react';

interface NavButtonProps {
  label: string;
  icon: LucideIcon;
  title?: string;
  /** The button of the screen shown does nothing. */
  isCurrent: boolean;
  disabled?: boolean;
  onPress(): void;
}

export function NavButton(props: NavButtonProps) {
  const { label, icon: Icon, title, isCurrent, disabled, onPress } = props;
  return (
    <button
      type="button"
      title={title}
      aria-current={isCurrent ? 'page' : undefined}
      disabled={disabled}
      onClick={(event) => {
        // Keeps the click from handlers on the elements around the bar.
        event.stopPropagation();
        if (!isCurrent) onPress();
      }}
    >
      <Icon aria-hidden="true" />
      {label}
    </button>
  );
}
