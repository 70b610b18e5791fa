// Required first by the tools that need the packages of package.json.
const fs = require('fs');

if (!fs.existsSync(`${__dirname}/../../node_modules/.package-lock.json`)) {
  console.error('The pictures and fonts are not installed yet: run tools/setup.');
  process.exit(1);
}
