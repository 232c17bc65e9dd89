// Imported before the service's rules, which then leave the saved state alone.
process.env.STATE = ':memory:';
