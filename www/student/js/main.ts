// Appends one line of plain text to the end of the page body.
document.body.append('KOLU Sports')
