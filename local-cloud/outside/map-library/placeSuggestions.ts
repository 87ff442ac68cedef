/*
 * Puts a list of suggested places on a text field. Each input asks the places service, and a click
 * or Enter on a row keeps that place, fills the field and emits place_changed, after which a
 * listener reads it with getPlace. Rows and the reached index are set together in #show, so the
 * keyboard and the list agree.
 */
import type { NamedPoint } from './answers';
import { Emitter, signalOf, toMapPoint } from './events';
import { textElement } from './ground';
import { askService } from './scriptAddress';

const STEPS: Readonly<Record<string, number>> = { ArrowDown: 1, ArrowUp: -1 };

export class Autocomplete extends Emitter {
  readonly #field: HTMLInputElement;
  readonly #list = document.createElement('div');
  #places: NamedPoint[] = [];
  #reached = 0;
  #picked: NamedPoint | undefined;

  constructor(field: HTMLInputElement) {
    super();
    this.#field = field;
    this.#list.className = 'pac-container';
    this.#list.role = 'listbox';
    // The keyboard stays in the field.
    this.#list.addEventListener('mousedown', (event) => event.preventDefault());
    field.autocomplete = 'off';
    // One signal for the three listeners below: forgetField aborts it and they all end.
    const life = { signal: signalOf(field) };
    field.addEventListener('input', () => void this.#search(), life);
    field.addEventListener('blur', () => this.#show([]), life);
    field.addEventListener('keydown', (event) => this.#handleKey(event), life);
  }

  getPlace() {
    return { geometry: this.#picked && { location: toMapPoint(this.#picked) } };
  }

  async #search(): Promise<void> {
    const input = this.#field.value;
    const places = await askService<NamedPoint[]>('places', { input }).catch(() => []);
    // Answers can come late or out of order; one counts only while the field has the focus and
    // still holds the text that was asked about.
    if (input === this.#field.value && document.activeElement === this.#field) this.#show(places);
  }

  #handleKey(event: KeyboardEvent): void {
    const count = this.#places.length;
    const step = STEPS[event.key];
    if (count === 0) return;
    // Adding count keeps the remainder from going below zero: ArrowUp on row 0 of 5 gives (0 - 1 +
    // 5) % 5 = 4.
    if (step) this.#show(this.#places, (this.#reached + step + count) % count);
    else if (event.key === 'Enter') this.#pick(this.#places[this.#reached]);
    else if (event.key === 'Escape') this.#show([]);
    else return;
    // Only keys used above get here, so the caret stays put and Enter does not send a form.
    event.preventDefault();
  }

  #pick(place: NamedPoint | undefined): void {
    // Set before the event goes out, because listeners call getPlace during it.
    this.#picked = place;
    this.#field.value = place?.name ?? '';
    this.#show([]);
    this.emit('place_changed');
  }

  #show(places: NamedPoint[], reached = 0): void {
    this.#places = places;
    this.#reached = reached;
    const list = this.#list;
    list.replaceChildren(
      ...places.map((place, index) =>
        Object.assign(textElement(place.name, 'pac-item'), {
          role: 'option',
          ariaSelected: String(index === reached),
          onclick: () => this.#pick(place),
        }),
      ),
    );
    if (places.length === 0) {
      list.remove();
      return;
    }
    // The list must be in the document before it is measured; outside it offsetHeight is 0.
    document.body.append(list);
    const { left, top, bottom, width } = this.#field.getBoundingClientRect();
    // For a field from 700 to 740, a list of 120 and a window of 800, the bottom would be 860, so
    // the list starts at 700 - 120 = 580.
    const fitsBelow = bottom + list.offsetHeight <= innerHeight;
    list.style.left = `${left}px`;
    list.style.top = `${fitsBelow ? bottom : top - list.offsetHeight}px`;
    list.style.width = `${width}px`;
  }
}
