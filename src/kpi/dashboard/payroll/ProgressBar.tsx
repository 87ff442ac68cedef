/** For the eye alone: its figures stand beside it. */
export function ProgressBar({ percent, color }: { percent: number; color?: string }) {
  const width = `${Math.min(100, Math.max(0, percent))}%`;
  return (
    <div className="kpi-progress-row" aria-hidden="true">
      <div className="kpi-progress-track">
        <div className="kpi-progress-fill" style={{ width, backgroundColor: color }} />
      </div>
    </div>
  );
}
