import { beforeEach, expect, test, vi } from 'vitest';
import { type SharedSourceOptions, subscribeSharedSource } from '@/core/live/sharedSources';

vi.mock('@/core/cloud/cloudClient', () => ({ auth: { currentUser: null }, projectId: 'p' }));
beforeEach(() => vi.useFakeTimers());

let nextKey = 0;

/** A source whose listener the test plays. */
function source(options: Partial<SharedSourceOptions<string>> = {}) {
  const listener = { deliver: (_: string) => {}, fail: (_: unknown) => {}, stop: vi.fn() };
  const start = vi.fn<SharedSourceOptions<string>['start']>((deliver, fail) => {
    Object.assign(listener, { deliver, fail });
    return listener.stop;
  });
  return {
    listener,
    start,
    options: { key: `k${nextKey++}`, initialData: 'initial', start, ...options },
  };
}

test('the second subscriber shares the listener and gets the last data before its call returns', () => {
  const { options, start, listener } = source({ emitInitialData: false });
  const [first, second] = [vi.fn(), vi.fn()];
  subscribeSharedSource(options, first);
  expect(first).not.toHaveBeenCalled();
  listener.deliver('a');
  subscribeSharedSource({ ...options, key: ` ${options.key} `, start: vi.fn() }, second);
  expect(second.mock.calls).toEqual([['a']]);
  listener.deliver('b');
  expect(first.mock.calls).toEqual([['a'], ['b']]);
  expect(start).toHaveBeenCalledTimes(1);
});

test('the listener outlives its last subscriber for the keep-alive time, then everything starts afresh', () => {
  const { options, start, listener } = source({ keepAliveMs: 1000 });
  const leave = subscribeSharedSource(options, vi.fn());
  listener.deliver('a');
  leave();
  vi.advanceTimersByTime(999);
  const back = vi.fn();
  const leaveAgain = subscribeSharedSource(options, back);
  leave();
  vi.advanceTimersByTime(5000);
  expect(back.mock.calls).toEqual([['a']]);
  expect(listener.stop).not.toHaveBeenCalled();

  leaveAgain();
  vi.advanceTimersByTime(1000);
  expect(listener.stop).toHaveBeenCalledTimes(1);
  const later = vi.fn();
  subscribeSharedSource(options, later);
  expect(later.mock.calls).toEqual([['initial']]);
  expect(start).toHaveBeenCalledTimes(2);
});

test('a failure reaches everybody and keeps the data; the next subscriber tries again', () => {
  const { options, start, listener } = source();
  start.mockImplementationOnce(() => {
    throw new Error('closed');
  });
  const onError = vi.fn();
  subscribeSharedSource(options, vi.fn(), onError);
  expect(onError).toHaveBeenLastCalledWith(new Error('closed'));
  subscribeSharedSource(options, vi.fn());
  expect(start).toHaveBeenCalledTimes(2);

  listener.deliver('a');
  listener.fail('refused');
  expect(onError).toHaveBeenLastCalledWith('refused');
  const later = vi.fn();
  subscribeSharedSource(options, later);
  expect(later.mock.calls).toEqual([['a']]);
  expect(listener.stop).toHaveBeenCalledTimes(1);
  subscribeSharedSource(options, vi.fn());
  expect(start).toHaveBeenCalledTimes(3);
});

test('a source needs a key', () => {
  expect(() => subscribeSharedSource({ ...source().options, key: '  ' }, vi.fn())).toThrow(
    'La fuente compartida requiere una llave estable.',
  );
});
