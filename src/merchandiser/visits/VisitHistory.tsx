import { useState } from 'react';
import { EmptyState } from '@/controls/EmptyState';
import { safeExternalHref } from '@/core/links/safeExternalHref';
import { safePictureSource } from '@/core/links/safePictureSource';
import type { Cliente } from '@/core/records/cliente';
import type { VisitaCliente } from '@/core/records/visitRecords';
import { distinctTexts, toTrimmedText } from '@/core/text/trimmedText';
import { readTimestampMillis } from '@/core/time/timestamps';
import type { AdminUser } from '@/core/users/adminUsers';
import styles from './Visits.module.css';
import { describeVisitAttribution } from './visitAttribution';

const STATE_LOOKS = new Map([
  ['Programada', 'waiting'],
  ['Pendiente', 'waiting'],
  ['En Proceso', 'scheduled'],
  ['Iniciada', 'scheduled'],
  ['Aceptada', 'scheduled'],
  ['Cancelada', 'no'],
  ['Realizada', 'ok'],
  ['Finalizada', 'ok'],
]);

const PHOTO_KINDS = {
  asignación: { label: '📋 Foto de asignación:', alt: 'Foto de asignación' },
  evidencia: { label: '✅ Evidencia de visita:', alt: 'Evidencia de visita' },
};
type PhotoKind = keyof typeof PHOTO_KINDS;

const sortTime = (visit: VisitaCliente) =>
  readTimestampMillis(visit.createdAt) || Date.parse(visit.fecha) || 0;

interface VisitHistoryProps {
  client: Cliente;
  visits: readonly VisitaCliente[];
  users: readonly AdminUser[];
}

/** Everybody's visits to one client, newest first. */
export function VisitHistory({ client, visits, users }: VisitHistoryProps) {
  const history = visits
    .filter((visit) => visit.clienteCodigo === client.codigo)
    .toSorted((a, b) => sortTime(b) - sortTime(a));
  return (
    <section className="card">
      <header className="card-header">
        <h2 className="card-title">Historial de {client.nombre_negocio || client.nombre}</h2>
      </header>
      {history.length === 0 && (
        <EmptyState list="visits" message="No hay historial de visitas para este cliente." />
      )}
      <ol className={styles.history}>
        {history.map((visit) => (
          <li key={visit.id}>
            <header>
              <b>
                Visita: {visit.fecha} ({visit.hora || 'Todo el día'})
              </b>
              {visit.estado && (
                <span className={`pill ${STATE_LOOKS.get(toTrimmedText(visit.estado)) ?? ''}`}>
                  {visit.estado.toUpperCase()}
                </span>
              )}
            </header>
            <p>{visit.motivo}</p>
            {visit.comentario && <p className={styles.comment}>{visit.comentario}</p>}
            <Photos
              kind="asignación"
              addresses={[visit.imageUrlAsignacion, ...(visit.photoUrls ?? [])]}
            />
            <Photos kind="evidencia" addresses={[visit.imageUrl]} />
            <small className="muted">{describeVisitAttribution(visit, users)}</small>
          </li>
        ))}
      </ol>
    </section>
  );
}

function Photos({ kind, addresses }: { kind: PhotoKind; addresses: readonly unknown[] }) {
  const sources = distinctTexts(addresses.map(safePictureSource));
  if (sources.length === 0) return null;
  return (
    <figure className={styles.photos}>
      <figcaption>{PHOTO_KINDS[kind].label}</figcaption>
      {sources.map((source) => (
        <Thumbnail key={source} kind={kind} source={source} />
      ))}
    </figure>
  );
}

function Thumbnail({ kind, source }: { kind: PhotoKind; source: string }) {
  const [hasFailed, setHasFailed] = useState(false);
  if (hasFailed) return null;
  const hide = () => {
    console.error(`Error cargando imagen ${kind}:`, source);
    setHasFailed(true);
  };
  const image = <img src={source} alt={PHOTO_KINDS[kind].alt} loading="lazy" onError={hide} />;
  const href = safeExternalHref(source);
  return href ? (
    <a href={href} target="_blank" rel="noopener noreferrer">
      {image}
    </a>
  ) : (
    image
  );
}
