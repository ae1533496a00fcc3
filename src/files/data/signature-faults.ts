import type { FileSignature, SignatureRule } from './file-signature';

interface RuleFault {
  message: string;
  rule: SignatureRule;
}

export interface SignatureFault {
  message: string;
  signature?: Partial<FileSignature>;
  rules?: RuleFault[];
  /** The whole list, when it can't even be checked. */
  signatureArr?: unknown;
}

const lists = ['and', 'or'];
const comparisons = ['equal', 'notEqual', 'contains', 'notContains'];
const ruleTypes = [...lists, ...comparisons, 'default', 'binary'];

/** The first fault of each signature that has one. */
export function signatureFaults(signatures: readonly Partial<FileSignature>[]): SignatureFault[] {
  try {
    return signatures.flatMap(signature => {
      const fault = firstFault(signature);
      return fault ? { ...fault, signature } : [];
    });
  } catch (failure) {
    return [{ message: (failure as Error).message, signatureArr: signatures }];
  }
}

function firstFault(signature: Partial<FileSignature>) {
  const lacks = (field: string) => ({ message: `signature does not contain "${field}" field` });
  if (!signature.type) return lacks('type');
  if (!signature.rules) return lacks('rules');
  const rules = signature.rules.flatMap(withNested);
  const faults = rules.flatMap(ruleFault);
  const namers = [signature, ...(faults.length ? [] : rules.filter(({ type }) => !lists.includes(type)))];
  if (!namers.some(({ ext }) => ext)) return lacks('ext');
  if (!namers.some(({ mime }) => mime)) return lacks('mime');
  return faults.length ? { message: 'signature has invalid rule', rules: faults } : undefined;
}

function withNested(rule: SignatureRule): SignatureRule[] {
  return [rule, ...(lists.includes(rule.type) ? (rule.rules ?? []).flatMap(withNested) : [])];
}

function ruleFault(rule: SignatureRule): RuleFault[] {
  const fault = (message: string) => [{ message, rule }];
  if (!ruleTypes.includes(rule.type)) return fault('rule type not supported');
  if (lists.includes(rule.type) && !rule.rules) return fault('rule should contains "rules" field');
  if (comparisons.includes(rule.type) && !rule.bytes) return fault('rule should contains "bytes" field');
  return [];
}
