/*
 * Takes one mounted form through a refusal and then a save, so the reason and comment entered
 * under the refusal are the ones saved later. Two clicks in a row have to give one call, and the
 * emptied comment shows that the save is over.
 */
import { fireEvent, render, screen, waitFor } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { NoSaleModal } from '@/seller/no-sale/NoSaleModal';
import { aClient } from '@/testing/sampleRecords';

test('a reason is saved once with its comment, and never for a client with an order', async () => {
  const onSaveNoSale = vi.fn();
  // The blank name gets no button, which leaves a single unpressed one for getByRole to find.
  const motivosNoVenta = [' ', 'CERRADO'].map((nombre) => ({ id: nombre, nombre }));
  const props = {
    cliente: aClient(),
    motivosNoVenta,
    selectedDate: '2026-06-10',
    onSaveNoSale,
    isLoading: false,
  };
  const { rerender } = render(<NoSaleModal {...props} hasExistingOrder />);
  const confirm = screen.getByRole('button', { name: 'Confirmar No Venta' });
  const comment = screen.getByLabelText('2. Comentarios Adicionales');
  fireEvent.click(screen.getByRole('button', { pressed: false }));
  fireEvent.change(comment, { target: { value: ' Vuelve mañana ' } });
  expect(confirm).toHaveProperty('disabled', true);

  rerender(<NoSaleModal {...props} />);
  fireEvent.click(confirm);
  fireEvent.click(confirm);
  await waitFor(() => expect(comment).toHaveProperty('value', ''));
  expect(onSaveNoSale.mock.calls).toEqual([['CERRADO', 'Vuelve mañana']]);
});
