// npm test: everything that must hold before a change lands. Names of steps, rooms, folders or files narrow it (docs/working.md).
import { parseArgs } from 'node:util';
import { writeDemoTexts } from './demo-texts.mjs';
import { withLock } from './locks.mjs';
import { ensurePackages } from './packages.mjs';
import { filesNamed } from './scope.mjs';
import { steps } from './steps.mjs';
import { giveUp, ownFolder } from './tools.mjs';

const { values: options, positionals: names } = readArguments();
const askedSteps = names.filter(name => Object.hasOwn(steps, name));
const places = names.filter(name => !askedSteps.includes(name));
const plan = places.length ? planFor(places) : planForAll();
if (!plan.length) refuse(`There is nothing to run for: ${names.join(' ')}`);

await ensurePackages();
writeDemoTexts();
const folder = ownFolder();
const remarks = [];
console.log(`Running ${plan.map(({ name }) => name).join(', ')}…`);
// There is only one set of dist folders.
const results = await (plan.some(({ name }) => name === 'build') ? withLock('dist', runPlan) : runPlan());

console.log('');
for (const { name, isPassed, seconds } of results)
  console.log(`${isPassed ? '✓' : '✗'} ${name.padEnd(8)} ${seconds} s`);
for (const remark of remarks) console.log(remark);
const passed = results.filter(result => result.isPassed).length;
console.log(`${passed} passed, ${results.length - passed} failed`);
process.exitCode = passed === results.length ? 0 : 1;

function readArguments() {
  const text = { type: 'string' };
  try {
    return parseArgs({
      allowPositionals: true,
      options: { fresh: { type: 'boolean' }, build: text, grep: text, repeat: text },
    });
  } catch (error) {
    refuse(error.message);
  }
}

function planForAll() {
  const wanted = askedSteps.flatMap(name => [name, steps[name].needs]);
  return Object.keys(steps)
    .filter(name => !askedSteps.length || wanted.includes(name))
    .map(name => ({ name }));
}

function planFor(places) {
  const unknown = places.filter(place => !filesNamed(place).length);
  if (unknown.length) refuse(`Neither a step nor a room, folder or file: ${unknown.join(', ')}`);
  if (askedSteps.includes('build')) refuse('The build step takes no room.');
  const files = [...new Set(places.flatMap(filesNamed))];
  return Object.entries(steps)
    .filter(([name, { isTest }]) => (askedSteps.length ? askedSteps.includes(name) : isTest))
    .map(([name, { takes }]) => ({ name, files: files.filter(file => takes.test(file)) }))
    .filter(({ files }) => files.length);
}

function runPlan() {
  const running = new Map();
  for (const { name, files } of plan) running.set(name, runStep(name, files, running.get(steps[name].needs)));
  return Promise.all(running.values());
}

/** Steps run side by side, so each shows its output when it has ended. */
async function runStep(name, files, needed) {
  let output = '';
  const write = plan.length > 1 ? text => (output += text) : text => process.stdout.write(text);
  const before = needed && (await needed);
  const startedAt = Date.now();
  let isPassed = false;
  try {
    if (before && !before.isPassed) throw new Error(`Not run, because the ${before.name} failed.`);
    isPassed = !(await steps[name].run(files, { folder, options, write, remark: text => remarks.push(text) }));
  } catch (error) {
    write(`${error.message}\n`);
  }
  if (output.trim()) console.log(`\n── ${name}\n${output.trimEnd()}`);
  return { name, isPassed, seconds: Math.round((Date.now() - startedAt) / 1000) };
}

function refuse(reason) {
  giveUp(
    `${reason}\nThe steps are ${Object.keys(steps).join(', ')}; docs/working.md has the rest.\n0 passed, 1 failed`,
  );
}
