import { act, render, renderHook, screen, waitFor } from '@testing-library/react';
import { useState } from 'react';
import { beforeAll, expect, test } from 'vitest';
import { AlertModal } from '@/core/messages/AlertModal';
import type { PermissionId } from '@/core/permissions/permissionCatalog';
import { PermissionsContext, usePermissions } from '@/core/permissions/usePermissions';
import { draftPlan } from '@/offers/plan/planDrafts';
import { planWithForm } from '@/offers/plan/planEditing';
import { useActionPlansState } from '@/offers/plan/useActionPlansState';
import { type Oferta, readOffer } from '@/offers/record/oferta';
import { saveOffer } from '@/offers/record/saveOffer';
import {
  fail,
  layOut,
  removeDocuments,
  signInWith,
  stored,
  storedIn,
} from '../../../local-cloud/testing/testProject';

beforeAll(() => {
  render(<AlertModal />);
});

function useScreen({ plan, mirrorWorks }: { plan?: Oferta; mirrorWorks: boolean }) {
  const [ofertas, setListed] = useState(plan ? [plan] : []);
  const setOfertas = async (plans: Oferta[]) => {
    if (!mirrorWorks) throw new Error('too large');
    setListed(plans);
  };
  return { ...useActionPlansState({ ofertas, setOfertas, catalogo: [] }), ofertas, setListed };
}

/** The screen's state for somebody with these keys, over one stored plan or none. */
async function openScreen(keys: PermissionId[], plan?: Oferta, mirrorWorks = true) {
  await signInWith(keys);
  if (plan) await layOut({ [`ofertas/${plan.id}`]: { ...plan, id: undefined } });
  const nobody = renderHook(usePermissions).result.current;
  const rights = { ...nobody, has: (key: PermissionId) => keys.includes(key) };
  const { result } = renderHook(useScreen, {
    initialProps: { plan, mirrorWorks },
    wrapper: ({ children }) => <PermissionsContext value={rights}>{children}</PermissionsContext>,
  });
  return {
    result,
    open: (opened: Oferta) => act(() => result.current.actions.prepareEdit(opened)),
    type: (name: string, value: unknown) =>
      act(() => result.current.actions.handleInputChange({ target: { name, value } })),
    save: (record: Partial<Oferta> = result.current.state.formState) =>
      act(() => result.current.actions.handleSaveOffer(record)),
  };
}

test('an edit stores what was changed, and keeps what the form lacks and what a colleague changed', async () => {
  const plan: Oferta = {
    id: 'arroz',
    nombre: 'Arroz',
    activo: true,
    estrategia_id: 'DOCENA_13',
    argumento: 'Rinde más',
    condiciones: { sku: 'ARZ' },
    limite_uso: { limite_por_cliente: 3 },
    beneficio: { modo_aplicacion: 'suma', cada_unidades: 12 },
  };
  const { result, open, type, save } = await openScreen(['ofertas:editar'], plan);
  open(plan);
  const handedToSection = planWithForm(plan, result.current.state.formState);
  act(() =>
    result.current.actions.handleUpdateOfferState({
      ...handedToSection,
      beneficios_cliente: 'Una gratis',
    }),
  );
  type('nombre', 'Arroz 12 + 1');
  act(() => result.current.actions.handleUpdateBeneficio('modo_aplicacion', undefined));
  act(() => result.current.actions.handleUpdateOfferState({ etiqueta: '12+1' }));

  const meanwhile = {
    ...plan,
    activo: false,
    comentarios: ['10/6/2026: bien'],
    beneficio: { ...plan.beneficio, cada_unidades: 24 },
  };
  await layOut({ 'ofertas/arroz': { ...meanwhile, id: undefined } });
  act(() => result.current.setListed([meanwhile]));
  expect(await save()).toBe(true);

  const expected = {
    ...meanwhile,
    nombre: 'Arroz 12 + 1',
    etiqueta: '12+1',
    beneficios_cliente: 'Una gratis',
    beneficio: { cada_unidades: 24 },
  };
  const document = await stored('ofertas/arroz');
  expect({ ...document, id: 'arroz' }).toMatchObject(expected);
  expect(document?.beneficio).toEqual({ cada_unidades: 24 });
  expect(document).not.toHaveProperty('createdAt');
  expect(result.current.ofertas).toMatchObject([expected]);

  act(() => result.current.actions.handleUpdateOfferState({ limite_uso: [] }));
  await save();
  expect((await stored('ofertas/arroz'))?.limite_uso).toEqual([]);
});

test('two people who change the same lists of a plan lose nothing of each other', async () => {
  const [dropped, droppedByOther, added, addedByOther] = ['1', '2', '3', '4'].map((id) => ({ id }));
  const lists = (...entries: unknown[]) => ({
    limite_uso: entries,
    retosAsignados: entries,
    regla_activacion: entries.map((entry) => ({ criterio: 'PEDIDO_MIN_VAL', valor: entry })),
  });
  const plan = readOffer({ id: 'dos', nombre: 'Dos', ...lists(dropped, droppedByOther) });
  const { result, open, save } = await openScreen(['ofertas:editar'], plan);
  open(plan);
  act(() => result.current.actions.handleUpdateOfferState(readOffer(lists(droppedByOther, added))));
  const ofOther = lists(dropped, addedByOther);
  // As the database gives their members back.
  const regla_activacion = ofOther.regla_activacion.map(({ criterio, valor }) => ({
    valor,
    criterio,
  }));
  const meanwhile = readOffer({ id: 'dos', nombre: 'Dos', ...ofOther, regla_activacion });
  act(() => result.current.setListed([meanwhile]));
  expect(await save()).toBe(true);
  expect(await stored('ofertas/dos')).toMatchObject(lists(addedByOther, added));
});

