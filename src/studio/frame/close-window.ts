/** Closes the window; the platform saves what has been registered for it before the window goes. */
export async function closeStudioWindow(): Promise<void> {
  await window.lumetraApi.closeWindow()
}
