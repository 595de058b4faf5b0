import '../../campus-life/main.tsx'
