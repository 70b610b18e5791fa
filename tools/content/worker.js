// Runs the jobs of tools/content/build, one at a time. A process of its own starts the sound tools much faster than a
// thread in a large one.
const { ContentError } = require('./json');

process.on('disconnect', process.exit); // nobody waits for what it is busy with
process.on('message', async ({ step, input, folder }) => {
  try {
    process.send({ result: await require(`./${step}`).run(input, folder) });
  } catch (error) {
    process.send({ error: error instanceof ContentError ? error.message : error.stack });
  }
});
