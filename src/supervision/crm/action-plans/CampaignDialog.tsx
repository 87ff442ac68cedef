/*
 * Lets the user pick a target and launches an offer's campaign at the clients it selects.
 * `CampaignTargetFields` edits the target, `selectCampaignClients` turns it into clients,
 * `planCampaign` makes the campaign and `launchCampaign` carries it out. The dialog closes by
 * itself only after a launch has succeeded; a failed one leaves it open with its target.
 */
import { useRef, useState } from 'react';
import { Modal } from '@/controls/Modal';
import { useAction } from '@/controls/useAction';
import { showErrorAlert, showSuccessAlert } from '@/core/messages/alertService';
import type { Oferta } from '@/offers/record/oferta';
import { CampaignTargetFields } from '@/supervision/crm/action-plans/CampaignTargetFields';
import {
  type CampaignTarget,
  selectCampaignClients,
} from '@/supervision/crm/action-plans/campaignTarget';
import { type Campaign, launchCampaign, planCampaign } from '@/supervision/crm/campaignService';
import { useCrmScreen } from '@/supervision/crm/crmScreenContext';

export function CampaignDialog({ oferta, onClose }: { oferta: Oferta; onClose(): void }) {
  const { write } = useCrmScreen();
  const [target, setTarget] = useState<CampaignTarget>({ tipo: 'ALL', value: '' });
  const launching = useAction();
  /** By their targets: a campaign that broke off goes on with the next press. */
  const begun = useRef(new Map<string, Campaign>());
  // Stands after the hooks, because React needs them to run in the same order on every render.
  if (!write.has('crm:campanas_gestionar')) return null;

  const launch = async () => {
    // Two targets with the same kind and value give the same text, so going to another target and
    // back finds the campaign already begun.
    const key = JSON.stringify(target);
    const campaign =
      begun.current.get(key) ?? planCampaign(selectCampaignClients(write.clientes, target));
    // Returns before the campaign is remembered, so the next press selects again from the clients
    // known by then.
    if (campaign.size === 0) return showErrorAlert('No se encontraron clientes con este criterio.');
    // Must come before the launch: if that throws, the next press has to find this campaign and
    // not plan a second one.
    begun.current.set(key, campaign);
    const count = await launchCampaign(write, oferta, campaign);
    showSuccessAlert(`¡Campaña Lanzada! Se asignaron ${count} oportunidades al Pipeline.`);
    onClose();
  };

  // While a launch runs, closing is ignored, both buttons are disabled and the fields are inert,
  // so neither the target nor the dialog can change under it.
  return (
    <Modal
      open
      title="Lanzamiento de Estrategia"
      subtitle={oferta.nombre}
      maxWidth="500px"
      onClose={() => launching.isRunning() || onClose()}
      footer={
        <>
          <button
            className="btn"
            type="button"
            disabled={launching.isBusy}
            onClick={() => onClose()}
          >
            Cancelar
          </button>
          <button
            className="btn primary"
            type="button"
            disabled={launching.isBusy}
            onClick={() => launching.run(launch, 'Error al lanzar la campaña masiva.')}
          >
            {launching.isBusy ? 'Procesando...' : 'LANZAR AHORA'}
          </button>
        </>
      }
    >
      <div className="layout-stack-lg" inert={launching.isBusy}>
        <p>
          <strong>Objetivo:</strong> Genera oportunidades en el pipeline según tu segmentación.
        </p>
        <CampaignTargetFields clientes={write.clientes} target={target} onChange={setTarget} />
      </div>
    </Modal>
  );
}
