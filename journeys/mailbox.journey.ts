import { documentsOfMail, type Mail } from '../local-cloud/callables/mailbox/storedMail';
import { pdfFile, receiptPicture } from '../local-cloud/demo/material/mailedFiles';
import { expect, journey } from './kit/journey';

journey.use({ startsAt: '2026-09-17 10:00' });

const receivedAt = new Date('2026-09-16T15:00Z');
const HOSTILE_PAGE = Buffer.from('<script>localStorage.setItem("robado", "1")</script>');

const MAILS: Mail[] = [
  {
    id: 'invoice',
    asuntoCorreo: 'Factura 123 Total a pagar: $ 1.190.000',
    total: 0,
    receivedAt,
    files: [pdfFile('123.pdf', ['Factura 123'])],
  },
  {
    id: 'page',
    receivedAt,
    files: [{ name: 'aviso.html', mimeType: 'text/html', content: HOSTILE_PAGE }],
  },
  { id: 'photo', estado: 'REVISADA', receivedAt, files: [receiptPicture('recibo.png')] },
  { id: 'bank', remitenteCorreo: 'Bancolombia <alertas@banco.example>', receivedAt, files: [] },
];

journey(
  'Mailed documents are opened safely, and a mailbox is connected from another origin',
  async ({ company, arrive }) => {
    company.role('buzon', [
      'buzon:sincronizar',
      'buzon:descartar',
      'buzon:descargar',
      'buzon:limpiar',
    ]);
    const laura = company.user({ id: 'u-1', name: 'Laura Gómez', roleId: 'buzon' });
    for (const mail of MAILS) company.store(documentsOfMail(mail, receivedAt));
    const person = await arrive('desk');
    const { page } = person;
    const button = (name: string) => page.getByRole('button', { name, exact: true });
    const inRow = (text: string, name: string) =>
      page.getByRole('row').filter({ hasText: text }).getByRole('button', { name });
    const tiles = page.getByRole('definition');
    person.useOtherOrigin();
    await person.enterAs(laura);
    await page
      .getByRole('button', { name: /^buzón erp$/i })
      .first()
      .click();

    await expect(tiles).toHaveText(['2', '0', '0', '2']);
    await button('Todas').click();
    await expect(tiles).toHaveText(['2', '1', '0', '3']);
    await expect(page.getByRole('cell', { name: /^\$\s1\.190\.000/ })).toBeVisible();

    const viewer = page.waitForEvent('popup');
    await inRow('recibo.png', 'Ver').click();
    await expect((await viewer).locator('img')).toHaveJSProperty('naturalWidth', 240);
    await (await viewer).close();

    const download = page.waitForEvent('download');
    await inRow('aviso.html', 'Ver').click();
    expect((await download).suggestedFilename()).toBe('aviso.html');
    expect(await page.evaluate(() => localStorage.getItem('robado'))).toBeNull();
    await inRow('aviso.html', 'Descartar').click();
    await person.confirm('Factura marcada como descartada.');
    await inRow('aviso.html', 'Eliminar').click();
    await person.confirm('Esta acción es permanente.', 'Confirmar');
    await person.confirm('Documento eliminado del buzón y de Storage.');
    await expect(tiles).toHaveText(['1', '1', '0', '2']);

    const opened = page.waitForEvent('popup');
    await button('ERP').click();
    const bridge = await opened;
    await expect(bridge.getByRole('status')).toHaveText(
      'Cuenta requerida: soportes@quorvel.example',
    );
    await bridge.getByRole('button', { name: 'Continuar con Google' }).click();
    await person.confirm('Buzón ERP sincronizado. Nuevos: 14. Ya existentes: 0. Ignorados: 1.');
    await button('ERP').click();
    await person.confirm('Buzón ERP sincronizado. Nuevos: 0. Ya existentes: 14.');
    await expect.poll(() => page.context().pages()).toHaveLength(1);
  },
);
