import { todayLocalISODate } from '@/core/calendar/calendarDates';
import { downloadFile } from '@/core/files/downloadFile';
import { imagesSettled } from '@/core/printing/imagesSettled';
import type { Cliente } from '@/core/records/cliente';
import type { Pedido } from '@/core/records/orderRecord';

/** 80 mm in CSS pixels, 96 to the inch. */
const RECEIPT_WIDTH = Math.ceil(7680 / 25.4);
/** Picture pixels for each CSS pixel. */
const SCALE = 2;
/** Milliseconds for the images of a receipt. */
const LONGEST_WAIT = 5000;
const XHTML = 'http://www.w3.org/1999/xhtml';

interface Drawing {
  svg: string;
  width: number;
  height: number;
}

/** Letters without accents, digits, ".", "-" and single "_". */
function toFileNameSafe(text: string): string {
  return text
    .trim()
    .replace(/[^A-Za-z0-9_.-]+/g, '_')
    .replace(/_+/g, '_')
    .replace(/^_|_$/g, '');
}

/** Name of an order's picture, without its ending. */
export function receiptFileName(order: Pedido, client: Cliente): string {
  const number = order.facturaNum || order.id || 'S_N';
  const name = order.clienteNombre || client.nombre_negocio || client.nombre || 'Cliente';
  const date = order.fecha || todayLocalISODate();
  return `Factura_${[number, name, date].map(toFileNameSafe).join('_')}`;
}

/** Offers a receipt page as a picture: without its images if need be, and as a drawing where no picture can be made. */
export async function downloadReceiptPicture(page: string, fileName: string): Promise<void> {
  for (const withImages of [true, false]) {
    try {
      downloadFile(`${fileName}.png`, await renderReceiptPng(page, withImages));
      return;
    } catch (error) {
      console.warn('[Impresion] La tirilla no se pudo dibujar:', error);
    }
  }
  const { svg } = await captureReceiptSvg(page, false);
  downloadFile(`${fileName}.svg`, svg, 'image/svg+xml;charset=utf-8');
}

async function renderReceiptPng(page: string, withImages: boolean): Promise<Blob> {
  const { svg, width, height } = await captureReceiptSvg(page, withImages);
  const drawing = await loadDrawing(svg);
  const canvas = document.createElement('canvas');
  canvas.width = width * SCALE;
  canvas.height = height * SCALE;
  const context = canvas.getContext('2d');
  if (!context) throw new Error('No se pudo crear el canvas.');
  context.scale(SCALE, SCALE);
  context.fillStyle = '#fff';
  context.fillRect(0, 0, width, height);
  context.drawImage(drawing, 0, 0, width, height);
  return new Promise((resolve, reject) => {
    canvas.toBlob(
      (picture) =>
        picture ? resolve(picture) : reject(new Error('No se pudo renderizar la tirilla.')),
      'image/png',
    );
  });
}

/** From a data address: a drawing with markup in it that comes from an object address locks the canvas. */
function loadDrawing(svg: string): Promise<HTMLImageElement> {
  return new Promise((resolve, reject) => {
    const image = new Image();
    image.onload = () => resolve(image);
    image.onerror = (event) => {
      console.error('Error al cargar SVG para renderizar la tirilla. SVG URL:', image.src, event);
      reject(new Error('No se pudo renderizar la tirilla.'));
    };
    image.src = `data:image/svg+xml;charset=utf-8,${encodeURIComponent(svg)}`;
  });
}

/** The page as a drawing that needs nothing from outside: laid out out of sight, measured, and written as XML. */
async function captureReceiptSvg(page: string, withImages: boolean): Promise<Drawing> {
  // A parsed document runs no scripts, and neither do its parts when they move elsewhere.
  const parsed = new DOMParser().parseFromString(page, 'text/html');
  const style = document.createElement('style');
  style.textContent = scopeStyles(
    [...parsed.querySelectorAll('style')].map(({ textContent }) => textContent).join('\n'),
  );
  const receipt = document.createElement('div');
  receipt.className = 'receipt-capture-root';
  receipt.style.cssText = `width:${RECEIPT_WIDTH}px;background:#fff`;
  receipt.append(...parsed.body.childNodes);

  const images = [...receipt.querySelectorAll('img')];
  if (withImages) await Promise.all(images.map(embedImage));
  else for (const image of images) image.remove();

  const container = document.createElement('div');
  container.style.cssText = `position:fixed;top:-10000px;left:-10000px;width:${RECEIPT_WIDTH}px;background:#fff;visibility:hidden;pointer-events:none`;
  container.attachShadow({ mode: 'open' }).append(style, receipt);
  document.body.append(container);
  const height = await measure(receipt).finally(() => container.remove());

  const block = document.createElementNS(XHTML, 'div');
  block.append(style, receipt);
  const markup = new XMLSerializer().serializeToString(block);
  return {
    svg: `<svg xmlns="http://www.w3.org/2000/svg" width="${RECEIPT_WIDTH}" height="${height}"><foreignObject width="100%" height="100%">${markup}</foreignObject></svg>`,
    width: RECEIPT_WIDTH,
    height,
  };
}

/** The page's styles for the block that stands in for it; those about paper are left out. */
function scopeStyles(styles: string): string {
  return styles
    .replace(/@page[^{]*\{[^}]*\}/g, '')
    .replace(/@media\s+print[^{]*\{(?:[^{}]*\{[^}]*\})*[^}]*\}/g, '')
    .replace(/\bhtml\s*,\s*body\b/g, '.receipt-capture-root')
    .replace(/\bbody\b/g, '.receipt-capture-root')
    .replace(/\bhtml\b/g, ':host');
}

async function embedImage(image: HTMLImageElement): Promise<void> {
  if (image.src.startsWith('data:')) return;
  const answer = await fetch(image.src, {
    credentials: 'omit',
    signal: AbortSignal.timeout(LONGEST_WAIT),
  });
  if (!answer.ok) throw new Error('No se pudo renderizar la tirilla.');
  image.src = await toDataAddress(await answer.blob());
}

function toDataAddress(content: Blob): Promise<string> {
  return new Promise((resolve, reject) => {
    const reader = new FileReader();
    reader.onload = () => resolve(String(reader.result));
    reader.onerror = () => reject(reader.error);
    reader.readAsDataURL(content);
  });
}

async function measure(receipt: HTMLElement): Promise<number> {
  await imagesSettled(receipt.querySelectorAll('img'), LONGEST_WAIT);
  await nextFrame();
  await nextFrame();
  return Math.max(1, Math.ceil(receipt.scrollHeight));
}

const nextFrame = () => new Promise((resolve) => requestAnimationFrame(resolve));
