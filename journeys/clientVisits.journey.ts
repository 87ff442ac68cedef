/*
 * Schedules a visit for a client, meeting the form's refusals one after the other, and then moves
 * the visit to its next state. A saved visit has to appear in the list, in the store and as a
 * linked activity. The last steps check where this role's powers end.
 */
import { expect, journey } from './kit/journey';

journey('A visit is scheduled and moved on', async ({ company, arrive }) => {
  company.role('agenda', [
    'clientes:ver_seguimiento',
    'visitas:ver',
    'visitas:crear',
    'visitas:editar',
  ]);
  company.role('mercaderista', ['visitas:ver']);
  const marta = company.user({ id: 'u-20', name: 'Marta Cárdenas', roleId: 'agenda' });
  company.user({ id: 'u-30', name: 'Paula Rincón', roleId: 'mercaderista' });
  company.store({ 'clientes/C-001': { codigo: 'C-001', nombre: 'Ana', nombre_negocio: 'La 15' } });

  const person = await arrive();
  const { page } = person;
  await person.enterAs(marta);
  // This role may not see the screen that opens on entering, so the journey goes straight to the
  // client's visits.
  await expect(page.getByText('Acceso denegado')).toBeVisible();
  await person.returnToScreen('CLIENTE_VISITAS_LIST', 'C-001');

  await page.getByRole('button', { name: '+ Programar Nueva Visita' }).click();
  // Paula is the only one with the role mercaderista, and the form has her chosen already.
  await expect(page.getByLabel('Asignar a Mercaderista (*)')).toHaveValue('u-30');
  await page.getByRole('button', { name: 'Fecha' }).click();
  await page.getByRole('gridcell', { name: '12' }).getByRole('button').click();
  const save = page.getByRole('button', { name: 'Guardar Visita' });
  // The date is set but the reason is not. Once the reason is there, the next refusal asks for a
  // comment or an image.
  await save.click();
  await person.confirm('El cliente, la fecha y el motivo son obligatorios.');
  await page.getByLabel('Motivo (*)').fill('Surtir la nevera');
  await save.click();
  await person.confirm('Debe ingresar un comentario o seleccionar una imagen para la visita.');
  await page.getByLabel('Comentario', { exact: true }).fill('Llevar afiches');
  await person.picture('form');
  // Two quick clicks must leave one visit and one activity, as the lists below prove.
  await save.dblclick();
  await person.confirm('Visita registrada y actividad de CRM creada.');

  const entry = page.getByRole('listitem');
  // No time was chosen, so the visit gets 00:00.
  await expect(entry).toHaveText([/2026-06-12 \(00:00\).*Surtir la nevera.*Llevar afiches/]);
  await expect(save).toBeHidden();
  const stored = company.list('clientes_visitas');
  expect(stored).toEqual([
    expect.objectContaining({
      fecha: '2026-06-12',
      hora: '00:00',
      estado: 'Pendiente',
      tipo: 'Mercaderista',
      mercaderistaNombre: 'Paula Rincón',
    }),
  ]);
  // The activity carries the visit's id, which ties the two records together.
  expect(company.list('crm_actividades')).toMatchObject([{ visitaId: stored[0]?.id }]);

  const state = page.getByLabel('Estado de la visita');
  await state.selectOption('Aceptada');
  await person.confirm('Estado: Aceptada');
  await expect(state).toHaveValue('Aceptada');
  // Choosing this state has no effect here: the field falls back to Aceptada and the stored visit
  // keeps it.
  await state.selectOption('Finalizada');
  await expect(state).toHaveValue('Aceptada');
  expect(company.list('clientes_visitas')).toMatchObject([{ estado: 'Aceptada' }]);
  // The role holds rights to see, create and edit visits but none to delete them, so the button is
  // not there at all.
  await expect(page.getByRole('button', { name: 'Eliminar Visita' })).toHaveCount(0);
});
