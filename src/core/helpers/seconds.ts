export const secInMinute = 60;
export const secInHour = 3600;
export const secInDay = 86_400;
export const secInWeek = 604_800;
