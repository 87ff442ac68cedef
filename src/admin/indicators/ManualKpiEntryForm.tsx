/*
 * Lets the user choose a month and an area and type in that area's figures. One hook holds the
 * month, the figures and the progress of reading and saving; the panel only shows them and reports
 * changes back. The areas are drawn from a list, one panel at a time.
 */
import { Save } from 'lucide-react';
import { useState } from 'react';
import { MANUAL_KPI_AREAS, type ManualKpiArea } from '@/admin/indicators/manualKpiAreas';
import { useManualFigures } from '@/admin/indicators/useManualFigures';
import { NumberField } from '@/controls/NumberField';
import styles from './ManualKpiEntryForm.module.css';

/**
 * Taken from the hook's result, so the panel's props follow a change there without a second
 * declaration.
 */
type Figures = ReturnType<typeof useManualFigures>;

/** The screen "DATA_ENTRY": a month's operating figures typed in by hand. */
export function ManualKpiEntryForm() {
  // Has to be the id of an existing area, or no panel would be drawn.
  const [areaId, setAreaId] = useState('MARKETING');
  // Kept above the panels, so figures typed in one area are still there after a look at another.
  const month = useManualFigures();
  return (
    <div className="global-view-container layout-page">
      <header className={`card ${styles.bar}`}>
        <h2 className="card-title">Ingreso de Datos Operativos Reales</h2>
        <label>
          Periodo de Cierre:
          <input
            className="input"
            type="month"
            value={month.period}
            onChange={(event) => month.choosePeriod(event.target.value)}
          />
        </label>
      </header>
      <div className={styles.columns}>
        <nav aria-labelledby="manual-kpi-areas">
          <h3 id="manual-kpi-areas">Áreas de Registro</h3>
          {MANUAL_KPI_AREAS.map(({ id, button, Icon }) => (
            <button
              key={id}
              type="button"
              aria-current={id === areaId ? 'true' : undefined}
              onClick={() => setAreaId(id)}
            >
              <Icon aria-hidden="true" />
              {button}
            </button>
          ))}
        </nav>
        {MANUAL_KPI_AREAS.filter(({ id }) => id === areaId).map((area) => (
          <AreaPanel key={area.id} area={area} month={month} />
        ))}
      </div>
    </div>
  );
}

/**
 * Has no state of its own. Each input reads its figure by field name and reports a change of that
 * one field, such as `{ mkt_leads: '41' }`. Saving names no area.
 */
function AreaPanel({ area, month }: { area: ManualKpiArea; month: Figures }) {
  const { heading, Icon, inputs } = area;
  const { figures, isBusy } = month;
  return (
    <form
      className={`card fade-in-up ${styles.panel}`}
      onSubmit={(event) => {
        // Without this the browser would send the form itself and load the page anew. Enter in a
        // field comes here too, but not while the submit button is disabled, that is while busy or
        // without a month.
        event.preventDefault();
        void month.save();
      }}
    >
      <h3>
        <Icon aria-hidden="true" />
        {heading}
      </h3>
      <div className="form-grid">
        {inputs.map(({ field, label, placeholder = '0', hint, tone }) => (
          <label key={field} className={`field ${tone ? styles[tone] : ''}`}>
            <span>{label}</span>
            <NumberField
              kind="decimals"
              placeholder={placeholder}
              value={figures[field]}
              // What is on its way would replace what is typed.
              readOnly={month.isReading}
              onChange={(number) => month.change({ [field]: number })}
            />
            {hint && <small>{hint}</small>}
          </label>
        ))}
      </div>
      <footer>
        <button className="btn primary" type="submit" disabled={isBusy || !month.period}>
          <Save aria-hidden="true" />
          {isBusy ? 'Guardando...' : 'Guardar Datos'}
        </button>
      </footer>
    </form>
  );
}
