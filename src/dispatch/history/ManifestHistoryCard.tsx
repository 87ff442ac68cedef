import type { ReactNode } from 'react';
import { usePermissions } from '@/core/permissions/usePermissions';
import type { ManifiestoEntrega } from '@/core/records/manifestRecords';
import { useControlTower } from '@/dispatch/control-tower/controlTowerContext';
import { DispatchIcon } from '@/dispatch/control-tower/DispatchIcon';
import { devicePesos } from '@/dispatch/control-tower/devicePesos';
import {
  computeManifestCardFigures,
  type IncidentFigure,
  type ManifestCardFigures,
} from '@/dispatch/history/manifestCardFigures';
import { getManifestLabel, showManifestDate } from '@/dispatch/history/manifestLabel';
import { PayChips } from '@/dispatch/history/PayChips';
import styles from './ManifestHistory.module.css';

export interface ManifestHistoryCardProps {
  manifest: ManifiestoEntrega;
}

export function ManifestHistoryCard({ manifest }: ManifestHistoryCardProps) {
  const { ordersById, travelExpenses } = useControlTower();
  const figures = computeManifestCardFigures(manifest, ordersById, travelExpenses[manifest.id]);
  return (
    <article className={`card ${styles.manifest}`} aria-label={getManifestLabel(manifest)}>
      <CardHead manifest={manifest} />
      <CardTiles manifest={manifest} figures={figures} />
      <footer>
        {manifest.tipoDespacho ? <PayChips manifest={manifest} figures={figures} /> : null}
        <CardActions manifest={manifest} />
      </footer>
    </article>
  );
}

/** Pill classes by state; "waiting" for any other. */
const STATE_LOOKS: Readonly<Record<string, string>> = {
  FINALIZADO: 'ok',
  EN_CURSO: 'moving',
  ASIGNADO: `${styles.assigned}`,
};

function CardHead({ manifest }: ManifestHistoryCardProps) {
  const { entregadorNombre, tipoDespacho, ciudadRuta, creadoPorNombre, estado } = manifest;
  const isTravel = tipoDespacho === 'VIAJERO';
  const type = isTravel && ciudadRuta ? `${tipoDespacho} - ${ciudadRuta}` : tipoDespacho;
  const date = showManifestDate(manifest);
  return (
    <header>
      <div className={styles.who}>
        <h2>{entregadorNombre}</h2>
        {type ? (
          <span className={`badge ${isTravel ? 'tag-oferta' : 'tag-base'}`}>{type}</span>
        ) : null}
        <p>
          <b className={styles.strong}>{getManifestLabel(manifest)}</b>
          {date ? ` • ${date}` : null}
        </p>
        {creadoPorNombre ? <p>{`Creado por: ${creadoPorNombre}`}</p> : null}
      </div>
      <span className={`pill ${STATE_LOOKS[estado] ?? 'waiting'}`}>
        {String(estado ?? '')
          .replace('EN_CURSO', 'EN CURSO')
          .toUpperCase()}
      </span>
    </header>
  );
}

function effectivenessLook(percent: number): string {
  if (percent >= 90) return `${styles.good}`;
  return `${percent >= 60 ? styles.fair : styles.poor}`;
}

interface CardPartProps extends ManifestHistoryCardProps {
  figures: ManifestCardFigures;
}

function CardTiles({ manifest, figures }: CardPartProps) {
  const { counted, delivered, traza } = figures;
  const effectiveness = manifest.porcentajeEfectividad;
  return (
    <dl className={styles.tiles}>
      <Tile label="Pedidos" note={`Traza: ${traza}`}>
        {manifest.estado === 'FINALIZADO' ? `${delivered} / ${counted}` : counted}
      </Tile>
      <Tile label="Efec." look={effectiveness ? effectivenessLook(effectiveness) : ''}>
        {effectiveness ? `${effectiveness}%` : '-'}
      </Tile>
      <Tile label="Recaudo">{devicePesos(figures.recaudo)}</Tile>
      <Tile label="Pago Entregador">{devicePesos(figures.pago)}</Tile>
      <IncidentTile label="Reenvíos" figure={figures.resent} />
      <IncidentTile label="Parciales" figure={figures.partial} />
      <IncidentTile label="Anulados" figure={figures.annulled} />
    </dl>
  );
}

interface TileProps {
  label: string;
  note?: string;
  look?: string;
  children: ReactNode;
}

function Tile({ label, note, look = '', children }: TileProps) {
  return (
    <div>
      <dt>{label}</dt>
      <dd className={`${styles.figure} ${look}`}>{children}</dd>
      {note ? <dd className={styles.note}>{note}</dd> : null}
    </div>
  );
}

function IncidentTile({ label, figure }: { label: string; figure: IncidentFigure }) {
  if (figure.count <= 0 && figure.value <= 0) return null;
  return (
    <Tile label={label} note={`Cantidad: ${figure.count}`}>
      {devicePesos(figure.value)}
    </Tile>
  );
}

function CardActions({ manifest }: ManifestHistoryCardProps) {
  const { openMovement, openManifestEdit, deleteManifest, isBusy } = useControlTower();
  const { has } = usePermissions();
  return (
    <div className={styles.actions}>
      {has('entregas:ver_rastreo') ? (
        <button
          type="button"
          className="icon-btn"
          title="Ver movimiento"
          aria-label="Ver movimiento"
          onClick={() => openMovement(manifest)}
        >
          <DispatchIcon name="route" />
        </button>
      ) : null}
      {has('entregas:asignar') ? (
        <button
          type="button"
          className="icon-btn"
          title="Editar pedidos del manifiesto"
          aria-label="Editar pedidos del manifiesto"
          onClick={() => openManifestEdit(manifest)}
        >
          <DispatchIcon name="pencil" />
        </button>
      ) : null}
      {has('entregas:eliminar_manifiesto') ? (
        <button
          type="button"
          className="icon-btn danger"
          title="Eliminar manifiesto"
          aria-label="Eliminar manifiesto"
          disabled={isBusy}
          onClick={() => deleteManifest(manifest.id)}
        >
          <DispatchIcon name="trash" />
        </button>
      ) : null}
    </div>
  );
}
