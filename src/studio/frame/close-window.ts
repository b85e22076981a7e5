/** Closes the window as its frame's own button does: the back end asks for what is not saved yet. */
export const closeStudioWindow = (): Promise<void> => window.lumetraApi.closeWindow()
