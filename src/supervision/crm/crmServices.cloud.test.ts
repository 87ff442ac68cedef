import { expect, test, vi } from 'vitest';
import { type CrmActividad, readActivity, readOpportunity } from '@/core/records/crmRecords';
import {
  type ActivityFormValues,
  newActivityForm,
  toActivityForm,
} from '@/supervision/crm/activities/activityForm';
import { resolveActivity } from '@/supervision/crm/activities/resolveActivity';
import { completeActivity, saveActivity } from '@/supervision/crm/activityService';
import {
  OPPORTUNITIES,
  subscribeCrmCollection,
  subscribeScopedCrmRecords,
} from '@/supervision/crm/crmCollections';
import type { CrmWriteContext } from '@/supervision/crm/crmWriteContext';
import { moveOpportunityStage, saveOpportunity } from '@/supervision/crm/opportunityService';
import { toOpportunityForm } from '@/supervision/crm/pipeline/opportunityForm';
import { aClient } from '@/testing/sampleRecords';
import {
  fail,
  layOut,
  signInWith,
  stored,
  storedIn,
} from '../../../local-cloud/testing/testProject';

/** The device lets everything pass, so the cloud's rights decide. */
const context: CrmWriteContext = {
  has: () => true,
  actor: { id: '', nombre: '', role: '' },
  clientes: [aClient({ codigo: 'C-1' })],
  users: [],
};
const visit = { tipo: 'Mercaderista', fecha: '2026-06-12', clienteCodigo: 'C-1' };

async function save(form: ActivityFormValues, edited: CrmActividad | null, by = context) {
  const resolved = await resolveActivity(by, form, { stored: edited, isStateChosen: false });
  if (resolved) await saveActivity(by, resolved, { id: edited?.id ?? 'new', stored: edited });
}

test('a new visit leaves alone the finished and the taken visits of its day', async () => {
  await layOut({
    'clientes_visitas/done': { ...visit, estado: 'Finalizada' },
    'clientes_visitas/taken': { ...visit, estado: 'Pendiente' },
    'crm_actividades/holder': { visitaId: 'taken' },
  });
  await signInWith(['crm:actividades_crear']);
  const form = newActivityForm({ id: '', nombre: '' });
  await save(
    {
      ...form,
      cliente_id: 'C-1',
      tipo: 'VISITA',
      titulo: 'Visita Mercaderista: Surtir',
      fecha: '2026-06-12T09:00',
    },
    null,
  );
  const visits = await storedIn('clientes_visitas');
  expect(visits).toHaveLength(3);
  expect(visits.filter(({ motivo }) => motivo)).toMatchObject([
    { motivo: 'Surtir', hora: '09:00' },
  ]);
});

test("an edit keeps the visit's own state, comment and unlisted client; completing finishes both", async () => {
  const activity = {
    tipo: 'VISITA',
    visitaId: 'v',
    cliente_id: 'C-9',
    titulo: 'Antes',
    descripcion: 'Texto',
    fecha: new Date('2026-06-12T09:00'),
  };
  const own = {
    clienteCodigo: 'C-9',
    clienteNombre: 'La 9',
    estado: 'Aceptada',
    comentario: 'Llevar afiches',
  };
  await layOut({ 'clientes_visitas/v': { ...visit, ...own }, 'crm_actividades/a': activity });
  const edited = readActivity({ ...activity, id: 'a' });
  await signInWith(['crm:actividades_editar']);
  await save({ ...toActivityForm(edited), titulo: 'Después' }, edited);
  expect(await stored('clientes_visitas/v')).toMatchObject({ ...own, motivo: 'Después' });

  await signInWith(['crm:actividades_finalizar']);
  await completeActivity(context, edited, ' Hecho ');
  expect(await stored('clientes_visitas/v')).toMatchObject({ estado: 'Finalizada' });
  expect(await stored('crm_actividades/a')).toMatchObject({
    completada: true,
    resultado: ' Hecho ',
  });
});

