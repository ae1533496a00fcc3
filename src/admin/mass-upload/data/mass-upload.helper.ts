import type { MassUploadEntry, MassUploadHeader } from './mass-upload-parse-result';
import type { MassUploadPerson, MassUploadRecord } from './mass-upload-person';
import { MassUploadEntryField } from './mass-upload.enums';
import { DatePatternConstants } from '~/core/enums/dates';
import dayjs from '~/shared/fields/dates/dayjs';

export class MassUploadHelper {
  static mapEntriesToPersons(entries: MassUploadEntry[], programId: number): MassUploadPerson[] {
    return entries.flatMap(({ fields }, index) => {
      if (!fields) return [];
      const properties = fields
        .filter(({ entryField }) => entryField in MassUploadEntryField)
        .filter(({ entryField }) => entryField !== MassUploadEntryField.ignoreColumn)
        .map(({ entryField, entryFieldValue: text }) => [
          MassUploadEntryField[entryField],
          entryField === MassUploadEntryField.dateOfBirth ? this.readDate(text) : (text?.trim() ?? ''),
        ]);
      return { index, programId, ...Object.fromEntries(properties) };
    });
  }

  static preparePersonsToSave(persons: MassUploadRecord[]) {
    for (const person of persons) person.email ||= null;
  }

  /** Local midnight of a day written as "MM/DD/YYYY". */
  static readDate(text: string | null | undefined) {
    const date = dayjs(text?.trim(), DatePatternConstants.standardDate, true);
    return date.isValid() ? date : null;
  }

  static countUnreadableDates(entries: MassUploadEntry[], persons: MassUploadPerson[]) {
    return persons
      .flatMap(({ index, dateOfBirth }) => (dateOfBirth === null ? entries[index].fields! : []))
      .filter(({ entryField }) => entryField === MassUploadEntryField.dateOfBirth)
      .filter(({ entryFieldValue: text }) => text?.trim()).length;
  }

  /** A column's header and its cells always carry the same field. */
  static matchColumn(
    headers: MassUploadHeader[],
    entries: MassUploadEntry[],
    index: number,
    key: MassUploadEntryField,
  ) {
    return {
      headers: headers.map(header => (header.index === index ? { ...header, key } : header)),
      entries: entries.map(entry => ({
        ...entry,
        fields: entry.fields?.map(cell => (cell.index === index ? { ...cell, entryField: key } : cell)),
      })),
    };
  }

  static withoutTitles<Row>(includeFirstRow: boolean, rows: Row[] | null) {
    return includeFirstRow ? rows : (rows?.slice(1) ?? null);
  }
}
