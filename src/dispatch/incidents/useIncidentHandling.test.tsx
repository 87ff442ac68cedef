import { act, renderHook } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { useAction } from '@/controls/useAction';
import { confirmAction, showErrorAlert, showSuccessAlert } from '@/core/messages/alertService';
import { approveIncident } from '@/dispatch/incidents/incidentActions';
import { useIncidentHandling } from '@/dispatch/incidents/useIncidentHandling';
import { anOrder } from '@/testing/sampleRecords';

vi.mock('@/core/messages/alertService');
vi.mock('@/dispatch/incidents/incidentActions', () => ({ approveIncident: vi.fn() }));
vi.mock('@/dispatch/control-tower/controlTowerContext', () => ({
  useControlTower: () => ({
    selectedOrderIds: [],
    pendingIncidents: [],
    runWrite: useAction().run,
  }),
}));

test('incidents confirmed while another is still being saved are settled too, each with its own word', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  vi.mocked(confirmAction).mockImplementation((_, action) => void action());
  vi.mocked(approveIncident)
    .mockReturnValueOnce(new Promise(() => {}))
    .mockResolvedValueOnce()
    .mockRejectedValueOnce(new Error('Sin conexión'));
  const { result } = renderHook(useIncidentHandling);

  for (const id of ['slow', 'quick', 'refused']) {
    await act(async () => result.current.approve(anOrder({ id })));
  }

  expect(approveIncident).toHaveBeenCalledTimes(3);
  expect(showSuccessAlert).toHaveBeenCalledExactlyOnceWith('Gestionado');
  expect(showErrorAlert).toHaveBeenCalledExactlyOnceWith('Error');
});
