/*
 * Makes files to hand out: an SVG scene goes into the stored files under a code derived from its
 * name, and a one-page PDF is assembled by hand as a buffer that the caller stores or sends.
 */
import type { Call } from './call';
import { storedFiles } from './handlers/common/files';
import { scenes, type SceneName } from './pictures/scenes';

/** The file code under which the back office hands out one of the company's drawings. */
export function drawingCode(call: Call, name: SceneName): string {
  const code = `DRAWING-${name}`;
  storedFiles(call).set(code, { name: `${name}.svg`, bytes: Buffer.from(scenes[name]) });
  return code;
}

/** A document of one page, which is enough to be opened. */
export function pdf(title: string, lines: string[]): Buffer {
  // Brackets delimit a PDF string, so they and backslashes are escaped: "a(b)" becomes "(a\(b\))".
  const written = (line: string) => `(${line.replace(/[()\\]/g, '\\$&')}) Tj T*`;
  const content = `BT 60 760 Td 24 TL /F 22 Tf ${written(title)} T* /F 13 Tf ${lines.map(written).join(' ')} ET`;
  const objects = [
    '<</Type/Catalog/Pages 2 0 R>>',
    '<</Type/Pages/Kids[3 0 R]/Count 1>>',
    '<</Type/Page/Parent 2 0 R/MediaBox[0 0 595 842]/Contents 4 0 R/Resources<</Font<</F 5 0 R>>>>>>',
    `<</Length ${content.length}>>stream\n${content}\nendstream`,
    '<</Type/Font/Subtype/Type1/BaseFont/Helvetica>>',
  ];
  const body = objects.map((object, index) => `${index + 1} 0 obj${object}endobj\n`);
  // The cross-reference table needs each object's byte offset. The header "%PDF-1.4\n" takes 9
  // bytes and object 1 takes 43, so object 2 starts at 52. Counting characters works because
  // latin1 writes one byte for each.
  const places = body.map((_, index) => 9 + body.slice(0, index).join('').length);
  const table = places.map(place => `${String(place).padStart(10, '0')} 00000 n \n`).join('');
  const start = 9 + body.join('').length;
  return Buffer.from(
    `%PDF-1.4\n${body.join('')}xref\n0 6\n0000000000 65535 f \n${table}trailer<</Size 6/Root 1 0 R>>\nstartxref\n${start}\n%%EOF`,
    'latin1',
  );
}
