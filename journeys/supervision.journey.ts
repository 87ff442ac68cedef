/*
 * Follows supervisors and the office through three journeys: a shop audit filled in on a phone and
 * read at a desk, an intervention and a coaching, and the office's view of the sellers' days with
 * a log about them. Each stores roles, users and documents first, then signs people in and
 * compares the screen and the stored documents with what was entered. Some saves fail on the way:
 * the form must keep its content, and the repeated save must leave one document. Later steps rely
 * on what earlier ones stored.
 */
import type { Page } from 'playwright/test';
import { expect, journey } from './kit/journey';
import { A_PICTURE } from './kit/pictures';

/**
 * No journey here sets its own start, so the kit's clock has to stand on this day: it decides what
 * is under way, what is still valid and which month the calendar opens.
 */
const TODAY = '2026-06-10';

/**
 * exact counts for plain strings alone; a regular expression matches any part of the name unless
 * it is anchored.
 */
const button = (page: Page, name: string | RegExp) =>
  page.getByRole('button', { name, exact: true });
const counter = (page: Page, caption: string) =>
  page.getByRole('term').filter({ hasText: caption }).locator('+ dd');

/**
 * Takes the 12th of the month the calendar shows, which gives 2026-06-12 in the stored audit.
 */
async function chooseTheTwelfth(page: Page) {
  await button(page, 'Fecha').click();
  await page.getByRole('gridcell', { name: '12' }).getByRole('button').click();
}

/**
 * Goes by the place of a question on the screen, counting the groups with '¿' in their name: the
 * first answer is for the first question. A list shorter than the checklist leaves the last
 * questions open.
 */
async function answer(page: Page, answers: (string | RegExp)[]) {
  for (const [place, name] of answers.entries()) {
    await page.getByRole('group', { name: '¿' }).nth(place).getByRole('button', { name }).click();
  }
}

async function openReport(page: Page, card: RegExp) {
  await button(page, /^auditoría$/i)
    .first()
    .click();
  await button(page, card).click();
}

