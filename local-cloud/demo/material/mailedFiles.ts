// The smallest files of each kind that a viewer opens.
import { crc32, deflateSync } from 'node:zlib';
import type { MailedFile } from '../../callables/mailbox/storedMail';

/** One page with a line for each text. */
export function pdfFile(name: string, lines: readonly string[]): MailedFile {
  const text = lines.map((line) => `(${line.replace(/[\\()]/g, '\\$&')}) '`).join('\n');
  const drawing = `BT /F1 14 Tf 24 TL 40 380 Td\n${text}\nET`;
  const objects = [
    '<</Type/Catalog/Pages 2 0 R>>',
    '<</Type/Pages/Kids[3 0 R]/Count 1>>',
    '<</Type/Page/Parent 2 0 R/MediaBox[0 0 595 420]/Resources<</Font<</F1 4 0 R>>>>/Contents 5 0 R>>',
    '<</Type/Font/Subtype/Type1/BaseFont/Helvetica/Encoding/WinAnsiEncoding>>',
    `<</Length ${drawing.length}>>\nstream\n${drawing}\nendstream`,
  ];
  let body = '%PDF-1.4\n';
  let places = `xref\n0 ${objects.length + 1}\n0000000000 65535 f \n`;
  for (const [index, object] of objects.entries()) {
    places += `${String(body.length).padStart(10, '0')} 00000 n \n`;
    body += `${index + 1} 0 obj\n${object}\nendobj\n`;
  }
  const trailer = `trailer\n<</Size ${objects.length + 1}/Root 1 0 R>>\nstartxref\n${body.length}\n%%EOF\n`;
  const content = Buffer.from(body + places + trailer, 'latin1');
  return { name, mimeType: 'application/pdf', content };
}

export function xmlFile(name: string, fields: Record<string, string | number>): MailedFile {
  const lines = Object.entries(fields).map(([tag, value]) => `  <${tag}>${value}</${tag}>\n`);
  const text = `<?xml version="1.0" encoding="UTF-8"?>\n<Factura>\n${lines.join('')}</Factura>\n`;
  return { name, mimeType: 'application/xml', content: Buffer.from(text) };
}

/** Little-endian numbers, each with its width in bytes. */
const numbers = (...fields: [value: number, width: number][]) =>
  Buffer.concat(
    fields.map(([value, width]) => {
      const bytes = Buffer.alloc(width);
      bytes.writeUIntLE(value, 0, width);
      return bytes;
    }),
  );

/** An archive that holds one file, not compressed. */
export function zipFile(name: string, { name: inner, content }: MailedFile): MailedFile {
  const FIRST_OF_2020 = 0x5021;
  const label = Buffer.from(inner);
  const description = Buffer.concat([
    numbers([20, 2], [0, 6], [FIRST_OF_2020, 2], [crc32(content), 4]),
    numbers([content.length, 4], [content.length, 4], [label.length, 2], [0, 2]),
  ]);
  const entry = Buffer.concat([numbers([0x04034b50, 4]), description, label, content]);
  const index = Buffer.concat([
    numbers([0x02014b50, 4], [20, 2]),
    description,
    Buffer.alloc(14),
    label,
  ]);
  const end = Buffer.concat([
    numbers([0x06054b50, 4], [0, 4], [1, 2], [1, 2]),
    numbers([index.length, 4], [entry.length, 4], [0, 2]),
  ]);
  return { name, mimeType: 'application/zip', content: Buffer.concat([entry, index, end]) };
}

const bigEndian = (value: number) => numbers([value, 4]).reverse();

function pngChunk(type: string, data: Buffer): Buffer {
  const body = Buffer.concat([Buffer.from(type), data]);
  return Buffer.concat([bigEndian(data.length), body, bigEndian(crc32(body))]);
}

/** A grey picture of a till's receipt: lines of words on the left, amounts on the right. */
export function receiptPicture(name: string): MailedFile {
  const [width, height] = [240, 320];
  const rows = Array.from({ length: height }, (_, y) => {
    // The first byte of a row names its filter: none.
    const row = Buffer.alloc(width + 1, 245).fill(0, 0, 1);
    const line = Math.floor(y / 24);
    const isInk = y % 24 < 8 && line > 0 && line < 13;
    return isInk ? row.fill(90, 24, 80 + ((line * 37) % 70)).fill(40, 176, 216) : row;
  });
  const content = Buffer.concat([
    Buffer.from('89504e470d0a1a0a', 'hex'),
    pngChunk('IHDR', Buffer.concat([bigEndian(width), bigEndian(height), numbers([8, 5])])),
    pngChunk('IDAT', deflateSync(Buffer.concat(rows))),
    pngChunk('IEND', Buffer.alloc(0)),
  ]);
  return { name, mimeType: 'image/png', content };
}
