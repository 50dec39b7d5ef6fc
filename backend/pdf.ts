/** A page with a title and lines of text, in base64. */
export function pdf(title: string, lines: string[]): string {
  // Backslashes and parentheses would break a PDF string, so they are escaped; characters outside
  // the single-byte range become spaces.
  const text = (line: string) => `(${line.replace(/[\\()]/g, '\\$&').replace(/[^\x20-\xff]/g, ' ')}) Tj T*`;
  const stream = `BT /F1 20 Tf 32 TL 40 350 Td ${text(title)} /F1 12 Tf 22 TL ${lines.map(text).join(' ')} ET`;
  const objects = [
    '<</Type/Catalog/Pages 2 0 R>>',
    '<</Type/Pages/Kids[3 0 R]/Count 1>>',
    '<</Type/Page/Parent 2 0 R/MediaBox[0 0 320 400]/Contents 4 0 R/Resources<</Font<</F1 5 0 R>>>>>>',
    `<</Length ${stream.length}>>stream\n${stream}\nendstream`,
    '<</Type/Font/Subtype/Type1/BaseFont/Helvetica/Encoding/WinAnsiEncoding>>',
  ];
  let file = '%PDF-1.4\n';
  // Notes where each object starts for the cross-reference table. String length equals byte offset
  // only because the file is encoded as latin1; the first object starts at 9, after the header.
  const places = objects.map((object, index) => {
    const place = file.length;
    file += `${index + 1} 0 obj${object}endobj\n`;
    return `${String(place).padStart(10, '0')} 00000 n \n`;
  });
  // Counts the free entry 0 too, so five objects give 6.
  const size = objects.length + 1;
  const table = `xref\n0 ${size}\n0000000000 65535 f \n${places.join('')}`;
  file += `${table}trailer<</Size ${size}/Root 1 0 R>>\nstartxref\n${file.length}\n%%EOF\n`;
  return Buffer.from(file, 'latin1').toString('base64');
}
