import { expect, test } from 'vitest';
import { toAuthEmail } from '@/core/cloud/loginAddress';

const DOMAIN = toAuthEmail('');

test.each([
  ['  Ana  María!! ', 'ana.maria'],
  ['José_Pérez', 'jose_perez'],
  ['..muñoz...ruiz..', 'munoz.ruiz'],
  ['¡¿!?', 'usuario'],
])('the name "%s" signs in as %s', (name, localPart) => {
  expect(toAuthEmail(name)).toBe(`${localPart}@${DOMAIN}`);
});

test('an address stays what it is, and nothing gives the domain alone', () => {
  expect(toAuthEmail(' Ventas..1@Tienda.CO ')).toBe('ventas..1@tienda.co');
  expect(toAuthEmail(undefined)).toBe(DOMAIN);
  expect(DOMAIN).not.toContain('@');
});
