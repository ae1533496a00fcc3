import { isUtf8 } from 'node:buffer';
import { parse } from 'csv-parse/sync';
import { readSheet } from 'read-excel-file/node';
import { refuse } from '../../refusal';

/** The cells of a csv or xlsx file as texts, without its empty rows; all rows are equally long. */
export async function readRows(name: string, bytes: Buffer) {
  if (/\.xls$/i.test(name)) refuse(400, 'Old .xls files can’t be read. Please save the sheet as .xlsx or .csv.');
  const cells = await readCells(name, bytes).catch(() => refuse(400, 'This file can’t be read.'));
  const rows = cells.map(row => row.map(textOf)).filter(row => row.some(Boolean));
  const length = Math.max(0, ...rows.map(row => row.length));
  return rows.map(row => Array.from({ length }, (_, index) => row[index] ?? ''));
}

async function readCells(name: string, bytes: Buffer): Promise<unknown[][]> {
  if (!/\.csv$/i.test(name)) return readSheet(bytes);
  if (bytes.includes(0)) throw new Error('Not a text.');
  const sheet = decode(bytes);
  return parse(sheet, { delimiter: findSeparator(sheet), relax_column_count: true });
}

/** Spreadsheets on Windows may write in its own letters. Without `stream` Node.js takes some of these for controls. */
function decode(bytes: Buffer) {
  return new TextDecoder(isUtf8(bytes) ? 'utf-8' : 'windows-1252').decode(bytes, { stream: true });
}

/** A title above the columns may hold another one, and so may the cells. */
function findSeparator(sheet: string) {
  const lines = sheet.split('\n');
  const found = [',', ';', '\t'].map(separator => ({
    separator,
    lines: lines.filter(line => line.includes(separator)).length,
    times: sheet.split(separator).length,
  }));
  return found.sort((one, other) => other.lines - one.lines || other.times - one.times)[0].separator;
}

const dayFormat = new Intl.DateTimeFormat('en-US', {
  timeZone: 'UTC',
  year: 'numeric',
  month: '2-digit',
  day: '2-digit',
});

const textOf = (cell: unknown) => (cell instanceof Date ? dayFormat.format(cell) : String(cell ?? '').trim());
