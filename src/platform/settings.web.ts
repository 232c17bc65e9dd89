export async function openAppSettings(): Promise<void> {
  window.alert('A phone opens its settings here. In the browser, use the button beside the address.');
}

export async function openSecuritySettings(): Promise<void> {
  const locked = window.confirm('Is this phone to have a screen lock?');
  window.localStorage.setItem('screen-lock', locked ? 'on' : 'off');
}
