/*
 * Heads a client's entry with the name and location on one side and the standing, a status pill
 * and a score out of 100, on the other.
 */
import type { RotationClientTarget } from './plan/rotationRecords';
import styles from './RotationAssistant.module.css';
import { formatClientLocation } from './rotationFormats';

export type ClientStanding = Pick<
  RotationClientTarget,
  'clientName' | 'status' | 'score' | 'neighborhood' | 'city' | 'channel'
>;

/** Who the client is, and how likely to buy. */
export function ClientHeading({ client }: { client: ClientStanding }) {
  // Any status but this one is shown as a prospect.
  const hasBought = client.status === 'CLIENTE_ACTUAL';
  return (
    <header>
      <div>
        <h3>{client.clientName}</h3>
        <small>{formatClientLocation(client)}</small>
      </div>
      <div className={styles.standing}>
        <span className={hasBought ? 'pill ok' : 'pill preventive'}>
          {hasBought ? 'Cliente actual' : 'Prospecto'}
        </span>
        <b className={styles.lead}>{`${client.score}/100`}</b>
      </div>
    </header>
  );
}
