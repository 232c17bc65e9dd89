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

/** From the start of the ride nothing can be written: the chat is for finding each other at the pickup. */
export const endedChat = 'Messages end when the ride starts. Call instead.';
export const closedChat = 'Trip chat is not available yet. No message has been sent.';
