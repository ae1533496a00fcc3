import { Pipe, type PipeTransform } from '@angular/core';

const units = ['bytes', 'KB', 'MB', 'GB', 'TB', 'PB'];

@Pipe({ name: 'fileSize' })
export class FileSizePipe implements PipeTransform {
  transform(bytes: number | string | null | undefined, decimals = 0) {
    let size = Number(bytes ?? 0);
    if (!Number.isFinite(size)) return '0.00 bytes';
    let unit = 0;
    for (; size >= 1024 && unit < units.length - 1; unit++) size /= 1024;
    return `${size.toFixed(decimals)} ${units[unit]}`;
  }
}
