/*
 * Shows a client's visits and, while editing, the form that requests a new one. The visits are
 * filtered once by client code and go to both the history and the evidence, and the form takes the
 * evidence's place during editing. The remaining props pass through to the form untouched, so this
 * component holds no state of its own.
 */
import { memo } from 'react';
import { safePictureSource } from '@/core/links/safePictureSource';
import type { VisitaCliente } from '@/core/records/visitRecords';
import { distinctTexts } from '@/core/text/trimmedText';
import { normalizeClientKey } from '@/seller/identity/clientIdentity';
import styles from '@/seller/visits/MerchandiserVisitEditor.module.css';
import { VisitRequestForm, type VisitRequestFormProps } from '@/seller/visits/VisitRequestForm';

export interface MerchandiserVisitEditorProps extends VisitRequestFormProps {
  isEditing: boolean;
  allVisitas: readonly VisitaCliente[];
}

/**
 * Counts distinct photos across all of the client's visits, not photos per visit.
 */
const EVIDENCE_SHOWN = 3;

const STATE_PILLS = new Map([
  ['Pendiente', 'waiting'],
  ['Finalizada', 'ok'],
  ['Cancelada', 'no'],
]);

/**
 * A state that the table doesn't know still gets a pill, without a class of its own.
 */
const visitHistoryBadgeStyle = (state = '') => `pill ${STATE_PILLS.get(state) ?? ''}`;

/**
 * Both codes are normalized, since stored visits may write a code differently: ' c-1' belongs to
 * C-1.
 */
function visitsOfClient(visits: readonly VisitaCliente[], code: string): VisitaCliente[] {
  const wanted = normalizeClientKey(code);
  return visits.filter(({ clienteCodigo }) => normalizeClientKey(clienteCodigo) === wanted);
}

/** The visits of a client, and the form that books a merchandiser's. */
export const MerchandiserVisitEditor = memo(function MerchandiserVisitEditor({
  isEditing,
  allVisitas,
  ...form
}: MerchandiserVisitEditorProps) {
  const { codigo } = form.selected;
  const visits = visitsOfClient(allVisitas, codigo);
  // The key ties the form's entries to the client's code. Without it, what was typed and
  // photographed for one client would stay in the form when another is selected; a newer record
  // with the same code leaves the entries alone.
  return (
    <div className="layout-stack-lg">
      {isEditing ? <VisitRequestForm key={codigo} {...form} /> : <Evidence visits={visits} />}
      <VisitHistory visits={visits} />
    </div>
  );
});

function Evidence({ visits }: { visits: readonly VisitaCliente[] }) {
  const stored = visits.flatMap((visit) => [
    ...(visit.photoUrls ?? []),
    visit.imageUrl,
    visit.imageUrlAsignacion,
  ]);
  // Duplicates go before the cut, so a photo stored in two fields takes one of the three places.
  // Cutting first could leave fewer pictures than there are.
  const addresses = distinctTexts(stored.map(safePictureSource)).slice(0, EVIDENCE_SHOWN);
  if (addresses.length === 0) return null;
  return (
    <section className="layout-stack-md">
      <h2 className={styles.heading}>Últimas Evidencias</h2>
      <div className={`${styles.photos} ${styles.evidence}`}>
        {addresses.map((address, place) => (
          <div className={styles.photo} key={address}>
            <img src={address} alt={`Evidencia anterior ${place + 1}`} />
          </div>
        ))}
      </div>
    </section>
  );
}

function VisitHistory({ visits }: { visits: readonly VisitaCliente[] }) {
  return (
    <section className="layout-stack-md">
      <h2 className={styles.heading}>Historial de Visitas</h2>
      {visits.length === 0 && <p className="muted">No hay visitas registradas.</p>}
      <ul className={styles.history}>
        {visits.map(({ id, fecha, hora, motivo, estado }) => (
          <li key={id}>
            <p>
              <b>
                {fecha} ({hora || 'N/A'})
              </b>
              <i>{motivo || 'Sin detalles'}</i>
            </p>
            {estado && (
              <span className={visitHistoryBadgeStyle(estado)}>{estado.toUpperCase()}</span>
            )}
          </li>
        ))}
      </ul>
    </section>
  );
}
