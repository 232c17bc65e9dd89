// Each app is built with this file in place of all that belongs to the other role. It throws only once something of it
// is used: where a rider's page opens one of a driver's, say.
throw new Error('This app holds no code of the other role.');
