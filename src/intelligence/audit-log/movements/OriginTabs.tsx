/*
 * Offers the groups of origins as tabs, with the one for all origins first. The ids keep their
 * upper case, since the filter compares them exactly; only the labels are recased.
 */
import { TabMenu } from '@/controls/TabMenu';
import { ALL_ORIGINS } from '@/intelligence/audit-log/movements/movementFilters';

interface OriginTabsProps {
  /** Groups of origins, upper case. */
  options: readonly string[];
  chosen: string;
  onChoose(origin: string): void;
}

/**
 * Lower case comes first because the pattern only raises letters: "FACTURA COMPRA" becomes
 * "Factura Compra".
 */
const titleCase = (words: string) =>
  words.toLowerCase().replace(/(?:^|\s)\S/g, (letter) => letter.toUpperCase());

export function OriginTabs({ options, chosen, onChoose }: OriginTabsProps) {
  const tabs = [ALL_ORIGINS, ...options].map((id) => ({
    id,
    label: titleCase(id),
    color: 'var(--primary)',
  }));
  return <TabMenu label="Origen de movimientos" tabs={tabs} active={chosen} onSelect={onChoose} />;
}
