// Stands in each app for all that belongs to the other role. Code runs when something of it is first used, so that this
// is only heard where a page asks for what its people never see.
throw new Error('This app holds no code of the other role.');
