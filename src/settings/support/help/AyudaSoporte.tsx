/*
 * Lays out the help screen and holds what its cards share: the reporter, the session's
 * diagnostics, the lookup of agent ids and the draft of a new case. The draft lives here and not
 * in the form card, because the shortcuts card fills it in as well. Both the header button and a
 * chosen template scroll to the form through the same ref. The alerts, ticket and incident cards
 * take no part in the draft.
 */
import { useRef, useState } from 'react';
import { ScreenHeader } from '@/controls/ScreenHeader';
import { ViewIcon } from '@/controls/ViewIcon';
import type { Rol } from '@/core/records/rol';
import type { AdminUser } from '@/core/users/adminUsers';
import type { Usuario } from '@/core/users/userRecords';
import { AlertsCard } from '@/settings/support/AlertsCard';
import {
  ChecklistCard,
  DiagnosticsCard,
  OverviewCard,
  ShortcutsCard,
} from '@/settings/support/help/HelpCards';
import { KnowledgeBase } from '@/settings/support/help/KnowledgeBase';
import { KnownIssuesCard } from '@/settings/support/help/KnownIssuesCard';
import { MyTicketsPanel } from '@/settings/support/help/MyTicketsPanel';
import { SupportCaseForm } from '@/settings/support/help/SupportCaseForm';
import { applyTemplate, EMPTY_SUPPORT_TICKET_FORM } from '@/settings/support/help/supportCase';
import { toSupportReporter } from '@/settings/support/help/supportReporter';
import { useAgentIds } from '@/settings/support/help/useAgentIds';
import {
  copySupportDiagnostics,
  useSupportDiagnostics,
} from '@/settings/support/help/useSupportDiagnostics';
import { scrollToCard } from '@/settings/support/scrollToCard';
import { SUPPORT_COLOR } from '@/settings/support/supportVocabulary';
import styles from '../Support.module.css';

export interface AyudaSoporteProps {
  currentUser: Usuario;
  adminUsers: AdminUser[];
  roles: Rol[];
}

/** Screen AYUDA_SOPORTE, with a header of its own. */
export function AyudaSoporte({ currentUser, adminUsers, roles }: AyudaSoporteProps) {
  // Derived from the user on each render, so a change of the user's data reaches the cards and the
  // email check below.
  const reporter = toSupportReporter(currentUser);
  const diagnostics = useSupportDiagnostics(reporter);
  // One lookup serves both the new case and the follow-up, which await it when they send.
  const findAgentIds = useAgentIds(adminUsers, roles);
  // Handed to `SupportCaseForm` as its ref; null until the card is mounted.
  const formCard = useRef<HTMLElement>(null);
  const [form, setForm] = useState({ ...EMPTY_SUPPORT_TICKET_FORM, contactEmail: reporter.email });
  // The reporter's email that was last offered to the form, kept to notice when it changes.
  const [offeredEmail, setOfferedEmail] = useState(reporter.email);
  // Setting state while rendering makes React render again at once, and the condition stops the
  // loop since both values are then equal. If the email was empty at first and arrives later, it
  // fills an empty contact field; a field that already holds text keeps it.
  if (offeredEmail !== reporter.email) {
    setOfferedEmail(reporter.email);
    setForm({ ...form, contactEmail: form.contactEmail || reporter.email });
  }

  return (
    <div className="global-view-container layout-page">
      <ScreenHeader
        hasTabs
        icon={<ViewIcon name="AYUDA_SOPORTE" size={20} />}
        color={SUPPORT_COLOR}
        title="Ayuda y Soporte"
        subtitle="Base de conocimiento, diagnóstico técnico y registro guiado de casos."
      >
        <div className={styles.headerTools}>
          <button
            className="btn small"
            type="button"
            onClick={() => copySupportDiagnostics(diagnostics)}
          >
            Copiar diagnóstico
          </button>
          <button
            className="btn small primary"
            type="button"
            onClick={() => scrollToCard(formCard.current)}
          >
            Crear caso
          </button>
        </div>
      </ScreenHeader>
      <div className={styles.helpColumns}>
        <div className="layout-stack-lg">
          <OverviewCard diagnostics={diagnostics} />
          <ShortcutsCard
            onUse={(template) => {
              // The template is applied to the current draft, and the result replaces that draft
              // before the form is brought into view.
              setForm(applyTemplate(form, template));
              scrollToCard(formCard.current);
            }}
          />
          <SupportCaseForm
            ref={formCard}
            reporter={reporter}
            findAgentIds={findAgentIds}
            diagnostics={diagnostics}
            form={form}
            onFormChange={setForm}
          />
          <KnowledgeBase />
        </div>
        <div className="layout-stack-lg">
          <AlertsCard screen="help" userId={reporter.id} />
          <MyTicketsPanel reporter={reporter} findAgentIds={findAgentIds} />
          <KnownIssuesCard />
          <DiagnosticsCard diagnostics={diagnostics} />
          <ChecklistCard diagnostics={diagnostics} />
        </div>
      </div>
    </div>
  );
}
