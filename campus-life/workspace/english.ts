export default {
  '正在读取工作台…': 'Loading the workspace…',
}
