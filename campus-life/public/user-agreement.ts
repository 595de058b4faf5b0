// stays Chinese: both languages stand side by side
import { legalMetadata } from '../core'
import type { LegalSection } from './legal-texts'

/**
 * Read once when the module loads, so the sections below hold finished strings. The operator and
 * the contact fill the first section; the contact returns in the ninth, next to the version and
 * the two dates. Each language has its own date: dateZh runs straight on into the Chinese
 * sentence, dateEn closes the English one. Taking all five from legalMetadata keeps the two
 * languages from naming different versions or addresses.
 */
const { version, operator, contact, dateZh, dateEn } = legalMetadata

/**
 * Each section is a tuple read by position: Chinese heading, English heading, Chinese text,
 * English text. Swapping two entries still type-checks if all are strings, but puts words under
 * the wrong language. A changed rule has to be changed in the third and the fourth entry alike,
 * since nothing compares them. Only texts in backticks fill in values, as in the first and ninth
 * sections; in a quoted text, ${contact} would be shown literally. Page names and labels quoted
 * inside the texts are plain words too, and don't follow when a label elsewhere is renamed.
 */
export const USER_AGREEMENT_SECTIONS: readonly LegalSection[] = [
  [
    '谁在运营，协议管到哪里',
    'Who runs this, and what the agreement covers',
    `澜汀舍由${operator}运营，联系邮箱是 ${contact}。这份协议适用于澜汀舍的网站和应用。澜汀舍是独立的服务，不代表学校；学校的规章制度和 KOLU Sports 的规则同时有效，这份协议不会代替它们。`,
    `Quelmaris is run by ${operator}; you can reach us at ${contact}. This agreement covers the Quelmaris website and apps. Quelmaris is an independent service and does not speak for the university; the rules of the university and of KOLU Sports apply as well, and this agreement does not replace them.`,
  ],
  [
    '登录前先读，再决定',
    'Read first, then decide',
    '登录前，请先读完这份协议和隐私政策。登录页上勾选“我已阅读并同意”，就表示你接受这两份文件。这次勾选不包括相机、位置等设备权限，也不包括法律要求的单独同意；用到它们时，我们会另外问你。',
    'Please read this agreement and the privacy policy before you sign in. Ticking “I have read and accept the User agreement and the Privacy policy” on the sign-in page does just that. It does not cover device permissions such as camera or location, nor consents the law asks for separately; we ask you about those when they are needed.',
  ],
  [
    '账号、身份和安全',
    'Accounts, identity and security',
    '账号只供你本人使用，请不要转借或出售。请填写真实的身份信息；冒用别人身份得到的认证会被撤销。请保管好密码和验证码，我们不会向你索要它们。如果怀疑账号被盗，请马上重置密码，之前的登录会全部失效，然后写信告诉我们。',
    'Your account is for you alone; please do not lend or sell it. Give true information about who you are; a certification obtained in somebody else’s name is withdrawn. Keep your password and your codes to yourself; we never ask you for them. If you think somebody else is using your account, reset your password at once, which ends all earlier sign-ins, and then write to us.',
  ],
  [
    '校园信息和其他服务',
    'Campus information and other services',
    '活动、课表、考试和办事信息来自学校邮件、学校系统和公开资料，可能有变动或遗漏；有出入时，以原始通知和负责部门的答复为准。校园 AI 的回答只供参考，可能出错，请对照来源核实。体育平台和外部网站由各自的运营者负责。',
    'Information about activities, timetables, exams and offices comes from university emails, university systems and public sources. It can change or be incomplete; where it differs, the original notice and the word of the office in charge decide. Answers of Campus AI are only a help and can be wrong; please check them against their sources. The sports platform and outside websites are the responsibility of those who run them.',
  ],
  [
    '你发布的内容',
    'What you publish',
    '你写的文字和拍的照片仍然属于你。发布它们，就表示你允许我们在澜汀舍里保存、审核和展示，直到你删除内容或注销账户。请只发布你有权使用的内容；照片里有别人时，请先征得对方同意。你对自己发布的内容负责。',
    'What you write and photograph remains yours. By publishing it you allow us to store, review and show it within Quelmaris until you delete it or your account. Publish only what you have the right to use, and ask people first if they are in your pictures. You are responsible for what you publish.',
  ],
  [
    '行为规则、审核和申诉',
    'Rules of conduct, moderation and appeals',
    '请友善、真实地交流。不要发布违法、骚扰、歧视、诈骗、泄露隐私或侵犯他人权利的内容，也不要用广告刷屏；完整的规则写在发布页的“发布审核与社区规则”里。违反规则的内容可能不予公开、被下架或被删除，你会看到原因。不同意时，可以在社区个人主页的“未发布投稿与申诉”里申诉，由审核员重新判断。',
    'Be kind and truthful. Do not post anything that is illegal, harasses or discriminates, deceives people, reveals private matters or violates the rights of others, and do not flood the community with advertising; the full rules stand on the page where you write, under “Review and community rules”. Content that breaks them may be kept unpublished, taken down or deleted, and you are told why. If you disagree, you can appeal on your community profile, under “Unpublished notes and appeals”, and a reviewer judges it again.',
  ],
  [
    '个人信息、退出和注销',
    'Personal data, signing out and deletion',
    '我们怎样处理个人信息，写在隐私政策里。退出登录只结束这次登录，账号和内容都还在。注销账户会永久删除你的账号、内容和私信，你发起的队伍也会一起消失，而且无法恢复；请先把想留下的东西保存好。学校账号和体育平台的账号不受影响。',
    'The privacy policy says how we process personal data. Signing out only ends that sign-in; your account and what you wrote remain. Deleting your account removes it, your content and your private messages for good, together with the teams you started, and cannot be undone; please save what you want to keep first. Your accounts at the university and on the sports platform are not affected.',
  ],
  [
    '服务的变化和责任的限度',
    'Changes of the service and limits of responsibility',
    '我们会改进、调整或停止某些功能，也会因为维护暂停服务。我们尽力让服务稳定、信息准确，但无法保证从不出错；考试、截止日期这样的大事，请以学校通知为准。因为断网、学校或其他平台的故障，或者你自己泄露密码造成的损失，我们在法律允许的范围内不承担责任。因为我们故意或重大过失造成的损失，以及法律不允许免除的其他责任，我们仍然承担。',
    'We improve, change or end features, and pause the service for maintenance. We do our best to keep it stable and its information correct, but cannot promise that nothing ever goes wrong; for important things such as exams and deadlines, rely on the university’s notices. As far as the law allows, we are not liable for losses caused by a lost connection, by failures of the university’s or other platforms, or by your giving away your password. We remain liable for what we cause on purpose or through gross negligence, and wherever the law does not let us exclude it.',
  ],
  [
    '适用的法律和争议',
    'Law and disputes',
    `这份协议适用中华人民共和国法律。有分歧时，请先写信到 ${contact}，我们一起商量；商量不成，任何一方都可以向有管辖权的人民法院起诉。本版协议的版本号是 ${version}，${dateZh}更新并生效。`,
    `This agreement is governed by the law of the People’s Republic of China. If we disagree about something, please write to ${contact} first, so that we can settle it together; if that fails, either side can go to the people’s court that has jurisdiction. This is version ${version}, updated and effective on ${dateEn}.`,
  ],
  [
    '交易、线下活动和紧急情况',
    'Payments, meeting in person and emergencies',
    '澜汀舍不经手付款，也不为拼车费用、店铺消费或同学之间的交易作担保。活动和队伍由发起的人负责。和不熟悉的人见面时，请选公共场所，并把行程告诉朋友。遇到危险，请立即拨打当地的报警或急救电话；澜汀舍的消息可能没人及时看到。',
    'Quelmaris handles no payments and vouches for no shared fares, purchases in shops or deals between students. Activities and teams are the responsibility of those who start them. When you meet somebody you do not know well, choose a public place and tell a friend where you are going. In danger, call the local police or ambulance at once; a message in Quelmaris may not be seen in time.',
  ],
  [
    '正当使用和知识产权',
    'Fair use and intellectual property',
    '请不要批量抓取内容、绕过权限、攻击系统或妨碍别人使用。发现安全漏洞，请写信告诉我们，不要利用或公开它。澜汀舍的名称、标志、界面和地图属于我们或授权我们使用的人；其中的字体和开源软件按各自的许可使用。',
    'Please do not collect content in bulk, get around permissions, attack the system or hinder others. If you find a security hole, write to us and neither use nor publish it. The name, marks, design and maps of Quelmaris belong to us or to those who let us use them; the fonts and open-source software in it come under their own licences.',
  ],
  [
    '费用、协议版本和终止',
    'Charges, versions and ending the agreement',
    '使用澜汀舍不收费。以后如果有收费的功能，我们会先写明价格，由你决定用不用。协议更新时，版本和日期会一起改变；学生和校友登录时同意的，是当时的版本。不同意新版本，可以停止使用并注销账户。多次或严重违反这份协议的账号可能被停用；对此有疑问，可以写信问我们。',
    'Quelmaris is free of charge. Should a feature ever cost something, we state the price first and you decide whether to use it. When this agreement changes, its version and date change too; students and alumni accept the current version when they sign in. If you do not agree to a new version, you can stop using Quelmaris and delete your account. Accounts that break this agreement repeatedly or seriously may be suspended; write to us if you have questions about that.',
  ],
]
