/** Resolves when every image has loaded or failed, or after `longest` milliseconds. */
export function imagesSettled(images: Iterable<HTMLImageElement>, longest: number): Promise<void> {
  const settled = [...images]
    .filter((image) => !image.complete)
    .map(
      (image) =>
        new Promise<void>((resolve) => {
          image.addEventListener('load', () => resolve(), { once: true });
          image.addEventListener('error', () => resolve(), { once: true });
        }),
    );
  return atMost(longest, Promise.all(settled));
}

/** Waits for the work, but no longer than so many milliseconds; a failure of the work ends the wait too. */
export function atMost(longest: number, work: Promise<unknown>): Promise<void> {
  return new Promise((resolve) => {
    const timer = setTimeout(resolve, longest);
    const end = () => {
      clearTimeout(timer);
      resolve();
    };
    work.then(end, end);
  });
}
