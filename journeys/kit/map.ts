import type { Locator, Page } from 'playwright';
import { expect } from 'playwright/test';
import type { LatLng } from '@/core/rules/geometry';
import type { MapProbe } from '../../local-cloud/outside/map-library/answers';

export interface Pixel {
  x: number;
  y: number;
}

const DRAG_STEPS = 8;

const hasFingers = (page: Page) => page.evaluate(() => navigator.maxTouchPoints > 0);

/** Presses, moves and lets go: by finger on a phone, by mouse at a desk. */
export async function dragOnScreen(page: Page, from: Pixel, to: Pixel): Promise<void> {
  if (!(await hasFingers(page))) {
    await page.mouse.move(from.x, from.y);
    await page.mouse.down();
    await page.mouse.move(to.x, to.y, { steps: DRAG_STEPS });
    await page.mouse.up();
    return;
  }
  const device = await page.context().newCDPSession(page);
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', ...touchPoints: Pixel[]) =>
    device.send('Input.dispatchTouchEvent', { type, touchPoints });
  await touch('touchStart', from);
  for (const part of [0.5, 1]) {
    await touch('touchMove', {
      x: from.x + (to.x - from.x) * part,
      y: from.y + (to.y - from.y) * part,
    });
  }
  await touch('touchEnd');
  await device.detach();
}

/** The map that a page shows, worked on at coordinates. A press is exact to a pixel, not to the last decimal. */
export class ShownMap {
  readonly surface: Locator;

  constructor(private readonly page: Page) {
    this.surface = page.locator('.stand-in-map').last();
  }

  async pixelOf(point: LatLng): Promise<Pixel> {
    await this.surface.scrollIntoViewIfNeeded();
    // A pin that still drops isn't where it belongs.
    await expect
      .poll(() => this.surface.evaluate((map) => map.getAnimations({ subtree: true }).length))
      .toBe(0);
    const pixel = await this.surface.evaluate((map, at) => map.mapProbe?.toPixel(at), point);
    if (!pixel) throw new Error('The page shows no map.');
    return pixel;
  }

  async press(point: LatLng, button: 'left' | 'right' = 'left'): Promise<void> {
    const { x, y } = await this.pixelOf(point);
    if (await hasFingers(this.page)) await this.page.touchscreen.tap(x, y);
    else await this.page.mouse.click(x, y, { button });
  }

  /** Drags a corner, a pin or the map itself. A pin is held a little above its tip: `lift` pixels. */
  async drag(from: LatLng, to: LatLng, lift = 0): Promise<void> {
    const [start, end] = [await this.pixelOf(from), await this.pixelOf(to)];
    await dragOnScreen(this.page, { ...start, y: start.y - lift }, { ...end, y: end.y - lift });
  }

  camera(): Promise<ReturnType<MapProbe['camera']> | undefined> {
    return this.surface.evaluate((map) => map.mapProbe?.camera());
  }

  markers(): Promise<ReturnType<MapProbe['markers']>> {
    return this.surface.evaluate((map) => map.mapProbe?.markers() ?? []);
  }
}

/** For `toEqual` and `toMatchObject`: a point within half a unit of the given decimal. */
export const near = ({ lat, lng }: LatLng, decimals = 3) => ({
  lat: expect.closeTo(lat, decimals),
  lng: expect.closeTo(lng, decimals),
});
