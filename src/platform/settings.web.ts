export async function openAppSettings(): Promise<void> {
  window.alert('A phone opens its settings here. In the browser, use the button beside the address.');
}
