import { beforeEach, expect, test, vi } from 'vitest';
import { downloadClientsCsv } from '@/clients/bulk/clientsCsv';
import { toClientSheetRow } from '@/clients/bulk/clientWorkbook';
import { downloadFile } from '@/core/files/downloadFile';
import type { Cliente } from '@/core/records/cliente';

vi.mock('@/core/files/downloadFile', () => ({ downloadFile: vi.fn() }));
beforeEach(() => vi.mocked(downloadFile).mockClear());

const shop: Cliente = {
  id: 'C-1',
  codigo: 'C-1',
  nombre: 'Ana, la "Mona"',
  nombre_negocio: 'Tienda',
  direccion: 'Calle 1\nLocal 2',
  encargado_compras: 'Luis',
  encargado: 'Otro',
  canal: 'TAT',
  ticket_promedio: 0,
  frecuencia_dias: 8,
  forma_de_pago_id: 'fp-1',
  latitud: 4.1,
  longitud: '',
  gps_lon: -75.1,
};

test('a row of the workbook keeps numbers, and leaves out what is nothing', () => {
  expect(toClientSheetRow(shop, [])).toMatchObject({
    encargado: 'Luis',
    canal: 'DISTRIBUCIÓN',
    ticket_promedio: '',
    frecuencia_dias: 8,
    vendedor: 'N/A',
    forma_de_pago: 'fp-1',
    latitud: 4.1,
    longitud: -75.1,
  });
});

test('values of the text file are quoted where they would break it', () => {
  downloadClientsCsv([]);
  expect(downloadFile).not.toHaveBeenCalled();
  downloadClientsCsv([shop]);
  const [name, text, type] = vi.mocked(downloadFile).mock.lastCall ?? [];
  expect(name).toMatch(/^clientes_\d{4}-\d\d-\d\d\.csv$/);
  expect(type).toContain('text/csv');
  expect(text).toBe(
    'codigo,nombre,nombre_negocio,nit,encargado_compras,direccion,celular,correo,vendedor,ciudad,' +
      'segmento,lista_precios,forma_de_pago_id,horario_recepcion,exige,gps_url\n' +
      'C-1,"Ana, la ""Mona""",Tienda,,Luis,"Calle 1\nLocal 2",,,,,,,fp-1,,,\n',
  );

  downloadClientsCsv([{ ...shop, nombre: '=1+1', nombre_negocio: '@SUM(A1)', nit: '+57 310' }]);
  expect(vi.mocked(downloadFile).mock.lastCall?.[1]).toContain("C-1,'=1+1,'@SUM(A1),+57 310,");
});
