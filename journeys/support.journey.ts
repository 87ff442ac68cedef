/*
 * Plays one support case through from both ends: an employee raises it on a phone, and an
 * administrator at a desk answers and resolves it. Both pages stay open on the same company, so
 * what one side saves is then looked for on the other. Time is moved by hand because the deadline
 * texts depend on it: with priority Alta the target is eight hours, so a case raised at 08:00 is
 * due at 16:00. The steps build on one another, and the later checks expect exactly the one ticket
 * made here.
 */
import type { Page, Route } from 'playwright/test';
import { expect, journey } from './kit/journey';

journey.use({ startsAt: '2026-06-10 08:00' });

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true });
const card = (page: Page, name: string) => page.getByRole('region', { name, exact: true });
const file = (name: string, buffer: Buffer) => ({ name, mimeType: 'image/png', buffer });

journey(
  'A support case is raised, answered and resolved',
  async ({ company, cloud, clock, arrive }) => {
    company.role('administrador', ['admin:full_access']);
    company.role('despachos', ['dashboard:ver', 'soporte:ver']);
    const laura = company.user({ id: 'laura', name: 'Laura Gómez', roleId: 'administrador' });
    const oscar = company.user({ id: 'oscar', name: 'Oscar Tafur', roleId: 'despachos' });
    const [reporter, agent] = await Promise.all([arrive('phone'), arrive('desk')]);
    await Promise.all([reporter.enterAs(oscar), agent.enterAs(laura)]);
    const [help, desk] = [reporter.page, agent.page];
    const openDesk = () => desk.getByRole('button', { name: /^MESA DE SOPORTE/ }).click();
    // Leaves the desk before the clock moves and opens it anew, so that its deadline texts are
    // worked out for the new time.
    const reopenDeskAt = async (time: string) => {
      await desk.goBack();
      await clock.moveTo(`2026-06-10 ${time}`);
      await openDesk();
    };
    await desk.getByRole('button', { name: 'AJUSTES' }).first().click();
    await openDesk();
    await expect(desk.getByText('No hay tickets con esos filtros')).toBeVisible();

    await reporter.chooseInSideMenu('AYUDA');
    await help.getByLabel('Prioridad').selectOption('Alta');
    await help.getByLabel('Asunto').fill('El mapa no abre');
    await help.getByLabel('Descripcion del caso').fill('Queda en blanco en el centro.');
    await help.getByLabel('Enlace de evidencia').fill('javascript:alert(1)');
    // The picture doubles as the attachment; its bytes are compared with what the desk downloads
    // later.
    const shot = await help.screenshot();
    const picker = help.getByLabel('Adjuntos reales');
    await picker.setInputFiles(file('mapa.png', shot));
    // Made in the page: handing over 16 MB takes seconds.
    await picker.evaluate((input: HTMLInputElement) => {
      const picked = new DataTransfer();
      picked.items.add(new File([new Uint8Array(16 * 1024 * 1024)], 'video.png'));
      input.files = picked.files;
      input.dispatchEvent(new Event('change', { bubbles: true }));
    });
    await button(help, 'Registrar caso').click();
    await reporter.confirm('video.png supera el límite de 15 MB.');
    // The refused file has to leave the form first. With mapa.png alone left, the stored ticket
    // counts one attachment.
    await button(help, 'Quitar video.png').click();
    await reporter.picture('form');

    // The case is stored and nobody hears of it; the database client's own second try fails too.
    reporter.expectErrors(/Refused by the test/);
    // Lets the commit reach the database, then drops its answer. The read failure has to be armed
    // before the abort, since the client may try again as soon as the connection breaks.
    const loseAnswer = async (route: Route) => {
      await route.fetch();
      cloud.fail({
        call: 'read',
        path: 'soporte_notificaciones/',
        how: 'refuse',
        status: 'PERMISSION_DENIED',
      });
      await route.abort();
    };
    reporter.expectErrors(/documents:commit/);
    // Just the first commit is caught; later ones reach the database untouched.
    await help.route(/documents:commit/, loseAnswer, { times: 1 });
    await button(help, 'Registrar caso').click();
    await reporter.confirm('No se pudo registrar el caso de soporte.');
    await button(help, 'Registrar caso').click();
    await reporter.confirm('Caso registrado');
    // A list must match in length too: after two presses of the button there is still one ticket,
    // with one acknowledgement and one notice to the administrator.
    expect(company.list('soporte_tickets')).toMatchObject([
      { slaTargetHours: 8, attachmentCount: 1 },
    ]);
    expect(company.list('soporte_notificaciones')).toMatchObject([
      { type: 'ACK', recipientUserId: 'oscar' },
      { type: 'NEW_TICKET', recipientUserId: 'laura' },
    ]);

    // Nothing was done at the desk since it showed an empty list, so the new case must have
    // appeared there without a reload.
    const address = await card(desk, 'Adjuntos del ticket')
      .getByRole('link', { name: 'Abrir' })
      .getAttribute('href');
    expect(await (await desk.request.get(address ?? '')).body()).toEqual(shot);
    await expect(card(desk, 'Diagnóstico técnico')).toContainText('javascript:alert(1)');
    await expect(card(desk, 'Diagnóstico técnico').getByRole('link')).toHaveCount(0);
    const summary = card(desk, 'Detalle del ticket');
    // The case is due at 16:00: at 13:00 three hours are left, at 18:00 it is two hours late.
    await reopenDeskAt('13:00');
    await expect(summary).toContainText(/Por vencer.*Vence en 3h/);
    await reopenDeskAt('18:00');
    await expect(summary).toContainText(/SLA vencido.*Vencido hace 2h/);
    await agent.picture('overdue');

    for (const [text, isInternal] of [
      ['Revisar la llave del mapa.', true],
      ['Prueba con datos móviles.', false],
    ] as const) {
      await desk.getByLabel('Nuevo comentario').fill(text);
      await desk.getByLabel('Guardar como nota interna').setChecked(isInternal);
      await button(desk, 'Registrar comentario').click();
      await agent.confirm('Comentario registrado');
    }
    const detail = card(help, 'Detalle completo de mi ticket');
    // The internal note was saved before the public comment. Once the public one is visible, the
    // absence of the note means that it was withheld and not just late.
    await expect(detail).toContainText('Prueba con datos móviles.');
    await expect(detail).not.toContainText('Revisar la llave');
    await expect(
      card(help, 'Alertas de soporte').getByText('Seguimiento', { exact: true }),
    ).toHaveCount(1);

    cloud.fail({ call: 'file', how: 'refuse', status: 'PERMISSION_DENIED' });
    await help.getByLabel('Agregar seguimiento').fill('Sigue igual.');
    await help.getByLabel('Adjuntar evidencia').setInputFiles(file('otra.png', shot));
    await button(help, 'Enviar seguimiento').click();
    await reporter.confirm('El comentario quedó guardado, pero fallaron estos adjuntos: otra.png.');
    await expect(card(desk, 'Seguimiento y comentarios')).toContainText('Sigue igual.');

    const flow = card(desk, 'Flujo del ticket');
    await flow.getByLabel('Estado').selectOption('EN_PROCESO');
    await button(desk, 'Guardar flujo').click();
    await agent.confirm('Ticket actualizado');
    await expect(summary).toContainText('En proceso');
    // Chosen but not saved: it has to survive the resolution and is stored with the last save.
    await flow.getByLabel('Prioridad').selectOption('Baja');

    await clock.moveTo('2026-06-10 19:00');
    await desk.getByLabel('Nota de resolución').fill('Se renovó la llave.');
    await button(desk, 'Resolver ticket').click();
    await agent.confirm('Ticket resuelto');
    await expect(summary).toContainText(/Resuelto fuera de SLA.*Venció por 3h/);
    expect(company.list('soporte_tickets')).toMatchObject([{ assignedToId: 'laura' }]);
    await expect(detail).toContainText('Resolución registradaSe renovó la llave.');

    // The flow form has followed the resolution, and saves only the priority that was waiting in it.
    await expect(flow.getByLabel('Estado')).toHaveValue('RESUELTO');
    await clock.moveTo('2026-06-10 19:01');
    await button(desk, 'Guardar flujo').click();
    await agent.confirm('Ticket actualizado');
    expect(company.list('soporte_tickets')).toMatchObject([
      { status: 'RESUELTO', priority: 'Baja', assignedToId: 'laura' },
    ]);
  },
);
