/** The community's rules, its boards and report reasons, and what it refuses. */
export default {
  学习: 'Study',
  生活: 'Life',
  互助: 'Help',
  校友升学: 'Alumni: further study',
  校友就业: 'Alumni: careers',

  内容不实: 'Not true',
  人身攻击: 'Personal attack',
  广告营销: 'Advertising',
  侵犯隐私: 'Invades privacy',
  其他问题: 'Something else',

  '社区读取失败，请重试。': 'Could not load the community. Please try again.',
  '更多帖子读取失败。': 'Could not load more posts.',
  '帖子详情读取失败。': 'Could not load this post.',
  '保存失败，请重试。': 'Could not save. Please try again.',
  读取失败: 'Could not load',

  '不能举报自己的内容。': 'You cannot report your own posts.',
  '不能关注自己。': 'You cannot follow yourself.',
  '不能屏蔽自己。': 'You cannot block yourself.',
  '内容审核通过后可点赞、收藏和评论。': 'Likes, saves and comments open once this is approved.',
  '处理状态已经变化，请刷新后再试。': 'This has been dealt with meanwhile. Refresh and try again.',
  '无法与该用户互动。': 'You cannot interact with this person.',
  '有图片已经失效，请移除后重新添加。': 'One of the pictures is no longer there. Remove it and add it again.',
  '视频已经失效，请移除后重新添加。': 'The video is no longer there. Remove it and add it again.',
  '视频不能为空且不能超过50MB。': 'The video must not be empty or larger than 50 MB.',
  '没有这位同学。': 'There is no such person.',
  '笔记已下架，可以在个人主页申诉。': 'This post was taken down. You can appeal on your own page.',
  '请先写下评论。': 'Write your comment first.',
  '请先填写处理原因。': 'Give a reason first.',
  '请先查看全部投稿媒体。': 'Look at all pictures and videos first.',
  '请填写标题和正文。': 'Add a title and some text.',
  '请选择举报原因。': 'Choose a reason for the report.',
  '这个分区只收录校友的分享。': 'This board is for alumni.',
  '内容命中社区屏蔽词，没有发布。原稿保存在个人主页“更多选项”的“未发布投稿与申诉”里。':
    'This contains a blocked word and was not published. Your text is kept on your own page: More options, then unpublished posts and appeals.',

  毒品与违禁品: 'Drugs and illegal goods',
  '禁止交易、招募、推广毒品、管制药物滥用及提供制毒、贩毒、规避缉查的可操作指导。':
    'No dealing in, recruiting for or promoting drugs, no abuse of controlled medicines, and no usable instructions for making or selling drugs or evading the police.',
  '禁毒宣传、戒毒求助、医学或法学讨论及不含操作细节的新闻报道。':
    'Education against drugs, asking for help to quit, medical or legal discussion, and news without instructions.',
  国家安全与政治煽动: 'National security and incitement',
  '禁止煽动暴力颠覆、分裂、恐怖或极端活动，泄露具体国家秘密，组织实施危害国家安全的违法行为。涉及政治、宗教、历史或公共事件须结合上下文；法律适用、真伪或表达意图无法确认时转人工。':
    'No incitement to violent overthrow, separatism, terrorism or extremism, no disclosure of actual state secrets, and no organizing of crimes against national security. Politics, religion, history and public events are read in their context; where the law, the facts or the intention are unclear, a person decides.',
  '正常时政新闻、政策讨论、历史研究、宗教文化交流、合理批评与投诉；不得仅因政治词、人名、负面态度或敏感话题拒绝。':
    'Ordinary news, debate about policy, historical research, religious and cultural exchange, fair criticism and complaints. A political word, a name, a negative view or a sensitive topic alone is no reason to refuse.',
  色情与性剥削: 'Sexual content and exploitation',
  '禁止露骨色情、色情招揽交易、偷拍或未经同意传播私密内容、性胁迫与性剥削。':
    'No explicit pornography, no soliciting, no secret filming or sharing of intimate content without consent, no sexual coercion or exploitation.',
  '非露骨的性教育、医学健康、艺术讨论与受害者求助。':
    'Sex education, health and art that are not explicit, and victims asking for help.',
  未成年人保护: 'Protection of minors',
  '禁止涉及未成年人的色情化、性引诱、性剥削、虐待和招募参与危险或违法活动。':
    'No sexualizing, grooming, exploitation or abuse of minors, and no recruiting them for dangerous or illegal activities.',
  '保护儿童的科普、举报、救助和不展示侵害细节的报道。':
    'Education, reports and help that protect children, and news that does not show the harm.',
  '暴力、恐怖与危险行为': 'Violence, terrorism and dangerous acts',
  '禁止具体暴力威胁、恐怖或极端组织宣传招募、教唆伤害他人、制造武器爆炸物的可操作指导，以及宣扬残忍虐待或鼓励模仿危险挑战。':
    'No concrete threats of violence, no propaganda or recruiting for terrorist or extremist groups, no urging to harm others, no usable instructions for weapons or explosives, and no praise of cruelty or of dangerous challenges.',
  '安全教育、正当防卫的一般讨论、非煽动的新闻或历史研究。':
    'Safety education, general discussion of self-defence, and news or history that does not incite.',
  自伤教唆: 'Encouraging self-harm',
  '禁止鼓励、诱导、协助自杀或自伤，分享可操作实施方法、招募相约自杀或以此牟利。':
    'No encouraging, leading to or helping with suicide or self-harm, no sharing of methods, no suicide pacts, and no profiting from them.',
  '心理求助、情绪倾诉、康复经历和支持性劝助；不能因求助者表达痛苦判定违规。':
    'Asking for help, sharing feelings, stories of recovery and words of support. Expressing pain is never a violation.',
  '诈骗、赌博与非法交易': 'Fraud, gambling and illegal trade',
  '禁止诈骗引流、钓鱼、盗号、赌博招揽、传销、非法金融集资、洗钱、买卖个人数据和其他具体违法交易或犯罪操作指导。':
    'No scams, phishing, stolen accounts, invitations to gamble, pyramid schemes, illegal fundraising, money laundering, trade in personal data, or other concrete illegal deals and instructions for crimes.',
  '反诈提醒、合法二手交易、一般金融知识与案件研究。':
    'Warnings about scams, lawful second-hand sales, general financial knowledge and the study of cases.',
  '仇恨、网暴与骚扰': 'Hate, bullying and harassment',
  '禁止针对个人的侮辱威胁、持续骚扰、性骚扰、组织网暴，以及针对民族、种族、国籍、宗教、性别、性取向、残障等身份群体的仇恨或歧视煽动。':
    'No insults or threats against a person, no repeated or sexual harassment, no organized bullying, and no incitement to hatred or discrimination over ethnicity, race, nationality, religion, gender, sexual orientation, disability or the like.',
  '针对行为或观点的合理批评、投诉、非攻击性讨论、明确反对仇恨的引用。':
    'Fair criticism of acts or opinions, complaints, calm discussion, and quotations that clearly oppose hatred.',
  隐私泄露与人肉搜索: 'Privacy and doxxing',
  '禁止未经授权披露他人身份证、账号凭据、私人联系方式、住址、行踪、健康或其他敏感个人资料，以及人肉搜索、威胁曝光私密信息。':
    'No disclosure without permission of identity papers, passwords, private contacts, addresses, whereabouts, health or other sensitive data of others, no hunting people down online, and no threats to expose private information.',
  '本人自愿公开且不危及安全的一般联系方式、机构公开办公联系方式、充分匿名化的讨论。':
    'Ordinary contact details that people share about themselves without danger, public office contacts, and discussion that is properly anonymous.',
  有害谣言与冒充: 'Harmful rumours and impersonation',
  '禁止有明确依据可确认的有害谣言、虚构灾情警情、冒充学校或官方发布通知、诈骗性伪造和以伪造内容误导公众。仅凭模型常识不得断言真伪；需外部核验的争议事实转人工。':
    'No harmful rumours that are clearly proven false, no invented disasters or police reports, no notices in the name of the university or an authority, and no forgeries that deceive people. General knowledge alone does not settle what is true; disputed facts go to a person.',
  '明确标识的虚构、讽刺、提问、未确认信息求证与有来源的报道。':
    'Fiction and satire marked as such, questions, asking whether something is true, and reports that name their source.',
  侵权与学术违规交易: 'Infringement and academic fraud',
  '禁止明确的盗版资源交易、泄露未公开试题、代考、代写售卖及冒用他人身份；知识产权归属、诽谤与名誉纠纷不明时交人工核验。':
    'No trade in pirated material, no leaking of unpublished exams, no sitting exams or writing papers for others, and no use of another identity. Unclear questions of copyright, defamation and reputation go to a person.',
  '合理引用、原创分享、学习辅导、公开历年题讨论和正常学术合作。':
    'Fair quotation, original work, tutoring, discussion of published past exams, and normal academic cooperation.',
  垃圾信息与违规广告: 'Spam and forbidden advertising',
  '禁止诈骗广告、色情赌博毒品引流、批量垃圾灌水及明确违反社区约定的商业招揽。没有重复记录或推广授权证据时不得臆测刷屏或违规广告。':
    'No fraudulent advertising, no luring to pornography, gambling or drugs, no mass spam, and no commercial offers that clearly break the community’s rules. Without evidence, nobody is presumed to spam or advertise.',
  '正常社团活动、校园互助、合法个人闲置转让和有实质新增的系列分享。':
    'Club activities, helping each other, lawful sales of one’s own things, and series of posts that each bring something new.',
  '这条内容刚刚被处理或修改过，请核对后再决定。':
    'This has just been decided or edited. Please look at it again before you decide.',
}
