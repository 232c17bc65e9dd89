export type Tab = 'home' | 'history' | 'money' | 'account' | 'inbox' | 'help';
