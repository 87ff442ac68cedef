/*
 * Checks against a local test project who may store and delete audits. Each test lays out
 * documents, signs in with certain permissions, tries the action and then reads what is stored.
 */
import { expect, test } from 'vitest';
import { deleteFieldRecord } from '@/supervision/reports/deleteFieldReports';
import { layOut, signInWith, stored } from '../../../local-cloud/testing/testProject';
import { saveAudit } from './saveAudit';

/**
 * The type PDV matters: only then does saveAudit also update the client, which the first test
 * relies on.
 */
const anAudit = (supervisorId: string) => ({
  supervisorId,
  tipo: 'PDV' as const,
  fecha: '2026-06-10',
  checklist: [],
  puntajeTotal: 71,
  comentarios: '',
});

test("nothing is stored for a client that is gone, or in another person's name", async () => {
  await layOut({ 'clientes/viejo': { codigo: 'C-1073' } });
  const { id } = await signInWith(['visitas:ver']);
  // saveAudit gives this same message for every failure, so the message alone can't show that
  // nothing was written; the reads at the end do.
  const refused = 'No se pudo guardar la auditoría.';
  await expect(saveAudit(anAudit(id), { auditId: 'a', clientDocumentId: 'gone' })).rejects.toThrow(
    refused,
  );
  await expect(
    saveAudit(anAudit('other'), { auditId: 'a', clientDocumentId: 'viejo' }),
  ).rejects.toThrow(refused);
  // Both tries used the id 'a', so one read covers them.
  expect(await stored('registros_auditorias/a')).toBeFalsy();
  expect(await stored('clientes/viejo')).toEqual({ codigo: 'C-1073' });
});

test('a seller deletes no audit; a reader of the log does', async () => {
  await layOut({ 'registros_auditorias/b': anAudit('sofia') });
  await signInWith(['clientes:ver', 'visitas:ver']);
  await expect(deleteFieldRecord('registros_auditorias', 'b')).rejects.toMatchObject({
    code: 'permission-denied',
  });
  await signInWith(['clientes:ver', 'reportes:ver']);
  await deleteFieldRecord('registros_auditorias', 'b');
  expect(await stored('registros_auditorias/b')).toBeFalsy();
});