journey(
  'A supervisor audits a shop, and the office reads it',
  async ({ company, cloud, arrive }) => {
    company.role('supervisor', ['clientes:ver']);
    company.role('administrador', ['admin:full_access']);
    const sofia = company.user({ id: 'sofia', name: 'Sofía Mejía', roleId: 'supervisor' });
    const laura = company.user({ id: 'laura', name: 'Laura Gómez', roleId: 'administrador' });
    // The client's document is called antiguo and its code is C-1073; the audit must carry the
    // code. Mario's summary from May gives the office log a second entry that is not Sofía's.
    company.store({
      'clientes/antiguo': {
        codigo: 'C-1073',
        nombre: 'Ana Díaz',
        nombre_negocio: 'Tienda Ana',
        ciudad: 'Ibagué',
      },
      'resumenes_diarios/viejo': {
        vendedorId: 'mario',
        usuarioNombre: 'Mario Paz',
        rol: 'Supervisor de zona',
        fecha: '2026-05-02',
        estadoAnimo: 'BUENO',
        ruta: 'Centro',
      },
    });
    const person = await arrive('phone');
    const { page } = person;
    await person.enterAs(sofia);
    await expect(button(page, 'Actividad')).toBeVisible();
    await person.picture('board');
    await button(page, 'Auditoría').tap();
    await button(page, /Tienda Ana/).tap();
    await button(page, 'Finalizar Auditoría').tap();
    await person.confirm('Completa todas las preguntas del checklist antes de guardar.');
    await answer(page, ['Sí', 'No', '4', '3', 'Sí', '2', '5']);
    await expect(page.getByText('71/100')).toBeVisible();
    await person.picture('checklist');
    await button(page, 'Alta').tap();
    await page.getByLabel('Hallazgo clave').fill(' Sin precios ');
    await page.getByLabel('Acción correctiva').fill('Marcar la góndola');
    await page.getByLabel('Responsable del cierre').fill('Paula');
    await chooseTheTwelfth(page);
    // The wait for the file chooser starts together with the tap; started after it, it could miss
    // the event.
    const [gallery] = await Promise.all([
      page.waitForEvent('filechooser'),
      button(page, 'Galería').tap(),
    ]);
    // With it a phone opens its camera and nothing else.
    expect(await gallery.element().getAttribute('capture')).toBeNull();
    await gallery.setFiles(A_PICTURE);
    await expect(page.getByAltText('Evidencia de auditoria')).toBeVisible();

    person.expectErrors(/Error guardando auditoría/, /status of [45]/, /net::/);
    // The first save is refused with the whole form filled in and a picture chosen. Nothing is
    // entered again before the second try, so the form has to keep it all.
    cloud.fail({
      call: 'write',
      path: 'registros_auditorias',
      how: 'refuse',
      status: 'PERMISSION_DENIED',
    });
    await button(page, 'Finalizar Auditoría').tap();
    await person.confirm('Confirmar auditoría con score 71/100', 'Confirmar');
    await person.confirm('Falló al guardar auditoría');
    await person.picture('kept');
    // Counted between the two tries: the second may not upload the picture again, so the number
    // has to stay the same.
    const fileCalls = cloud.calls('file').length;
    // This time the answer to the write gets lost. The list below must still hold exactly one
    // audit, since the comparison checks its length as well: sending again may not add another.
    cloud.fail({ call: 'write', path: 'registros_auditorias', how: 'loseAnswer' });
    await button(page, 'Finalizar Auditoría').tap();
    await person.confirm('Confirmar auditoría con score 71/100', 'Confirmar');
    await person.confirm('Auditoría guardada. Score: 71');
    expect(cloud.calls('file')).toHaveLength(fileCalls);
    expect(company.list('registros_auditorias')).toMatchObject([
      {
        clienteId: 'C-1073',
        puntajeTotal: 71,
        comentarios: 'Sin precios',
        fechaCompromiso: '2026-06-12',
      },
    ]);
    await button(page, 'Actividad').tap();
    await expect(page.getByRole('article')).toContainText(['71/100']);
    await button(page, 'Auditoría').tap();
    await expect(button(page, /Tienda Ana/)).toContainText('71/100');

    const office = await arrive('desk');
    const desk = office.page;
    await office.enterAs(laura);
    await openReport(desk, /DESARROLLO Y GESTIÓN/);
    // Two entries: Sofía's audit and Mario's summary. The commitment is the audit's, as the
    // summary stores none.
    await expect(counter(desk, 'Total bitácora')).toHaveText('2');
    await expect(counter(desk, 'Críticos / alerta')).toHaveText('1');
    await expect(counter(desk, 'Compromisos activos')).toHaveText('1');
    await desk.getByRole('cell', { name: 'Tienda Ana' }).click();
    const evidence = await desk
      .getByRole('link', { name: 'Ver evidencia cargada' })
      .getAttribute('href');
    expect((await desk.request.get(String(evidence))).ok()).toBe(true);
    await office.picture('log');
    await button(desk, 'Todos los supervisores').click();
    await button(desk, 'Sofía Mejía').click();
    await expect(counter(desk, 'Total bitácora')).toHaveText('1');
    // With Sofía chosen, her audit is the sole entry left. Deleting it empties the filtered list,
    // although Mario's summary was never deleted.
    await button(desk, 'Eliminar').click();
    await office.confirm('¿Eliminar este registro de supervisión?', 'Confirmar');
    await office.confirm('Registro eliminado.');
    await expect(desk.getByText('Sin registros')).toBeVisible();
  },
);

