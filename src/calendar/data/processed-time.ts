import dayjs from '~/core/helpers/dayjs';
import { formatDate } from '~/core/pipes/format-date';

/** "9:05a". */
export function getProcessedTime(moment?: number | null) {
  return moment ? formatDate(dayjs.unix(moment), 'h:mma').replace(/(?<=[ap])m$/i, '') : '';
}
