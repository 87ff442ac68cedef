import { LoadFailure } from '@/controls/LoadFailure';
import { LoadingRows } from '@/controls/LoadingRows';
import { Modal } from '@/controls/Modal';
import { InactivityLimitFields } from '@/routes/creator/channel-rules/InactivityLimitFields';
import { TicketBandFields } from '@/routes/creator/channel-rules/TicketBandFields';
import type { ChannelRulesState } from '@/routes/creator/channel-rules/useChannelRules';
import { MessageStrip } from '@/routes/creator/view/MessageStrip';

export function ChannelRulesDialog({ state }: { state: ChannelRulesState }) {
  const { rules, status, change } = state;
  return (
    <Modal
      open={state.dialogOpen}
      onClose={state.closeDialog}
      title="Configurar Canales"
      subtitle="Clasifica clientes por su ticket promedio"
      maxWidth="700px"
      maxHeight="90vh"
      footer={
        <>
          <button className="btn" type="button" onClick={state.closeDialog}>
            Cancelar
          </button>
          <button
            className="btn primary"
            type="button"
            disabled={status !== 'read' || state.isSaving}
            onClick={state.save}
          >
            Guardar
          </button>
        </>
      }
    >
      {status === 'loading' ? <LoadingRows /> : null}
      {status === 'failed' ? (
        <LoadFailure message="No se pudieron cargar las reglas de canales." onRetry={state.retry} />
      ) : null}
      {status === 'read' ? (
        <div className="layout-stack-lg">
          <MessageStrip message={state.saveFailure} />
          <InactivityLimitFields rules={rules} onChange={change} />
          <TicketBandFields bands={rules.rules} onChange={(bands) => change({ rules: bands })} />
        </div>
      ) : null}
    </Modal>
  );
}