journey(
  'A supervisor records an intervention and coaches a seller',
  async ({ company, arrive }) => {
    company.role('supervisor', ['clientes:ver', 'crm:ver', 'ofertas:ver']);
    company.role('vendedor', []);
    const sofia = company.user({ id: 'sofia', name: 'Sofía Mejía', roleId: 'supervisor' });
    company.user({ id: 'carlos', name: 'Carlos Ruiz', roleId: 'vendedor' });
    company.store({
      'clientes/C-1': {
        codigo: 'C-1',
        nombre: 'Ana Díaz',
        nombre_negocio: 'Tienda Ana',
        ciudad: 'Ibagué',
      },
      'ofertas/junio': {
        nombre: 'Junio dulce',
        activo: true,
        fecha_inicio: '2026-06-01',
        fecha_fin: TODAY,
      },
    });
    const person = await arrive('phone');
    const { page } = person;
    await person.enterAs(sofia);
    await button(page, 'Interv.').tap();
    await page.getByLabel('Colaborador acompañado').selectOption('Carlos Ruiz');
    await page.getByLabel('Cliente visitado').fill('ana');
    await person.picture('suggestions');
    await page.getByRole('option', { name: /Tienda Ana/ }).tap();
    await page.getByLabel('Foco del acompañamiento').fill('Cobertura');
    await page.getByLabel('Hallazgo clave').fill('Salta clientes');
    await page.getByLabel('Observaciones de campo').fill('Ruta larga');
    await chooseTheTwelfth(page);
    await button(page, 'Guardar Intervención').tap();
    await person.confirm('Completa resultado esperado.');
    await page.getByLabel('Resultado esperado').fill('Ruta completa');
    // Without a signal the save has to fail with a message and keep the form: the next tap sends
    // it as it stands, and one document is stored.
    await person.withoutSignal(async () => {
      await button(page, 'Guardar Intervención').tap();
      await person.confirm('No se pudo guardar la gestión de intervención.');
    });
    await button(page, 'Guardar Intervención').tap();
    await person.confirm('Gestión de intervención guardada correctamente.');
    expect(company.list('resumenes_diarios')).toMatchObject([
      {
        rol: 'supervisor',
        usuarioNombre: 'Sofía Mejía',
        supervisionClienteId: 'C-1',
        supervisionColaboradorId: 'carlos',
      },
    ]);
    await button(page, 'Interv.').tap();
    await button(page, 'Registros').tap();
    await expect(page.getByRole('article')).toContainText(['Salta clientes']);
    await person.picture('history');

    await button(page, 'Coaching').tap();
    await button(page, /Carlos Ruiz/).tap();
    await answer(page, ['Sí', 'Sí', '5', '5', '5', '5', 'No']);
    // Each label doubles as the text typed under it. Part of a label is enough, as with
    // 'Compromiso del'.
    for (const label of ['Fortaleza', 'Brecha', 'Plan de mejora', 'Compromiso del', 'Resultado']) {
      await page.getByLabel(label).fill(label);
    }
    await chooseTheTwelfth(page);
    await button(page, 'Finalizar Coaching').tap();
    await person.confirm('score 90/100', 'Confirmar');
    await person.confirm('Score: 90');

    await button(page, 'Estado').tap();
    // No shop was audited in this journey: the coaching is what counts as an audit here.
    await expect(counter(page, 'Auditorías realizadas')).toHaveText('1');
    await expect(counter(page, 'Intervenciones registradas')).toHaveText('1');
    await person.picture('team');
    await button(page, 'Inicio').tap();
    await button(page, 'Ofertas').tap();
    // The offer ends on TODAY, and its last day still counts as valid.
    await expect(counter(page, 'Vigentes')).toHaveText('1');
    await person.picture('offers');
    await button(page, 'Inicio').tap();
    await button(page, 'CRM').tap();
    await expect(page.getByText('Pipeline Total')).toBeVisible();
  },
);

