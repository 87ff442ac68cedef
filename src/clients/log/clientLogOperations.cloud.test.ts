/*
 * Runs the log operations against the test project, where permissions are enforced, and replaces
 * only the App's local lists with stubs. Each test signs in first and then opens the hook with an
 * actor, so the two identities can be made to differ. The stored documents and the calls to the
 * stubs are checked together.
 */
import { renderHook } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { useClientLogOperations } from '@/clients/log/clientLogOperations';
import type { AppHandlerContext } from '@/controls/app/appHandlerContext';
import { layOut, signInWith, storedIn } from '../../../local-cloud/testing/testProject';

const LOG = 'clientes_comentarios';

/**
 * actorId is what the operation writes as author; it is independent of the user who is signed in.
 */
function open(actorId: string) {
  const registrarCambioLocal = vi.fn();
  const app = {
    comentarios: {
      upsertComentarioLocal: vi.fn(() => [{}, {}]),
      eliminarComentarioLocal: vi.fn(() => [{}]),
    },
    registrarCambioLocal,
    currentActor: () => ({ actorId, actorName: 'Marta' }),
  };
  const { result } = renderHook(() => useClientLogOperations(app as object as AppHandlerContext));
  return { ...result.current, ...app.comentarios, registrarCambioLocal };
}

/**
 * The blanks around "Hola" are there to show that the text is trimmed before it is stored.
 */
const comment = { clienteCodigo: 'C-1', clienteNombre: 'Tienda', comentario: ' Hola ' };

test('a comment carries its author, who can be nobody else', async () => {
  await signInWith(['clientes:agregar_comentarios'], { id: 'u-20' });
  const own = open('u-20');
  await own.onAddComentario(comment);
  expect(await storedIn(LOG)).toMatchObject([
    { comentario: 'Hola', usuario: 'Marta', usuarioId: 'u-20', createdAt: expect.any(Date) },
  ]);
  expect(own.upsertComentarioLocal).toHaveBeenCalledWith(
    expect.objectContaining({ comentario: 'Hola', fecha: expect.stringMatching(/Z$/) }),
  );
  // The 2 is the length of the list that the upsert stub returns, not the number of comments
  // written.
  expect(own.registrarCambioLocal).toHaveBeenCalledWith('comentarios', 2);

  // The session still belongs to u-20 while the actor claims to be u-1, so the write is refused.
  // Local lists are updated only after a successful write and must stay untouched.
  const forged = open('u-1');
  await expect(forged.onAddComentario(comment)).rejects.toThrow();
  expect(forged.upsertComentarioLocal).not.toHaveBeenCalled();
  expect(await storedIn(LOG)).toHaveLength(1);
});

test('a comment that is gone already is not reported as deleted', async () => {
  await signInWith(['clientes:editar'], { id: 'u-21' });
  await layOut({ [`${LOG}/k-1`]: { comentario: 'Vieja' } });
  const { onDeleteComentario, eliminarComentarioLocal } = open('u-21');
  await onDeleteComentario('k-1');
  await expect(onDeleteComentario('k-1')).rejects.toThrow('No encontrado');
  // The second call finds no document and rejects before it reaches the local list, so only the
  // first one counts.
  expect(eliminarComentarioLocal).toHaveBeenCalledTimes(1);
});
