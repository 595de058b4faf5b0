/**
 * English wording for choosing a kind of sport, connecting to the sports platform, joining a class
 * by code or camera, and recording personal exercise. Each key is the Chinese text itself, and
 * those used by ExerciseTimer equal what it passes to translate, down to the punctuation;
 * rewording the Chinese on one side alone breaks that match. Keys with punctuation or spaces need
 * quotes, while the others can stand bare. Several failures read much alike but tell different
 * causes, such as a timeout, a failed connection and an invalid address, so they are separate
 * entries.
 */
export default {
  扫码入班: 'Join by QR code',
  '选一种方式，开始运动': 'Choose how to get moving',
  '加入体育班级，或留一点时间给自己。': 'Join a sports class, or keep a little time for yourself.',
  '扫描老师的二维码，加入体育课程': 'Scan your teacher’s code to join the course',
  '自己运动，不入班': 'On my own, no class',
  '记录个人运动，自由安排每一次出发': 'Record your exercise and set off whenever you like',
  '之后也可以随时扫码加入班级。': 'You can still join a class by code at any time.',

  '正在连接 KOLU Sports': 'Connecting to KOLU Sports',
  读取你的体育账号与运动记录: 'Reading your sports account and records',
  '打开 KOLU Sports': 'Open KOLU Sports',
  返回运动选择: 'Back to the choice of sports',
  返回运动概览: 'Back to the sports overview',
  重新检测体育账号: 'Check the sports account again',
  重新连接: 'Connect again',
  '本地联动验收 · 体育账号目录为模拟数据，个人运动写入独立测试库。':
    'Local acceptance test · Sports accounts are simulated; personal exercise goes to a test database of its own.',
  '暂时无法连接体育平台，请重试。': 'The sports platform can’t be reached. Please try again.',
  '体育页面连接超时，请重新连接。': 'The sports page took too long. Please connect again.',
  '体育页面连接失败，请重新连接。': 'The sports page could not connect. Please connect again.',
  '体育平台暂时无法连接。': 'The sports platform can’t be reached right now.',
  '体育入口地址无效，请重新连接。': 'The address of the sports page is not valid. Please connect again.',

  和你的体育班级连接: 'Connect with your sports class',
  '扫描老师提供的入班二维码，或粘贴邀请链接。':
    'Scan the code from your teacher, or paste the invitation link.',
  打开相机扫码: 'Scan with the camera',
  或输入邀请码: 'or enter the code',
  '邀请码 / 邀请链接': 'Invitation code or link',
  粘贴老师提供的邀请码或链接: 'Paste your teacher’s code',
  查看班级并加入: 'See the class and join',
  '在体育平台确认班级信息后完成入班。': 'You join once you have confirmed the class on the sports platform.',
  '浏览器阻止了新窗口，请允许弹出窗口后重试。':
    'The browser blocked the new window. Please allow pop-ups and try again.',
  '请输入邀请码，或扫描老师提供的入班二维码。':
    'Enter an invitation code, or scan the one from your teacher.',
  '无法识别邀请码，请检查后重试。': 'This is not an invitation code. Please check it and try again.',
  '请使用原体育平台提供的入班二维码。': 'Please use a code from the sports platform itself.',
  '二维码中没有有效邀请码，请向老师获取新的二维码。':
    'There is no valid invitation in this code. Please ask your teacher for a new one.',

  扫描入班二维码: 'Scan the class code',
  '请将老师提供的二维码放入画面中；识别后再确认班级。':
    'Hold your teacher’s code in the picture. You confirm the class afterwards.',
  返回输入邀请码: 'Enter the code instead',
  '相机权限被拒绝。请允许相机权限，或返回输入邀请码。':
    'The camera is not allowed. Please allow it, or enter the code instead.',
  '没有找到可用相机，请返回输入邀请码。': 'No camera was found. Please enter the code instead.',
  '无法打开相机，请返回输入邀请码。': 'The camera could not be opened. Please enter the code instead.',
  '暂时无法识别二维码。': 'The code can’t be read right now.',
  '扫码组件加载失败，请输入邀请码。': 'The code reader could not be loaded. Please enter the code.',
  '当前浏览器无法扫码，请输入邀请码。': 'This browser can’t scan codes. Please enter the code.',

  个人运动: 'Personal exercise',
  健走: 'Walking',
  运动记录: 'Records',
  今天想做什么运动: 'What would you like to do today?',
  给今天留一点运动时间: 'Keep a little time for exercise today',
  正在运动: 'Exercising',
  已暂停: 'Paused',
  开始运动: 'Start',
  '正在开始…': 'Starting…',
  暂停: 'Pause',
  继续: 'Continue',
  结束并保存: 'Finish and save',
  '个人运动独立保存，不计入课程学时。': 'Kept separately; it does not count towards course hours.',
  '想加入体育课程？扫码入班': 'Want to join a sports course? Scan a code',
  个人运动记录: 'Personal exercise records',
  还没有个人运动记录: 'No personal exercise yet',
  '完成一次运动后，记录会保存在这里。': 'What you finish is kept here.',
  '个人运动与课程打卡分开记录，不产生课程学时。':
    'Personal exercise is kept apart from course check-ins and earns no course hours.',
  '暂时无法读取个人运动。': 'Your exercise can’t be read right now.',
  '暂时无法同步个人运动，已显示的记录保留，请重试。':
    'Your exercise can’t be synchronised right now. What is shown stays; please try again.',
  '已有一次运动正在进行，请先结束它。': 'Another exercise is still running. Please finish it first.',
  '这次运动已在别处更新，请再试一次。': 'This exercise was changed elsewhere. Please try again.',
}
