/*
 * Lists the published incidents for the users of the help screen, read only. The rows come from
 * `useIncidents`; those that are not active are left out, so an incident withdrawn at the desk
 * disappears from here though its record remains.
 */
import { Chip } from '@/settings/support/Chip';
import { ListState } from '@/settings/support/ListState';
import { SupportCard } from '@/settings/support/SupportCard';
import { formatLastChange } from '@/settings/support/supportRules';
import { knownIssueStyle } from '@/settings/support/supportVocabulary';
import { useIncidents } from '@/settings/support/useSupportList';
import styles from '../Support.module.css';

const SHOWN = 6;

export function KnownIssuesCard() {
  const incidents = useIncidents();
  // Filtering comes before cutting. With 8 incidents of which the first 3 are inactive, this shows
  // 5; cutting to 6 first would leave 3. `ListState` gets these rows instead of the full ones, so
  // its idea of an empty list matches what is shown.
  const rows = incidents.rows.filter(({ active }) => active).slice(0, SHOWN);
  return (
    <SupportCard
      title="Incidencias conocidas"
      text="Casos activos o ya mitigados que soporte tiene publicados para consulta inmediata."
    >
      <ListState
        list={{ ...incidents, rows }}
        empty="No hay incidencias publicadas en este momento."
      >
        <ul className={styles.rows}>
          {rows.map((incident) => (
            <li key={incident.id} className={styles.box}>
              <div className={styles.spread}>
                <small className={styles.note}>{incident.module || 'General'}</small>
                <Chip {...knownIssueStyle(incident.status)} />
              </div>
              <strong>{incident.title || 'Incidencia conocida'}</strong>
              <p className={styles.typed}>{incident.summary || 'Sin resumen'}</p>
              {incident.workaround ? (
                <p className={styles.typed}>
                  <b>Mitigación:</b> {incident.workaround}
                </p>
              ) : null}
              <small className={styles.note}>{`Actualizado ${formatLastChange(incident)}`}</small>
            </li>
          ))}
        </ul>
      </ListState>
    </SupportCard>
  );
}
