export const chatTexts = {
  rider: {
    title: 'Message your driver',
    replies: ['I’m at the pickup', 'I can see you', 'Please call me'],
  },
  driver: {
    title: 'Message your rider',
    replies: ['I’m on my way', 'I’ve arrived', 'Please call me'],
  },
} as const;

/** What both read in place of the chat from the start of the ride: it is for finding each other at the pickup. */
export const closedChat = 'Trip chat is not available yet. No message has been sent.';
