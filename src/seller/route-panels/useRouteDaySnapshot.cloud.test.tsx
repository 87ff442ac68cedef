import { renderHook } from '@testing-library/react';
import { expect, test } from 'vitest';
import { fail, layOut, signInWith, stored } from '../../../local-cloud/testing/testProject';
import { useRouteDaySnapshot } from './useRouteDaySnapshot';

test("a day's figures are stored once its record can be read, though they change no more", async () => {
  const { id: uid } = await signInWith(['visitas:crear']);
  const record = `kpi_ruta_diaria/${uid}_2026-06-10`;
  await layOut({ [record]: { uid, fecha: '2026-06-10', totalVisitas: 12, routeName: 'Centro' } });
  await fail({ call: 'read', path: record, how: 'refuse', status: 'UNAVAILABLE' });
  renderHook(() =>
    useRouteDaySnapshot({ uid, selectedDate: '2026-06-10', visitasRealizadas: 1 }, true),
  );
  await expect
    .poll(() => stored(record))
    .toMatchObject({ visitasRealizadas: 1, visitasPendientes: 11, routeName: 'Centro' });
});
