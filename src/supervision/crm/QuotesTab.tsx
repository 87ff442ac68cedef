/*
 * Shows the number of quotes held in the CRM screen context, as a plain message without a list or
 * actions.
 */
import { EmptyState } from '@/controls/EmptyState';
import { LoadingRows } from '@/controls/LoadingRows';
import { CrmIcon } from '@/supervision/crm/CrmIcon';
import { useCrmScreen } from '@/supervision/crm/crmScreenContext';

/** Quotes are written outside the application; the CRM only counts them. */
export function QuotesTab() {
  const { quotes, loading } = useCrmScreen();
  // Waits for the quotes, so that no count is shown before they have loaded.
  if (loading.quotes) return <LoadingRows />;
  return (
    <section className="card">
      <EmptyState
        list={null}
        icon={<CrmIcon name="fileText" />}
        message={`${quotes.length} Cotizaciones`}
        hint="Módulo en desarrollo"
      />
    </section>
  );
}
