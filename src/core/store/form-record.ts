/** A form as the store mirrors it. Everything is null once its screen has gone. */
export interface FormRecord<Model> {
  model?: Partial<Model> | null;
  dirty: boolean | null;
  status: string | null;
  errors: object | null;
}

export const emptyFormRecord: FormRecord<never> = { model: undefined, dirty: false, status: '', errors: {} };
