import { EmptyState } from '@/controls/EmptyState';
import { CrmIcon } from '@/supervision/crm/CrmIcon';
import { useCrmScreen } from '@/supervision/crm/crmScreenContext';

/** Quotes are written outside the application; the CRM only counts them. */
export function QuotesTab() {
  const { quotes } = useCrmScreen();
  return (
    <section className="card">
      <EmptyState
        icon={<CrmIcon name="fileText" />}
        message={`${quotes.length} Cotizaciones`}
        hint="Módulo en desarrollo"
      />
    </section>
  );
}
