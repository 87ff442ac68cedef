/*
 * Tries the monthly form against a local cloud project, from choosing a month to what is stored
 * after saving. Before each test one month is laid out anew, so the tests don't depend on each
 * other's changes. The second test makes reading fail, to see that stored figures aren't
 * overwritten unread.
 */
import { cleanup, fireEvent, render, screen, waitFor } from '@testing-library/react';
import { afterEach, beforeAll, beforeEach, expect, test } from 'vitest';
import { ManualKpiEntryForm } from '@/admin/indicators/ManualKpiEntryForm';
import { AlertModal } from '@/core/messages/AlertModal';
import { fail, layOut, signInWith, stored } from '../../../local-cloud/testing/testProject';

const MAY = 'kpi_manual_registros/KPI_REG_2026-05';
const refusal = {
  call: 'read',
  path: 'kpi_manual_registros',
  how: 'refuse',
  status: 'PERMISSION_DENIED',
} as const;

beforeAll(() => signInWith(['kpi:ver_config']));
// `nota` has no field in the form; it is there to show whether saving keeps what the form doesn't
// know.
beforeEach(() =>
  layOut({
    [MAY]: { periodo: '2026-05', mkt_leads: '40', mkt_inversion: 0, hr_retiros: '2', nota: 'x' },
  }),
);
afterEach(cleanup);

const field = (name: RegExp) => screen.getByLabelText<HTMLInputElement>(name);
/**
 * The pattern fits both "Guardar Datos" and "Guardando...", so the button is found in either
 * state.
 */
const save = () => screen.getByRole<HTMLButtonElement>('button', { name: /Guarda/ });
const isIdle = () => waitFor(() => expect(save().textContent).toBe('Guardar Datos'));

async function openMonth(month: string) {
  // The form draws no messages itself, so the modal is put beside it for the texts that the tests
  // wait for.
  render(
    <>
      <AlertModal />
      <ManualKpiEntryForm />
    </>,
  );
  await isIdle();
  fireEvent.change(field(/Periodo/), { target: { value: month } });
}

test('a month is read, corrected and stored with all its figures', async () => {
  await openMonth('2026-05');
  await waitFor(() => expect(field(/Leads/).value).toBe('40'));
  // The stored number 0 is expected to appear as an empty field.
  expect(field(/Ads/).value).toBe('');
  fireEvent.change(field(/Ads/), { target: { value: '500000' } });
  fireEvent.click(save());
  await screen.findByText('Datos Guardados');
  expect(await stored(MAY)).toMatchObject({
    periodo: '2026-05',
    mkt_inversion: '500000',
    mkt_leads: '40',
    hr_retiros: '2',
    svc_encuestas: '',
    nota: 'x',
    updatedAt: expect.stringMatching(/Z$/),
  });

  // Nothing typed for one month goes to the next, and without a month there is nothing to store.
  fireEvent.change(field(/Periodo/), { target: { value: '2026-04' } });
  expect(field(/Leads/).value).toBe('');
  fireEvent.change(field(/Periodo/), { target: { value: '' } });
  await isIdle();
  expect(save().disabled).toBe(true);
});

test('a month that could not be read keeps its figures', async () => {
  await openMonth('');
  // Only reads are refused, so the first attempt to save fails although writing is allowed. The
  // stored 40 has to survive it.
  await fail({ ...refusal, times: 2 });
  fireEvent.change(field(/Periodo/), { target: { value: '2026-05' } });
  await isIdle();
  fireEvent.change(field(/Leads/), { target: { value: '41' } });
  fireEvent.click(save());
  await screen.findByText('Error al guardar');
  expect(await stored(MAY)).toMatchObject({ mkt_leads: '40' });

  await isIdle();
  fireEvent.click(save());
  // With reading possible again, the typed 41 wins, and the untouched 2 still comes from the
  // stored month.
  const kept = { mkt_leads: '41', hr_retiros: '2' };
  await waitFor(async () => expect(await stored(MAY)).toMatchObject(kept));
});
