import { createRequire } from 'node:module';
import { buffer } from 'node:stream/consumers';
import type { FastifyReply } from 'fastify';
import PDFDocument from 'pdfkit';
import writeExcelFile from 'write-excel-file/node';
import { sendFile } from './download';

type Row = (string | null | undefined)[];

/** What a print or an export holds. Without `columns` each row is a label and its value. */
export interface Table {
  title: string;
  /** Only in print. */
  subtitle?: string;
  columns?: string[];
  rows: Row[];
}

const fontOf = (name: string) => createRequire(import.meta.url).resolve(`dejavu-fonts-ttf/ttf/${name}.ttf`);
// Named by their paths: under a second name the library would read the file anew for every use.
const plain = fontOf('DejaVuSans');
const bold = fontOf('DejaVuSans-Bold');
const margin = 48;
const padding = 5;

export async function sendPdf(reply: FastifyReply, { title, subtitle, columns, rows }: Table) {
  const page = new PDFDocument({ size: 'A4', margin, font: plain, info: { Title: title } });
  const widths = widthsOf([columns ?? [], ...rows], page.page.width - 2 * margin);
  page.font(bold).fontSize(16).text(title);
  if (subtitle) page.font(plain).fontSize(9).text(subtitle);
  let y = page.y + 20;
  const boxes = widths.map(width => ({ width: width - 6 }));

  const heightOf = (cells: Row, font: string) =>
    2 * padding + Math.max(...boxes.map((box, index) => page.font(font, 9).heightOfString(cells[index] || ' ', box)));

  const draw = (cells: Row, font: string, height = heightOf(cells, font)) => {
    let x = margin;
    for (const [index, width] of widths.entries()) {
      page.font(font, 9).text(cells[index] ?? '', x, y + padding, { ...boxes[index], height });
      x += width;
    }
    y += height;
    page.moveTo(margin, y).lineTo(x, y).lineWidth(0.5).stroke('#cccccc');
  };

  if (columns) draw(columns, bold);
  for (const row of rows) {
    const height = heightOf(row, plain);
    if (y + height > page.page.height - margin) {
      page.addPage();
      y = margin;
      if (columns) draw(columns, bold);
    }
    draw(row, plain, height);
  }
  page.end();
  return sendFile(reply, { name: `${title}.pdf`, type: 'application/pdf', bytes: await buffer(page) });
}

export async function sendSpreadsheet(reply: FastifyReply, { columns = [], rows }: Table) {
  const header = columns.map(value => ({ value, fontWeight: 'bold' as const }));
  const bytes = await writeExcelFile([header, ...rows], { columns: columns.map(() => ({ width: 28 })) }).toBuffer();
  const type = 'application/vnd.openxmlformats-officedocument.spreadsheetml.sheet';
  return sendFile(reply, { name: 'export.xlsx', type, bytes });
}

/** The mark at its beginning tells spreadsheets that it is UTF-8. */
export function sendCsv(reply: FastifyReply, { title, columns = [], rows }: Table) {
  const lines = [columns, ...rows].map(cells => cells.map(cell => `"${(cell ?? '').replaceAll('"', '""')}"`).join(','));
  return sendFile(reply, { name: `${title}.csv`, type: 'text/csv', bytes: Buffer.from(`\uFEFF${lines.join('\r\n')}`) });
}

/** Each column gets its share of the page by its longest text. */
function widthsOf(rows: Row[], total: number) {
  const count = Math.max(...rows.map(row => row.length));
  const lengths = Array.from({ length: count }, (_, index) =>
    Math.min(40, 4 + Math.max(...rows.map(row => row[index]?.length ?? 0))),
  );
  const sum = lengths.reduce((one, other) => one + other, 0);
  return lengths.map(length => (length / sum) * total);
}
