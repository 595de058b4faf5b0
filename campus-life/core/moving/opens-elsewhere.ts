/** Whether a click on a link asks the browser for a new tab, a window or a download instead of this page. */
export const opensElsewhere = (event: {
  button: number
  metaKey: boolean
  ctrlKey: boolean
  shiftKey: boolean
  altKey: boolean
}) => event.button !== 0 || event.metaKey || event.ctrlKey || event.shiftKey || event.altKey
