/** Holds every field of the record it is built from, named or not. */
export class BaseModel {
  constructor(record?: object | null) {
    Object.assign(this, record);
  }
}