test('lists come within a scope, and without their index; looking is not moving', async () => {
  const at = (day: number) => ({ fecha_actualizacion: new Date(2026, 5, day) });
  await layOut({
    'crm_oportunidades/both': { cliente_id: 'C-39', owner_id: 'ana', ...at(1) },
    'crm_oportunidades/owned': { cliente_id: 'X', owner_id: 'ana', ...at(2) },
    'crm_oportunidades/foreign': { cliente_id: 'X', ...at(3) },
  });
  await signInWith(['crm:ver']);
  let ids: string[] = [];
  const take = (rows: { id: string }[]) => {
    ids = rows.map(({ id }) => id);
  };
  const cliente_id = Array.from({ length: 40 }, (_, place) => `C-${place}`);
  const stopScoped = subscribeScopedCrmRecords(
    OPPORTUNITIES,
    { cliente_id, owner_id: ['ana'] },
    take,
  );
  await expect.poll(() => ids).toEqual(['owned', 'both']);
  stopScoped();

  const stopOnline = subscribeCrmCollection(OPPORTUNITIES, take, { onDevice: false });
  await expect.poll(() => ids).toEqual(['foreign', 'owned', 'both']);
  stopOnline();

  await fail({
    call: 'read',
    path: 'crm_oportunidades',
    how: 'refuse',
    status: 'FAILED_PRECONDITION',
  });
  const stop = subscribeCrmCollection(OPPORTUNITIES, take, { onDevice: true });
  await expect.poll(() => ids).toEqual(['both', 'foreign', 'owned']);
  stop();
  const onRefused = vi.fn();
  moveOpportunityStage('both', 'GANADO', onRefused);
  await expect.poll(() => onRefused.mock.lastCall?.[0]?.code).toBe('permission-denied');
});

test('an edit keeps what others stored while the form stood open', async () => {
  const activity = { tipo: 'VISITA', visitaId: 'w', cliente_id: 'C-1', titulo: 'Surtir' };
  const opportunity = { titulo: 'Nevera', etapa: 'PROPUESTA', status: 'ABIERTA', valor: 9 };
  const at = { fecha: new Date('2026-06-12T09:00') };
  await layOut({
    'clientes_visitas/w': { ...visit, estado: 'Finalizada', comentario: 'Vendí 2' },
    'crm_actividades/w': {
      ...activity,
      ...at,
      descripcion: 'Resultado: vendí 2',
      completada: true,
    },
    'crm_oportunidades/w': { ...opportunity, etapa: 'GANADO', status: 'GANADA' },
  });
  await signInWith(['crm:actividades_editar', 'crm:oportunidades_editar']);
  const opened = readActivity({ ...activity, ...at, descripcion: 'Llevar afiches', id: 'w' });
  await save({ ...toActivityForm(opened), titulo: 'Surtir nevera' }, opened);
  expect(await stored('crm_actividades/w')).toMatchObject({
    titulo: 'Surtir nevera',
    descripcion: 'Resultado: vendí 2',
    completada: true,
  });
  expect(await stored('clientes_visitas/w')).toMatchObject({
    estado: 'Finalizada',
    comentario: 'Vendí 2',
  });

  const card = readOpportunity({ ...opportunity, id: 'w' });
  const form = { ...toOpportunityForm(card), valor: 12 };
  await saveOpportunity(context, form, { id: 'w', stored: card });
  expect(await stored('crm_oportunidades/w')).toMatchObject({
    valor: 12,
    etapa: 'GANADO',
    status: 'GANADA',
  });
});

test("an edit leaves an ownerless record with its creator; an owner's record names the editor", async () => {
  const record = { titulo: 'Nevera', createdById: 'carlos', cliente_id: 'C-1' };
  const owned = { ...record, owner_id: 'diana' };
  const fecha = new Date('2026-06-12T09:00');
  await layOut({
    'crm_oportunidades/loose': record,
    'crm_oportunidades/owned': owned,
    'crm_actividades/loose': { ...record, tipo: 'LLAMADA', fecha },
  });
  await signInWith(['crm:actividades_editar', 'crm:oportunidades_editar']);
  const office = { ...context, actor: { id: 'laura', nombre: 'Laura', role: 'oficina' } };
  for (const stored of [
    readOpportunity({ ...record, id: 'loose' }),
    readOpportunity({ ...owned, id: 'owned' }),
  ]) {
    const form = { ...toOpportunityForm(stored), descripcion: 'Con hielo' };
    await saveOpportunity(office, form, { id: stored.id, stored });
  }
  expect(await stored('crm_oportunidades/loose')).toMatchObject({
    createdById: 'carlos',
    descripcion: 'Con hielo',
  });
  expect(await stored('crm_oportunidades/owned')).toMatchObject({ createdById: 'laura' });

  const call = readActivity({ ...record, tipo: 'LLAMADA', fecha, id: 'loose' });
  await save({ ...toActivityForm(call), titulo: 'Nevera nueva' }, call, office);
  expect(await stored('crm_actividades/loose')).toMatchObject({
    createdById: 'carlos',
    titulo: 'Nevera nueva',
  });
});
