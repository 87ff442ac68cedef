import type { DocumentoSoporteAlegra } from '@/accounting/electronic-invoicing/alegraRecords';
import { ACCEPTED_SUPPORT_BADGE } from '@/accounting/electronic-invoicing/electronicStates';
import { StatePill } from '@/accounting/electronic-invoicing/StatePill';
import { formatCount } from '@/core/formatting/numberFormats';
import { toFiniteNumber } from '@/core/formatting/numbers';
import styles from './ElectronicInvoicing.module.css';

const factsOf = ({ providerName, providerIdentification, date, total }: DocumentoSoporteAlegra) =>
  [
    providerName,
    providerIdentification,
    date || 'Sin fecha',
    `$${formatCount(toFiniteNumber(total))}`,
  ]
    .filter(Boolean)
    .join(' · ');

export function SupportDocumentList({ documents }: { documents: DocumentoSoporteAlegra[] }) {
  return (
    <ul className={styles.supports}>
      {documents.map((document) => (
        <li key={document.id} className={styles.support}>
          <div className={styles.lines}>
            <b>{document.number || document.id}</b>
            <span className="muted">{factsOf(document)}</span>
          </div>
          <StatePill {...ACCEPTED_SUPPORT_BADGE} />
        </li>
      ))}
    </ul>
  );
}
