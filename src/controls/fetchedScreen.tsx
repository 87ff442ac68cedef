import { type ComponentType, type ReactElement, use } from 'react';

/** Resolves when the screen can be drawn without waiting; rejects when its code can't be fetched. */
export type ScreenLoader = () => Promise<void>;

/** Milliseconds in which a failure reaches the screen that waits for the code; later attempts fetch again. */
const FAILURE_STANDS = 500;

/** React reads a promise that tells its outcome without waiting a moment for it. */
type ReadablePromise<Value> = Promise<Value> & { status?: 'fulfilled'; value?: Value };

/** A component whose code is fetched when it is first needed. */
class ScreenCode<Props extends object> {
  private fetching: ReadablePromise<ComponentType<Props>> | undefined;

  constructor(private readonly fetchComponent: () => Promise<ComponentType<Props>>) {}

  fetch(): Promise<ComponentType<Props>> {
    if (this.fetching) return this.fetching;
    const fetching: ReadablePromise<ComponentType<Props>> = this.fetchComponent();
    this.fetching = fetching;
    fetching.then(
      (component) => {
        fetching.status = 'fulfilled';
        fetching.value = component;
      },
      () => {
        setTimeout(() => {
          this.fetching = undefined;
        }, FAILURE_STANDS);
      },
    );
    return fetching;
  }
}

interface FetchedScreenProps<Props extends object> {
  code: ScreenCode<Props>;
  screenProps: Props;
}

/** Waits at the nearest loading boundary while the code is on its way. */
function FetchedScreen<Props extends object>({ code, screenProps }: FetchedScreenProps<Props>) {
  const Screen = use(code.fetch());
  return <Screen {...screenProps} />;
}

/**
 * Once `load` has resolved, the screen is drawn at once; a component of `lazy` would always wait a moment, and the
 * loading surface would flash in between.
 */
export function fetchedScreen<Props extends object>(
  fetchComponent: () => Promise<ComponentType<Props>>,
): { draw(props: Props): ReactElement; load: ScreenLoader } {
  const code = new ScreenCode(fetchComponent);
  return {
    draw: (props) => <FetchedScreen code={code} screenProps={props} />,
    load: async () => void (await code.fetch()),
  };
}
