// Jest has no notification service: nothing arrives, and nothing was allowed.
const listen = () => ({ remove: () => {} });

export const getPermissionsAsync = async () => ({ status: 'undetermined' });
export const requestPermissionsAsync = async () => ({ status: 'denied' });
export const setNotificationHandler = () => {};
export const getLastNotificationResponse = () => null;
export const addNotificationReceivedListener = listen;
export const addNotificationResponseReceivedListener = listen;
export const addPushTokenListener = listen;