test('a plan that a colleague has deleted stays so, and what was typed stays in the form', async () => {
  const plan: Oferta = { id: 'ido', nombre: 'Ido', activo: false, argumento: 'Rinde más' };
  const { result, open, type, save } = await openScreen(['ofertas:editar', 'ofertas:crear'], plan);
  open(plan);
  type('nombre', 'Ido y vuelto');
  await removeDocuments('ofertas/ido');
  const saveInVain = async () => {
    expect(await save()).toBe(false);
    expect(screen.getByText('Este plan ya no existe: otro usuario lo eliminó.')).toBeTruthy();
    expect(await stored('ofertas/ido')).toBeFalsy();
  };
  await saveInVain();
  act(() => result.current.setListed([]));
  await saveInVain();
  expect(result.current.state.formState.nombre).toBe('Ido y vuelto');
});

test('a new plan is stored once, after a refusal, a lost answer and two presses', async () => {
  const { result, open, type, save } = await openScreen(['ofertas:crear']);
  open(draftPlan('COMBO_CANDADO', 'Pareja', ''));
  type('beneficio', { sku_lider: 'A', sku_hueso: 'B', precio_combo: 9000 });

  await fail({ call: 'write', path: 'ofertas', how: 'refuse', status: 'PERMISSION_DENIED' });
  expect(await save()).toBe(false);
  expect(screen.getByText('Error al guardar la oferta. Revise la consola.')).toBeTruthy();

  await fail({ call: 'write', path: 'ofertas', how: 'loseAnswer' });
  const { actions, state } = result.current;
  const answers = await act(() =>
    Promise.all([
      actions.handleSaveOffer(state.formState),
      actions.handleSaveOffer(state.formState),
    ]),
  );
  expect(answers).toEqual([true, false]);

  const plans = (await storedIn('ofertas')).filter(({ nombre }) => nombre === 'Pareja');
  expect(plans).toMatchObject([
    {
      id: result.current.state.selectedOfferId,
      estrategia_id: null,
      createdAt: expect.any(Date),
      beneficio: { modo_combo: 'precio_fijo', productos_combo: [{ sku: 'A' }, { sku: 'B' }] },
    },
  ]);
  expect(await save(), 'now it is an edit').toBe(false);
});

test('a plan with an id of its own is a creation, and counts as saved when only the copy of the list fails', async () => {
  const { save } = await openScreen(['ofertas:crear'], undefined, false);
  expect(
    await save({ id: '1781', nombre: 'Remate', parametros_mecanica: { descuento_agresivo: 30 } }),
  ).toBe(true);
  expect(screen.getByText(/no se pudo actualizar la copia/)).toBeTruthy();
  expect(await stored('ofertas/1781')).toEqual({
    nombre: 'Remate',
    beneficio: { descuento_agresivo: 30 },
    estrategia_id: null,
    grupo: null,
    canal_ejecucion: null,
    updatedAt: expect.any(Date),
  });
});

test('the switch writes its own field, once, and brings no deleted plan back', async () => {
  const { result } = await openScreen(['ofertas:activar_desactivar'], { id: 'te', nombre: 'Té' });
  await layOut({ 'ofertas/te': { nombre: 'Té helado' } });
  const toggle = () => result.current.actions.handleToggleActive('te');
  await act(() => Promise.all([toggle(), toggle()]));
  expect(await stored('ofertas/te')).toMatchObject({ nombre: 'Té helado', activo: true });
  await expect(saveOffer({ id: 'te', nombre: 'Otro' })).rejects.toThrow();
  await expect(saveOffer({ nombre: 'Otro' })).rejects.toThrow();

  await removeDocuments('ofertas/te');
  await act(toggle);
  await waitFor(() => screen.getByText('Error al cambiar estado.'));
  expect(await stored('ofertas/te')).toBeFalsy();
});

test('a damaged plan can be opened and saved, and typing renews no action', async () => {
  const plan = readOffer({
    id: 'roto',
    nombre: 7,
    regla_activacion: 'x',
    limite_uso: [null, 4],
    beneficio: 'y',
    retosAsignados: {},
  });
  const { result, open, type, save } = await openScreen(['ofertas:editar'], plan);
  open(plan);
  const { actions } = result.current;
  type('nombre', 'Sano');
  expect(result.current.actions).toBe(actions);
  expect(await save()).toBe(true);
  expect(await stored('ofertas/roto')).toMatchObject({
    nombre: 'Sano',
    regla_activacion: [],
    limite_uso: [],
    beneficio: {},
  });
});
