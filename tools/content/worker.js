// Runs the jobs of tools/content/build, one at a time, on a core of its own.
const { parentPort } = require('worker_threads');
const { ContentError } = require('./json');

parentPort.on('message', async ({ step, input, folder }) => {
  try {
    parentPort.postMessage({ result: await require(`./${step}`).run(input, folder) });
  } catch (error) {
    parentPort.postMessage({ error: error instanceof ContentError ? error.message : error.stack });
  }
});
