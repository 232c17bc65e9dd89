export const WebView = () => null;
