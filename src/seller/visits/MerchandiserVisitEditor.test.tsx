/*
 * Checks the visit editor through what a seller sees and does, and the request's wording directly.
 * One long scenario walks through the refusals in the order in which the form makes them, then
 * through a failed save and a change of client. The last test covers the stored photos that show
 * when nobody is editing. Alerts are mocked, so the tests read them as recorded calls.
 */
import { act, fireEvent, render, screen } from '@testing-library/react';
import { beforeEach, expect, test, vi } from 'vitest';
import { showWarningAlert } from '@/core/messages/alertService';
import { NO_CONNECTION } from '@/core/messages/errorText';
import { mergeUserRemuneration } from '@/core/users/adminUsers';
import {
  MerchandiserVisitEditor,
  type MerchandiserVisitEditorProps,
} from '@/seller/visits/MerchandiserVisitEditor';
import { describeRequest } from '@/seller/visits/visitRequest';
import { aClient } from '@/testing/sampleRecords';

vi.mock('@/core/messages/alertService');

const onSaveVisit = vi.fn();
const onClose = vi.fn();
/**
 * The role makes this user appear in the form's list; without it the later choice of m-1 would
 * find no option.
 */
const adminUsers = mergeUserRemuneration(
  [{ id: 'm-1', username: 'mila', roleId: 'mercaderista' }],
  [],
);
/**
 * The given props come last and so replace the defaults, such as isEditing for the evidence test.
 */
const editor = (props: Partial<MerchandiserVisitEditorProps> = {}) => (
  <MerchandiserVisitEditor
    selected={aClient({ codigo: 'C-1' })}
    isEditing
    allVisitas={[]}
    {...{ adminUsers, onSaveVisit, onClose }}
    {...props}
  />
);
const enter = (label: RegExp, target: object) =>
  fireEvent.change(screen.getByLabelText(label), { target });
/**
 * The async act lets the promise of a save settle before the next step looks at the result.
 */
const save = () => act(async () => fireEvent.click(screen.getByText(/^Guardar Visita/)));

beforeEach(() => {
  // Drops recorded calls and set answers, so that the exact call lists below hold for one test
  // alone.
  vi.resetAllMocks();
  URL.createObjectURL = vi.fn(() => 'blob:preview');
  URL.revokeObjectURL = vi.fn();
});

// In the third row the ids come in reverse, yet the labels follow the order of the options. The
// second row shows that blanks count as no observation.
test.each([
  [['poor_display'], '', 'Visita', 'Mala Exhibición / Desorden'],
  [[], '  ', 'Visita', 'Visita Mercaderista'],
  [
    ['missing_pop', 'stock_break'],
    'Sin arroz',
    'Sin arroz',
    'Quiebre de Stock (SKU clave), Falta de Material POP - Sin arroz',
  ],
])('problems %j with the observation "%s"', (problemIds, observation, motivo, comentario) => {
  const request = { merchandiserId: 'm-1', date: '', time: '', problemIds, observation };
  expect(describeRequest(request)).toEqual({ motivo, comentario });
});

test('what was entered outlasts refusals and a newer version of the client, but not another client', async () => {
  const { rerender } = render(editor());
  const file = (type: string) => new File(['x'], 'image', { type });
  fireEvent.click(screen.getByText('Quiebre de Stock (SKU clave)'));
  // One text file and four pictures: the text file is dropped, four exceed the limit of three, and
  // the first three stay.
  enter(/Capturar/, { files: [file('text/plain'), ...Array(4).fill('image/jpeg').map(file)] });
  await save();
  enter(/^Asignar/, { value: 'm-1' });
  // Without its blanks this has 3 characters, fewer than the 5 that a stock break asks for.
  enter(/^Observación/, { value: ' sal  ' });
  await save();
  enter(/^Observación/, { value: 'Sin arroz' });
  // Offline for one reading only, so the save after the rerender gets through to onSaveVisit.
  vi.spyOn(navigator, 'onLine', 'get').mockReturnValueOnce(false);
  await save();
  expect(vi.mocked(showWarningAlert).mock.calls).toEqual([
    ['VISITA_FOTOS_LIMITE', ['3']],
    ['VISITA_CAMPO_OBLIGATORIO', ['Selecciona un mercaderista']],
    ['VISITA_CAMPO_OBLIGATORIO', ['Comentario/Observación detallada']],
    [NO_CONNECTION],
  ]);

  // The same code keeps the form's key, so the entries survive although the client is a new
  // object.
  rerender(editor({ selected: aClient({ codigo: 'C-1', ticket_promedio: 9 }) }));
  onSaveVisit.mockResolvedValue(false);
  await save();
  // A single call proves that the refused saves wrote nothing. Position 4 is the motive and 6 the
  // photos.
  expect(onSaveVisit.mock.calls).toMatchObject([{ 0: 'm-1', 4: 'Sin arroz', 6: { length: 3 } }]);
  expect(onClose).not.toHaveBeenCalled();

  // Another code gives the form a new key. It mounts empty, and the three old previews give back
  // their addresses.
  rerender(editor({ selected: aClient({ codigo: 'C-2' }) }));
  expect(screen.getByText('Guardar Visita (0 Fotos)')).toHaveProperty('disabled', true);
  expect(URL.revokeObjectURL).toHaveBeenCalledTimes(3);
});

test("the evidence holds each of the client's photos once, and nothing that is no picture", () => {
  const [a, b] = ['https://fotos.test/a', 'https://fotos.test/b'];
  // The first visit belongs to another client. The second matches despite a blank and a small
  // letter, and holds the same photo twice.
  const allVisitas = [
    { id: '1', clienteCodigo: 'C-2', fecha: '', imageUrl: 'https://fotos.test/other' },
    { id: '2', clienteCodigo: ' c-1', fecha: '', photoUrls: [a], imageUrlAsignacion: a },
    { id: '3', clienteCodigo: 'C-1', fecha: '', photoUrls: ['javascript:0'], imageUrl: b },
  ];
  render(editor({ isEditing: false, allVisitas }));
  expect(screen.getAllByRole<HTMLImageElement>('img').map(({ src }) => src)).toEqual([a, b]);
});
