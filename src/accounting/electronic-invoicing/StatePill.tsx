import type { StateBadge } from '@/accounting/electronic-invoicing/electronicStates';

export function StatePill({ label, background, color, shape }: StateBadge) {
  return (
    <span
      className="pill"
      style={{
        '--pill-bg': background,
        '--pill-text': color,
        '--pill-shape': `var(--shape-${shape})`,
      }}
    >
      {label}
    </span>
  );
}
