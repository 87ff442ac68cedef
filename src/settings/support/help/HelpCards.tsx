/*
 * Draws the help screen's cards for the overview, the case templates, the session's diagnostics
 * and the checklist before escalating. None of them keeps state: the diagnostics come in as a
 * prop, and a chosen template goes out through `onUse`, so the screen decides what to do with it.
 * Two cards show the connection through the same helper, which keeps its colours alike.
 */
import { Chip } from '@/settings/support/Chip';
import { Facts } from '@/settings/support/Facts';
import {
  ESCALATION_CHECKLIST,
  SUPPORT_CASE_TEMPLATES,
  type SupportCaseTemplate,
} from '@/settings/support/help/supportHelpContent';
import {
  copySupportDiagnostics,
  NOT_AVAILABLE,
} from '@/settings/support/help/useSupportDiagnostics';
import { SupportCard } from '@/settings/support/SupportCard';
import type { SupportDiagnostics } from '@/settings/support/supportRecords';
import styles from '../Support.module.css';

/**
 * Shared by the cards that show or copy the diagnostics, so that they work on the same snapshot.
 */
interface DiagnosticsProps {
  diagnostics: SupportDiagnostics;
}

/**
 * The text itself decides the colour: exactly 'En linea', without an accent, is green and anything
 * else is red. A change of that wording where the diagnostics are made has to be repeated here.
 */
const connectionText = (online: SupportDiagnostics['online']) => (
  <strong style={{ color: online === 'En linea' ? 'var(--success-deep)' : '#dc2626' }}>
    {online}
  </strong>
);

/**
 * The connection and the role appear twice, as chips for a quick look and again in the labelled
 * facts.
 */
export function OverviewCard({
  diagnostics: { online, role, generatedAt, userName, viewport },
}: DiagnosticsProps) {
  return (
    <SupportCard
      title="Centro operativo de ayuda para usar, validar y reportar la app"
      text="Esta vista concentra lo que normalmente hace falta para soporte real: contexto técnico de la sesión, preguntas frecuentes, rutas de accion y un formulario para registrar casos bien documentados desde la misma app."
    >
      <div className={styles.line}>
        <Chip label={online} />
        <Chip label={role} />
        <Chip label={generatedAt} />
      </div>
      <Facts
        facts={[
          ['Conexion', connectionText(online)],
          ['Usuario', userName],
          ['Rol', role],
          ['Viewport', viewport],
        ]}
      />
    </SupportCard>
  );
}

/**
 * `onUse` receives the whole template, not its title. The title serves as the React key, so two
 * templates must not share one.
 */
export function ShortcutsCard({ onUse }: { onUse(template: SupportCaseTemplate): void }) {
  return (
    <SupportCard
      title="Atajos de soporte"
      text="Usa una plantilla rapida para arrancar el caso con mejor contexto y menos reprocesos."
    >
      <div className={styles.tiles}>
        {SUPPORT_CASE_TEMPLATES.map((template) => (
          <div key={template.title} className={styles.template}>
            <Chip
              label={template.requestType}
              color="var(--on-fill)"
              background={template.badgeColor}
            />
            <strong>{template.title}</strong>
            <p className={styles.note}>{template.description}</p>
            <button className="btn small" type="button" onClick={() => onUse(template)}>
              Usar plantilla
            </button>
          </div>
        ))}
      </div>
    </SupportCard>
  );
}

/**
 * The origin and the address of the view may be empty and then show `NOT_AVAILABLE`; the other
 * facts are shown as they come.
 */
export function DiagnosticsCard({ diagnostics }: DiagnosticsProps) {
  return (
    <SupportCard
      title="Diagnóstico de la sesión"
      text="Este bloque resume el contexto técnico del usuario que reporta."
    >
      <Facts
        facts={[
          ['Estado', connectionText(diagnostics.online)],
          ['Usuario', diagnostics.userName],
          ['Rol', diagnostics.role],
          ['Origen', diagnostics.origin || NOT_AVAILABLE],
          ['Vista actual', diagnostics.href || NOT_AVAILABLE],
          ['Generado', diagnostics.generatedAt],
        ]}
      />
    </SupportCard>
  );
}

/**
 * Each point is its own React key, so the texts of the checklist must differ. Reloading starts the
 * page afresh, which drops whatever is held only in component state, such as a case that has been
 * typed but not sent.
 */
export function ChecklistCard({ diagnostics }: DiagnosticsProps) {
  return (
    <SupportCard
      title="Antes de escalar un caso"
      text="Si completas estos puntos, soporte puede entrar más rápido al problema real."
    >
      <ol className={styles.checklist}>
        {ESCALATION_CHECKLIST.map((point) => (
          <li key={point}>{point}</li>
        ))}
      </ol>
      <div className={styles.actions}>
        <button
          className="btn small"
          type="button"
          onClick={() => copySupportDiagnostics(diagnostics)}
        >
          Copiar resumen técnico
        </button>
        <button className="btn small" type="button" onClick={() => location.reload()}>
          Recargar vista
        </button>
      </div>
    </SupportCard>
  );
}
