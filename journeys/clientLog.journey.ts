/*
 * Writes a note with a photo into a client's log, through a wrong file, a refused write and a
 * double click, and then deletes it. The log mixes stored notes with what a delivery left behind,
 * so the journey starts with one entry, reaches two and must end with that first one again. The
 * store is read after saving and after deleting to see that it agrees with the screen.
 */
import { expect, journey } from './kit/journey';

/** A red square of one pixel. */
const photo = Buffer.from(
  'iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mP8z8DwHwAFBQIAX8jx0gAAAABJRU5ErkJggg==',
  'base64',
);

journey('A note with a photo in the log of a client', async ({ company, cloud, arrive }) => {
  company.role('oficina', ['clientes:ver', 'clientes:agregar_comentarios', 'clientes:editar']);
  const marta = company.user({ id: 'u-20', name: 'Marta Rojas', roleId: 'oficina' });
  company.store({
    'clientes/C-1': { codigo: 'C-1', nombre: 'Ana Torres', nombre_negocio: 'Tienda La 15' },
    'pedidos/o-1': { clienteId: 'C-1', facturaNum: 'FV-7', fecha: '2026-06-08', items: [] },
    'registros_entregas/r-1': {
      pedidoId: 'o-1',
      clienteId: 'C-1',
      entregadorNombre: 'Jorge Peña',
      fecha: '2026-06-09T15:00:00.000Z',
      estadoFinal: 'RECHAZADO',
      observaciones: 'Anulación: Cliente no pidió',
      items: [],
    },
  });
  const person = await arrive('phone');
  const { page } = person;
  await person.enterAs(marta);
  await person.returnToScreen('CLIENTE_COMENTARIOS', 'C-1');
  const entries = page.getByRole('listitem');
  // The delivery record has no invoice number; FV-7 comes from the order it points to. The cause
  // is shown without its "Anulación:" prefix.
  await expect(entries).toHaveText([/Jorge Peña.*Factura: FV-7.*ANULADO \| Motivo: Cliente no/]);

  const save = page.getByRole('button', { name: 'Comentar' });
  await expect(save).toBeDisabled();
  await page.getByLabel('Comentario').fill(' Pidió nevera nueva ');
  const choosePhoto = (name: string, mimeType: string) =>
    page.locator('input[type=file]').setInputFiles({ name, mimeType, buffer: photo });
  // The bytes are those of the same picture, so only the file's name and type can lead to the
  // refusal.
  await choosePhoto('factura.pdf', 'application/pdf');
  await person.confirm('Solo se pueden adjuntar imágenes.');
  await choosePhoto('mi nevera.png', 'image/png');
  await expect(page.getByAltText('Foto elegida')).toBeVisible();

  // What is refused stays in the form.
  const log = 'clientes_comentarios';
  cloud.fail({ call: 'write', path: log, how: 'refuse', status: 'PERMISSION_DENIED' });
  // Announced before the click, because the click is what brings the error about.
  person.expectErrors(/Error al añadir comentario/);
  await save.click();
  await person.confirm('No se pudo guardar el comentario.');
  // The text stays exactly as typed, spaces included, so the next attempt needs no new typing.
  await expect(page.getByLabel('Comentario')).toHaveValue(' Pidió nevera nueva ');

  // The same form is sent again, now with two quick clicks; a single note may come of it.
  await save.dblclick();
  await person.confirm('Comentario guardado para Tienda La 15.');
  await expect(entries).toHaveCount(2);
  await expect(entries.first()).toContainText('Marta Rojas');
  await expect(page.getByLabel('Comentario')).toHaveValue('');
  const stored = company.list(log);
  // The spaces around the text are gone. In the photo's address digits stand before the file name,
  // and the space in "mi nevera" has become an underscore.
  expect(stored).toEqual([
    expect.objectContaining({
      clienteCodigo: 'C-1',
      clienteNombre: 'Tienda La 15',
      comentario: 'Pidió nevera nueva',
      usuario: 'Marta Rojas',
      usuarioId: 'u-20',
      imageUrl: expect.stringMatching(/clientes_comentarios_images%2FC-1%2F\d+_mi_nevera\.png/),
    }),
  ]);
  const picture = entries.first().getByRole('img');
  // A picture that fails to load has a natural width of 0, so 1 shows that the stored photo can
  // really be fetched.
  await expect
    .poll(() => picture.evaluate((image: HTMLImageElement) => image.naturalWidth))
    .toBe(1);
  await person.picture('log');

  // The click needs exactly one such button on the page, so the delivery's entry must not offer
  // one.
  await page.getByRole('button', { name: 'Eliminar registro' }).click();
  await person.confirm('¿Eliminar registro?', 'Confirmar');
  await person.confirm('Comentario eliminado.');
  await expect(entries).toHaveCount(1);
  expect(company.list(log)).toEqual([]);
});
