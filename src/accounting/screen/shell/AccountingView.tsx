import { useState } from 'react';
import { useCompanyConfiguration } from '@/accounting/screen/configuration/useCompanyConfiguration';
import { useControlState } from '@/accounting/screen/control/useControlState';
import {
  AccountingScreenContext,
  type AccountingViewProps,
} from '@/accounting/screen/shell/accountingScreen';
import {
  ACCOUNTING_COLOR,
  ACCOUNTING_SECTION_HEADERS,
  ACCOUNTING_SECTIONS,
} from '@/accounting/screen/shell/accountingSections';
import { NoAccess } from '@/accounting/screen/shell/NoAccess';
import { SectionContent } from '@/accounting/screen/shell/SectionContent';
import { useAccountingBase } from '@/accounting/screen/shell/useAccountingBase';
import { useVoucherListState } from '@/accounting/screen/vouchers/voucherListState';
import { LoadFailure } from '@/controls/LoadFailure';
import { ScreenHeader } from '@/controls/ScreenHeader';
import { TabMenu } from '@/controls/TabMenu';
import type { AccountingSection } from '@/core/permissions/accountingCapabilities';
import styles from './accounting.module.css';

const SECTION_TABS = ACCOUNTING_SECTIONS.map((section) => ({
  ...section,
  title: `Abrir ${section.label}`,
  color: ACCOUNTING_COLOR,
}));

/** From their first visit on these are only hidden, and so keep their choices; the others start anew. */
const KEPT_SECTIONS: readonly AccountingSection[] = ['RESUMEN', 'ESTADOS', 'ELECTRONICA'];

export function AccountingView(props: AccountingViewProps) {
  const base = useAccountingBase(props);
  const control = useControlState(base);
  const configuration = useCompanyConfiguration(base);
  const vouchers = useVoucherListState(base);
  const { capabilities, activeSection, loadFailure } = base;

  const [visited, setVisited] = useState([activeSection]);
  if (!visited.includes(activeSection)) setVisited([...visited, activeSection]);

  if (!capabilities.canAccessModule) return <NoAccess isWholeScreen />;

  const mounted = visited.filter(
    (id) => capabilities.sections[id] && (id === activeSection || KEPT_SECTIONS.includes(id)),
  );
  const { subtitle, ...header } = ACCOUNTING_SECTION_HEADERS[activeSection];
  const isConfigured = activeSection === 'CONFIGURACION' && base.status === 'ACTIVA';
  return (
    <AccountingScreenContext value={{ ...base, control, configuration, vouchers }}>
      <div className="global-view-container layout-page">
        <ScreenHeader
          {...header}
          subtitle={
            <>
              {subtitle} {isConfigured && <span className="badge tag-base">Configurada</span>}
            </>
          }
        />
        <TabMenu
          label="Secciones de contabilidad"
          tabs={SECTION_TABS}
          active={activeSection}
          onSelect={base.openSection}
        />
        {loadFailure && <LoadFailure message={loadFailure} onRetry={base.retryLoading} />}
        {!capabilities.sections[activeSection] && <NoAccess />}
        {mounted.map((id) => (
          <div key={id} className={id === activeSection ? undefined : styles.kept}>
            <SectionContent section={id} />
          </div>
        ))}
      </div>
    </AccountingScreenContext>
  );
}
