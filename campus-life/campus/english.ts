/** Texts that several of the campus pages say; each page keeps its own beside it. */
export default {}
