/** Filled to a percent that stands beside it in words. */
export function ProgressBar({ percent }: { percent: number }) {
  return (
    <div className="kpi-progress-row" aria-hidden="true">
      <div className="kpi-progress-track">
        <div className="kpi-progress-fill" style={{ width: `${percent}%` }} />
      </div>
    </div>
  );
}
