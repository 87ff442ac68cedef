/*
 * Lists the estimated trip costs of the municipalities in the catalogue, hidden behind a toggle.
 * The outer component reads the catalogue and passes the names on; the inner table asks
 * estimateZoneTrip for the figures of one name at a time. Nothing here is stored or passed back to
 * the editor.
 */
import { useState } from 'react';
import { formatDecimal } from '@/core/formatting/numberFormats';
import { getMunicipalityCatalog } from '@/dispatch/travel-cost/municipalityCatalog';
import { estimateZoneTrip } from '@/settings/lists/zoneList';
import styles from './TripCostMasterTable.module.css';

/** Trip costs of every municipality of the built-in catalogue. */
export function TripCostMasterTable() {
  // Closed at first, and CostTable is not rendered while closed. The estimates, one per
  // municipality, are therefore not computed until the user opens the list.
  const [shown, setShown] = useState(false);
  // An empty catalogue ends in the message below, without heading or button.
  const catalog = getMunicipalityCatalog();
  if (catalog.length === 0) return <p>No se pudo cargar la data maestra.</p>;
  return (
    <section className="card">
      <header className={shown ? 'card-header' : `card-header ${styles.closed}`}>
        <h2 className="card-title">Datos Maestros de Gastos</h2>
        <button
          className="btn small"
          type="button"
          aria-expanded={shown}
          onClick={() => setShown(!shown)}
        >
          {shown ? 'Ocultar' : 'Ver Lista'}
        </button>
      </header>
      {shown ? <CostTable municipalities={catalog.map(({ municipio }) => municipio)} /> : null}
    </section>
  );
}

/**
 * The names double as row keys, so they must differ from one another. The total above the table is
 * the number of names, including those without an estimate.
 */
function CostTable({ municipalities }: { municipalities: readonly string[] }) {
  return (
    <>
      <p className={styles.basis}>
        {`Base cálculo: CARRO (40km/gal - Peajes I/V). Total municipios: ${municipalities.length}`}
      </p>
      <div className={`inv-table-wrap ${styles.frame}`}>
        <table className={`inv-table ${styles.table}`}>
          <thead>
            <tr>
              <th>Municipio</th>
              <th className="num">Km</th>
              <th className="num">Gasolina</th>
              <th className="num">Peajes</th>
              <th className="num">Total</th>
            </tr>
          </thead>
          <tbody>
            {municipalities.map((municipality) => {
              // With the name alone, the estimate is for a car and the tolls are left to the
              // estimator, as in a zone whose toll field is empty. A null result still gives a
              // row: the fallbacks turn its four figures into 0.
              const trip = estimateZoneTrip(municipality);
              return (
                <tr key={municipality}>
                  <td>{municipality}</td>
                  <td className="num">{formatDecimal(trip?.kmTotal ?? 0)}</td>
                  <td className="num">{`$${formatDecimal(trip?.gastoGasolinaCOP ?? 0)}`}</td>
                  <td className="num">{`$${formatDecimal(trip?.costoPeajesTotalCOP ?? 0)}`}</td>
                  <td className="num">{`$${formatDecimal(trip?.costoTotalViajeCOP ?? 0)}`}</td>
                </tr>
              );
            })}
          </tbody>
        </table>
      </div>
    </>
  );
}
