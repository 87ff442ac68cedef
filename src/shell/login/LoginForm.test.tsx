import { render, screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { expect, test, vi } from 'vitest';
import { LoginForm } from '@/shell/login/LoginForm';

test('the Tab key goes from the password to a button, which stays reached and can be pressed', async () => {
  vi.stubGlobal('scrollTo', vi.fn());
  const goBack = vi.fn();
  const selection = { cardId: 'vendedor', demo: false, isFixed: false, choose: vi.fn(), goBack };
  const login = { busy: false, progress: 0, submit: vi.fn() };
  render(<LoginForm isMobile={false} selection={selection} login={login} />);
  await userEvent.click(screen.getByLabelText('Contraseña'));
  await userEvent.tab();
  await new Promise((resolve) => setTimeout(resolve, 150));
  await userEvent.keyboard('{Enter}');
  expect(goBack).toHaveBeenCalled();
});
