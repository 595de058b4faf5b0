document.body.append('三维校园')
