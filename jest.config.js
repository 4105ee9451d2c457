module.exports = require('./tests/phone/jest.config');
