// stays Chinese: both languages stand side by side
import { settings } from '../../settings'
import { legalMetadata } from '../core'
import type { LegalSection } from './legal-texts'

/**
 * These values are written into the texts once, when the module loads. Only texts in backticks
 * take them in: a section in plain quotes that needs `contact` has to change its quotes, or the
 * reader sees the placeholder itself. The operator and the address are the same in both languages,
 * while the date has a form for each, so `dateZh` belongs in the third entry of a section and
 * `dateEn` in the fourth.
 */
const { operator, contact, dateZh, dateEn } = legalMetadata
/**
 * Use `.zh` in the Chinese body and `.en` in the English one. The language model is named in the
 * sections on community review and on who processes data, the text recognition in that on
 * timetable photos; another provider changes those names, but not what the sentences say is sent.
 * The order of the sections counts too, as their numbers come from their position. The eighth
 * refers to 5, 6, 9 and 13, now review, school and sports, timetable photos and maps; a section
 * put in before the fifth would make these 6, 7, 10 and 14, in both languages.
 */
const { languageModel, textRecognition } = settings.providers

/** Each sentence is a promise about this system: whoever changes what it does with data changes it here too. */
export const PRIVACY_POLICY_SECTIONS: readonly LegalSection[] = [
  [
    '谁在运营，政策管到哪里',
    'Who runs this, and what the policy covers',
    `这份政策适用于澜汀舍的校园网站、安卓应用、iOS 应用和配套的手表应用。它们由${operator}运营；关于个人信息的任何问题，都可以写信到 ${contact}。本版更新于${dateZh}。学校账号和体育平台的账号由各自的平台管理，适用它们自己的政策。`,
    `This policy covers the Quelmaris campus website, the Android app, the iOS app and its companion watch app. They are run by ${operator}; write to ${contact} with any question about your personal data. This version is dated ${dateEn}. Your school account and your account on the sports platform are managed by those platforms and fall under their own policies.`,
  ],
  [
    '我们处理哪些信息，为什么',
    'What we process, and why',
    '邮箱、姓名和身份核验结果，用来确认登录的人是你。你写下、上传、收藏和标记参加的内容，用来让这些功能正常工作。为了防止滥用，我们会留下操作记录，以及经过哈希处理（打乱成一串编码）的网络地址。打开活动、店铺或别人的笔记，会给它的浏览次数加一。学生和教师每天用没用过澜汀舍，也会记一次，只含账号、日期（北京时间）和客户端类别，保存一年。我们不出售个人信息，也不为了广告跟踪你。',
    'Your email address, your name and the result of your identity check tell us that the person signing in is you. What you write, upload, save and mark as joining makes those features work. To prevent abuse we keep records of operations, and network addresses in hashed form (scrambled into a code). Opening an activity, a shop or somebody else’s note adds one to its views. For students and teachers we also note once a day that Quelmaris was used, with the account, the date (Beijing time) and the kind of client only, and keep that for one year. We do not sell personal data, and we do not track you for advertising.',
  ],
  [
    '哪些必须提供，哪些由你决定',
    'What is required, and what is up to you',
    '我们处理个人信息，是因为你要的服务离不开它，因为法律这样要求，或者因为你同意了。登录所需的信息必须提供，没有它就无法确认账号。其余功能用不用，由你决定；不用其中一个，也不影响别的功能。位置、证明材料这类敏感信息，只在你主动提供时处理；法律要求单独同意的，我们会先说明用途，再单独问你。',
    'We process personal data because the service you ask for needs them, because the law requires it, or because you have agreed. The data for signing in are required: without them we cannot tell whose account it is. Every other feature is yours to use or to leave, and leaving one does not affect the others. Sensitive data, such as your location or documents that prove something, are processed only when you provide them yourself; where the law asks for separate consent, we explain the purpose first and then ask you separately.',
  ],
  [
    '校园内容的推荐',
    'How campus content is recommended',
    '为你推荐校园内容时，可能参考你的点赞、收藏、参加标记、关注和浏览。私信、位置、课表和体育记录从不用来推荐。不想要这种推荐，可以在“设置 → 校园使用偏好”里关掉“个性化推荐”，之后内容按通用的顺序排列。你上传的视频，审核通过后才会公开；在那之前，只有你和审核员能看到。',
    'What we recommend to you may depend on what you like, save, mark as joining, follow and read. Your private messages, location, timetable and sports records are never used for it. If you do not want this, turn off “Personal recommendations” under “Settings → Campus preferences”; content then comes in a general order. A video you upload becomes public only after it has passed review; until then only you and the reviewers can see it.',
  ],
  [
    '社区内容先审核，再公开',
    'Community posts are reviewed before they are public',
    `笔记和评论通过审核后才会公开。自动审核开启时，文字会发送给${languageModel.zh}检查；图片和视频由审核员查看。拿不准的内容先不公开，等审核员决定。没有通过时，你会看到原因，也可以申诉，请审核员重新判断。`,
    `Notes and comments become public once they have passed review. While automatic review is on, their text is sent to ${languageModel.en} to be checked; pictures and videos are looked at by reviewers. Whatever is in doubt stays unpublished until a reviewer decides. If something does not pass, you are told the reason and can appeal, so that a reviewer judges it again.`,
  ],
  [
    '学校账号和体育数据',
    'Your school account and sports data',
    '要不要同步学校信息，由你决定。你输入的学校密码只用于当次的学校认证和同步，不会保存；学校发回的访问凭证最多有效 12 小时。同步来的课程、截止日期、课表和资料目录只给你自己看。在体育课程里运动时，开始、暂停、继续和结束会发送给 KOLU Sports，由它计算学时。个人运动只记在澜汀舍，不计入学时。',
    'Syncing school data is up to you. The school password you enter is used for that one sign-in and sync only and is not kept; the access the school grants in return is valid for 12 hours at most. The courses, deadlines, timetable and list of materials that arrive are shown to you alone. When you exercise for a sports course, its start, pauses, resumptions and finish are sent to KOLU Sports, which counts your hours. Personal exercise is recorded in Quelmaris only and earns no hours.',
  ],
  [
    '设备权限、消息推送和手表',
    'Device permissions, push notifications and the watch',
    '相机用来扫描入班二维码和拍摄运动凭证，麦克风用来给运动视频录音，位置用来在地图上标出你在哪里。照片和文件只读取你选中的那些。每项权限都在用到时才问你；你可以拒绝，也可以随时在系统或浏览器里收回。新消息提醒由手机应用在你允许后显示，网站不推送消息。手表应用和手机应用使用同一个账号，也遵守这份政策。',
    'The camera is used to scan the code of a sports class and to record proof of exercise, the microphone for the sound of those videos, and your location to mark where you are on the map. Of your photos and files we read only those you choose. Each permission is asked for when it is needed; you can refuse, and withdraw it at any time in your system or browser. Alerts about new messages are shown by the phone apps once you allow them; the website sends none. The watch app uses the same account as the phone app and follows this policy too.',
  ],
  [
    '谁帮我们处理信息，什么会对外提供',
    'Who processes data for us, and what is shared',
    `澜汀舍的服务器、数据库和文件存储，由文首写明的数据托管服务商提供。验证码邮件由邮件发送服务送达，它会接触到你的邮箱和邮件内容。你向校园 AI 提问时，按下发送就表示你同意把问题和回答所需的资料交给${languageModel.zh}。除了本节和第 5、6、9、13 节写明的情况，只有法律要求时，我们才会把你的信息提供给别人。如果个人信息要传到境外，我们会先告诉你接收方、目的和方式，并依法取得你的单独同意。`,
    `The servers, the database and the file storage of Quelmaris belong to the hosting provider named at the top. Emails with codes are delivered by an email service, which handles your address and the content of the email. When you ask Campus AI something, pressing “send” means you agree that the question, and the information needed to answer it, go to ${languageModel.en}. Apart from what this section and sections 5, 6, 9 and 13 describe, we give your data to others only where the law requires it. If personal data are to leave the country, we first tell you who receives them, why and how, and obtain your separate consent as the law requires.`,
  ],
  [
    '识别课表照片',
    'Reading a photo of your timetable',
    `只有你按下“同意并开始识别”，课表照片才会上传。服务器先去掉照片附带的拍摄时间、地点等信息，再把它发送给${textRecognition.zh}，找出其中的课程。照片不会存进你的账号。请先裁掉姓名、学号等无关内容。`,
    `A photo of your timetable is uploaded only when you press “Agree and read it”. Our server first removes what the file says about when and where the photo was taken, then sends it to ${textRecognition.en} to find the courses in it. The photo is not kept in your account. Please crop away your name, student number and anything else that is not needed.`,
  ],
  [
    '保存多久，怎样删除',
    'How long we keep data, and how to delete them',
    `你使用账号期间，信息随账号保存；停止使用后，最多再保存一年。你删除的笔记和评论不再显示，审核时留下的文字记录保存到账号注销。学生和校友可以随时在“设置 → 账号与安全”里注销账户，其他人请写信到 ${contact}。注销后，账号、资料、你发布的内容和私信都会删除，你发起的队伍也会一起消失，无法恢复；操作记录里只剩编号，不再有你的姓名。为了让你在断网后仍能确认结果，注销回执保留 24 小时。备份里的副本会随备份更新而清除，在那之前不作他用。`,
    `While you use your account, your data stay with it; after you stop, we keep them for one year at most. Notes and comments you delete are no longer shown; the record of their text made for review stays until the account is deleted. Students and alumni can delete their account at any time under “Settings → Account and security”; everybody else writes to ${contact}. Your account, your profile, what you published and your private messages are then deleted, teams you started go with them, and nothing can be brought back; records of operations keep only an identifier without your name. So that you can still confirm the result after losing your connection, a receipt of the deletion is kept for 24 hours. Copies in backups disappear as the backups are renewed and are not used for anything else until then.`,
  ],
  [
    '你的选择和权利',
    'Your choices and rights',
    `你可以在设置里修改昵称、头像和简介，也可以关掉学号搜索、资料预览、消息提醒和个性化推荐。你可以删除自己的笔记、评论和草稿，也可以屏蔽别人。想查看、复制、更正或删除其他信息，想撤回同意，或者想让我们解释这份政策，请写信到 ${contact}。撤回同意不影响之前已经完成的处理。如果你认为我们做得不对，也可以向监管部门投诉。`,
    `In the settings you can change your nickname, avatar and bio, and turn off the search by student number, the profile preview, reminders and personal recommendations. You can delete your own notes, comments and drafts, and block other people. To see, copy, correct or delete other data, to withdraw a consent, or to have this policy explained, write to ${contact}. Withdrawing a consent does not affect what was done before. If you think we are doing something wrong, you can also complain to the authorities.`,
  ],
  [
    '政策的更新',
    'Updates of this policy',
    '政策有变化时，文首的日期会一起更新。学生和校友每次登录，都要先同意当时的版本。涉及你权利的重要变化，我们会在生效前告诉你。',
    'When this policy changes, the date at the top changes with it. Students and alumni accept the current version each time they sign in. We tell you about important changes to your rights before they take effect.',
  ],
  [
    '网页地图和选择地点',
    'Maps and choosing a place',
    '校园地图全部来自本站，不向外部地图服务请求内容；你在那里查看自己的位置时，位置不会离开你的设备。找搭子时选择校外地点，会用到外部的地图服务和地点搜索服务：它们会收到你输入的文字和地图中心的位置。只有你按下“当前位置”，地图才会移到你所在的地方，并查询那里的地名。',
    'The campus map comes whole from this site and asks no outside map service; when you look up where you are on it, your location does not leave your device. Choosing a place off campus for a team uses an outside map service and a place search service: they receive the words you enter and the point at the centre of the map. Only when you press “Where I am” does that map move to where you are and look up the name of the place.',
  ],
  [
    '校友和社团认证的证明材料',
    'Proof for alumni and club members',
    '申请校友或社团成员认证时，需要上传 1 到 3 张证明图片。只有你和审核员能看到，用途只是核对这次认证。上传前，图片会在你的设备上重新压缩，附带的拍摄时间、地点等信息不会上传。请遮住证件号码、住址等无关内容。注销账户时，这些图片会一起删除。',
    'To be certified as an alumnus or a club member you add one to three pictures as proof. Only you and the reviewers can see them, and they serve only to check this certification. Before they are uploaded, your device compresses them anew, and what the files say about when and where they were taken stays behind. Please cover ID numbers, addresses and anything else that is not needed. The pictures are deleted together with your account.',
  ],
  [
    '浏览器存储、Cookie 和性能数据',
    'Browser storage, cookies and performance figures',
    '澜汀舍只用一个 Cookie，用来记住你已经登录。浏览器里还会保存你的语言、外观等偏好，自己资料的一份副本，演示记录，地图的收藏和设置，应用的公开文件，以及让各个标签页同步登录状态的标记。清除浏览器数据，它们就会消失。页面会测量自己打开得有多快，结果只留在当前页面，不会发送给任何人。',
    'Quelmaris uses a single cookie, which remembers that you are signed in. Your browser also keeps preferences such as language and appearance, a copy of your own profile, demo records, the map’s favourites and settings, public files of the app, and a mark by which its tabs agree on whether you are signed in. All of it goes when you clear your browser’s data. Pages measure how fast they open; the figures stay in the page and are sent to nobody.',
  ],
  [
    '未成年人、权利请求和安全事件',
    'Minors, requests and security incidents',
    `澜汀舍为大学校园而设，不面向未满 14 周岁的儿童。如果你未满 14 周岁，请先让父母或其他监护人读过这份政策并同意，再使用澜汀舍；监护人也可以替你写信到 ${contact}。收到关于个人信息的请求后，我们会先核实身份，再在法律规定的时间内答复。如果发生信息泄露，我们会立即补救，并依法通知你和主管部门。`,
    `Quelmaris is made for a university and not meant for children under 14. If you are under 14, have a parent or another guardian read this policy and agree before you use Quelmaris; they can also write to ${contact} on your behalf. When a request about personal data reaches us, we first check who is asking and then answer within the time the law sets. If data are ever leaked, we act at once to limit the harm, and inform you and the authorities as the law requires.`,
  ],
  [
    '填写姓名，分清彼此',
    'Your name, and telling members apart',
    '第一次登录时，你需要填写姓名，好让成员分清彼此。它不能和现有成员的姓名重复；重名时，可以加上字母或数字。填写姓名不代表学校身份已经核实。登录后的成员可以看到你的姓名、昵称、头像和学院；社区里显示的是昵称，没有昵称时显示姓名。',
    'At your first sign-in you enter your name, so that members can tell each other apart. It must differ from the names of existing members; if yours is taken, add letters or digits. Entering a name does not mean that your school identity has been verified. Signed-in members can see your name, nickname, avatar and school; the community shows your nickname, or your name if you have none.',
  ],
  [
    '工作人员能看到什么，做了什么',
    'What staff can see, and what they do',
    '工作人员按职责分工，只能打开工作需要的页面。审核员可以查看待审核的内容、举报和证明材料；管理页面里没有查看同学之间私信的入口。审核内容和处理账号的操作会留下记录，写明是谁、在什么时候做的。老师可以看到预约自己的同学，以及他们写下的话题。',
    'Staff have separate duties and can open only the pages their work needs. Reviewers can see content that waits for review, reports and proof; the staff pages offer no way to read private messages between students. Decisions about content and accounts leave a record of who took them and when. Teachers can see the students who book a chat with them and the topic they wrote.',
  ],
  [
    '互动通知，谁能看到',
    'Notices of interactions, and who sees them',
    '你点赞或收藏笔记、评论、回复或关注别人时，对方会收到通知，看到你的昵称和头像；之后取消，通知可能仍在。点赞和收藏的数量、关注和粉丝名单对登录后的成员公开；你收藏了哪些笔记，完整清单只有你自己能看到。屏蔽一个人后，你们互相看不到对方的笔记和评论，也不再收到彼此的互动通知。',
    'When you like or save a note, comment, reply or follow somebody, that person is notified and sees your nickname and avatar; if you take it back later, the notice may remain. The numbers of likes and saves and the lists of who follows whom are open to signed-in members; the full list of notes you saved is visible to you alone. Once you block somebody, neither of you sees the other’s notes and comments or is notified of the other’s interactions.',
  ],
]