journey(
  "The office reads the sellers' days and keeps a log about them",
  async ({ company, cloud, arrive }) => {
    company.role('administrador', ['admin:full_access']);
    company.role('vendedor', []);
    const laura = company.user({ id: 'laura', name: 'Laura Gómez', roleId: 'administrador' });
    company.user({ id: 'carlos', name: 'Carlos Ruiz', roleId: 'vendedor' });
    company.user({ id: 'diana', name: 'Diana Salas', roleId: 'vendedor' });
    // The day's figures and the seller's summary share this id, made of seller and date; the
    // report has to show both in one card.
    const yesterday = 'carlos_2026-06-09';
    // The route has vendedor_id '0', so it can be tied to Carlos by name alone, despite the
    // capitals and the leading space. In the summary comentarios is an object instead of a text
    // and has to read as 'Sin comentarios'.
    company.store({
      [`kpi_ruta_diaria/carlos_${TODAY}`]: { uid: 'carlos', fecha: TODAY, totalVisitas: 12 },
      [`kpi_ruta_diaria/${yesterday}`]: {
        uid: 'carlos',
        fecha: '2026-06-09',
        totalVisitas: 10,
        visitasRealizadas: 8,
        clientesCompraron: 6,
        totalVendido: 950000,
      },
      [`resumenes_diarios/${yesterday}`]: {
        vendedorId: 'carlos',
        usuarioNombre: 'Carlos Ruiz',
        fecha: '2026-06-09',
        nivelSatisfaccion: 9,
        comentarios: { roto: true },
        obstaculos: 'Lluvia',
      },
      'rutas_optimizadas_resumen/ayer': {
        nombre_ruta: 'Centro',
        fecha: '2026-06-09',
        vendedor_id: '0',
        vendedor_asignado: ' CARLOS RUIZ',
      },
      'crm_oportunidades/nevera': {
        titulo: 'Nevera nueva',
        cliente_nombre: 'Tienda Ana',
        etapa: 'LEAD',
        valor: 500000,
        fecha_actualizacion: new Date(),
      },
    });
    const person = await arrive('desk');
    const { page } = person;
    const cards = page.getByRole('article');
    await person.enterAs(laura);
    await openReport(page, /RESÚMENES DE VENTA DIARIOS/);
    await expect(cards).toHaveText([/EN CURSO.*Visitas0\/12/]);
    await button(page, 'Todas').click();
    // 8 visits made less 6 clients who bought gives 'No Ventas2', and the stored satisfaction of 9
    // shows five stars. One pattern in the list also means exactly one card.
    await expect(cards).toHaveText([
      /Centro.*TERMINADA.*950\.000.*No Ventas2.*★{5}.*Sin comentarios.*Lluvia/,
    ]);
    await person.picture('days');
    await button(page, 'Eliminar').click();
    await person.confirm('¿Eliminar el registro de Carlos Ruiz del 2026-06-09?', 'Confirmar');
    await person.confirm('Registro eliminado correctamente');
    await expect(page.getByText('Sin ruta asignada para este día.')).toBeVisible();
    expect(company.read(`kpi_ruta_diaria/${yesterday}`)).toBeUndefined();

    await page.goBack();
    await button(page, /REPORTE DE DESEMPEÑO/).click();
    await page.getByLabel('Colaborador').selectOption('carlos');
    await page.getByText('Oportunidades', { exact: true }).click();
    await button(page, 'Agregar Nota').click();
    await button(page, 'Guardar Registro').click();
    await person.confirm('El comentario no puede estar vacío.');
    await page.getByLabel('Tipo de Registro').selectOption('RECONOCIMIENTO');
    await page.getByLabel('Comentario / Detalle').fill('Buena negociación');
    await person.picture('note');
    person.expectErrors(/net::/);
    cloud.fail({ call: 'write', path: 'desempeno_logs', how: 'loseAnswer' });
    // Two clicks in a row and a lost answer both invite a second write, yet one log entry must
    // come of it. It carries the opportunity it was written from, and null for the activity.
    await button(page, 'Guardar Registro').dblclick();
    await person.confirm('Registro guardado correctamente.');
    expect(company.list('desempeno_logs')).toMatchObject([
      {
        userId: 'carlos',
        adminId: 'laura',
        relatedOpportunityId: 'nevera',
        relatedActivityId: null,
      },
    ]);
    await page.getByText('Resumen General').click();
    // The one RECONOCIMIENTO counts as an entry and as an achievement, and brings no points.
    await expect(cards).toHaveText([/1Registros/, /1Logros/, /0Puntos/]);
    await person.picture('figures');
    await page.getByText('Bitácora del Ser').click();
    await expect(cards).toHaveText([/Buena negociación.*Ref: Nevera nueva/]);
    await person.picture('entries');
    // Diana has no entries, so those of Carlos must go from the screen when she is chosen.
    await page.getByLabel('Colaborador').selectOption('diana');
    await expect(page.getByText('No hay registros en la bitácora aún.')).toBeVisible();
  },
);
