import { DatePickerButton } from '@/controls/DatePickerButton';
import { NO_SELLER_ID } from '@/routes/creator/data/creatorRecords';
import type { RouteParameters } from '@/routes/creator/data/useRouteParameters';
import styles from './Creator.module.css';

/** Accounts under which clients are parked; nobody drives their routes. */
const HOLDING_ACCOUNT = /sin vendedor|ref\. clientes/i;

/** The three steps that describe the route. */
export function ParameterSteps({ parameters }: { parameters: RouteParameters }) {
  const sellers = parameters.sellers.filter(({ nombre }) => !HOLDING_ACCOUNT.test(nombre));
  return (
    <>
      <div className="field">
        <span>4. Fecha Asignación</span>
        <DatePickerButton
          value={parameters.date}
          onChange={parameters.setDate}
          buttonClassName={styles.date}
          showCalendarIcon
          fullWidth
        />
      </div>
      <label className="field">
        <span>5. Vendedor </span>
        <select
          className={parameters.seller ? styles.seller : undefined}
          value={parameters.seller?.id ?? NO_SELLER_ID}
          onChange={({ target }) => parameters.setSellerId(target.value)}
        >
          <option value={NO_SELLER_ID}>Sin asignar</option>
          {sellers.map(({ id, nombre }) => (
            <option key={id} value={id}>
              {nombre}
            </option>
          ))}
        </select>
      </label>
      <label className="field">
        <span>6. Nombre Ruta</span>
        <input
          className="input"
          placeholder="Ej: SALADO LUNES"
          value={parameters.routeName}
          onChange={({ target }) => parameters.setRouteName(target.value)}
        />
      </label>
    </>
  );
}
