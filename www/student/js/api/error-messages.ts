import { MAX_PROOF_IMAGES, MAX_PROOF_VIDEO_SECONDS, MAX_PROOF_VIDEOS } from './limits'

/** What each code of the backend means to a student: Chinese, English. */
export const KNOWN_API_ERROR_MESSAGES = {
  // Sign-in and account
  AUTH_REQUIRED: ['请先登录后再继续操作。', 'Sign in before continuing.'],
  AUTH_TOKEN_INVALID: [
    '登录凭证无效，请重新加入课程登录。',
    'Your credential is invalid. Join the course again to sign in.',
  ],
  AUTH_TOKEN_EXPIRED: [
    '登录状态已过期，请重新加入课程登录。',
    'Your session expired. Join the course again to sign in.',
  ],
  AUTH_SESSION_REVOKED: [
    '当前登录会话已失效，请重新登录。',
    'Your session is no longer valid. Sign in again.',
  ],
  AUTH_ACCOUNT_DISABLED: ['账号已停用，请联系任课教师。', 'This account is disabled. Contact your teacher.'],
  AUTH_RATE_LIMITED: ['操作过于频繁，请稍后再试。', 'Too many attempts. Try again later.'],
  AUTH_CREDENTIAL_INVALID: [
    '登录信息无效，请重新登录。',
    'Your sign-in details are not valid. Sign in again.',
  ],
  AUTH_VERIFICATION_CODE_INVALID: [
    '验证码错误或已过期，请重新获取验证码。',
    'The verification code is incorrect or expired. Request a new code.',
  ],
  ACCOUNT_DELETION_REAUTH_REQUIRED: [
    '注销验证无效或已过期，请重新验证当前邮箱。',
    'The deletion verification is invalid or expired. Verify your current email again.',
  ],
  ACCOUNT_DELETION_ACTIVE_SESSION: [
    '账号还有一条正在进行的运动，请先结束或主动取消。',
    'An exercise is still active. Finish or explicitly cancel it first.',
  ],
  ACCOUNT_DELETION_PENDING_REVIEW: [
    '账号仍有待审核事项，暂时不能注销。',
    'The account still has work awaiting review and cannot be deleted yet.',
  ],
  USER_IDENTITY_CONFLICT: [
    '身份信息与已有账号冲突，请联系教师核对。',
    'Your identity conflicts with an existing account. Ask your teacher to check.',
  ],
  USER_NOT_FOUND: ['账号不存在或已被移除。', 'The account does not exist or was removed.'],
  USER_STATUS_NOT_ACTIVE: [
    '账号当前不可用，请联系任课教师。',
    'This account is not active. Contact your teacher.',
  ],

  // Permission
  PERMISSION_DENIED: ['当前账号没有权限执行此操作。', 'Your account cannot perform this action.'],
  PERMISSION_RESOURCE_NOT_FOUND: [
    '内容不存在，或当前账号无权查看。',
    'This item does not exist or your account cannot see it.',
  ],
  PERMISSION_RESOURCE_SCOPE_DENIED: [
    '这条内容不属于当前账号。',
    'This item does not belong to your account.',
  ],
  PERMISSION_COURSE_SCOPE_DENIED: ['当前账号不在该课程中。', 'Your account is not part of this course.'],

  // Validation and concurrency
  VALIDATION_FAILED: [
    '提交的资料格式不正确，请检查后重试。',
    'Some fields are invalid. Check and try again.',
  ],
  VALIDATION_FIELD_REQUIRED: [
    '有必填内容尚未填写，请补充后重试。',
    'A required field is empty. Fill it in and try again.',
  ],
  VALIDATION_FORMAT_INVALID: [
    '内容格式不正确，请检查后重试。',
    'The format is not valid. Check it and try again.',
  ],
  VALIDATION_ENUM_UNSUPPORTED: [
    '所选内容不受支持，请重新选择。',
    'This choice is not supported. Choose again.',
  ],
  VALIDATION_DURATION_INVALID: [
    '时长不符合要求，请检查后重试。',
    'The duration is not valid. Check it and try again.',
  ],
  CONFLICT_VERSION_MISMATCH: [
    '数据已在别处更新，请刷新后重试。',
    'The data changed elsewhere. Refresh and try again.',
  ],
  CONFLICT_REQUEST_IN_PROGRESS: [
    '上一次操作仍在处理中，请稍候再试。',
    'The previous request is still processing. Try again shortly.',
  ],
  CONFLICT_IDEMPOTENCY_KEY_REUSED: ['请求重复，请刷新后重试。', 'Duplicate request. Refresh and try again.'],
  CONFLICT_RESOURCE_ALREADY_EXISTS: [
    '内容已存在，请刷新后查看。',
    'This item already exists. Refresh to see it.',
  ],
  CONFLICT_STATE_TRANSITION: ['当前状态不支持该操作。', 'This action is not allowed in the current state.'],
  CONFLICT_UNSUPPORTED_RESOURCE_STATE: [
    '当前状态不支持该操作。',
    'The resource is not in a supported state.',
  ],

  // Course invitation and enrolment
  COURSE_INVITE_INVALID: [
    '邀请码无效，请向教师确认。',
    'This invitation code is invalid. Check with your teacher.',
  ],
  AUTH_JOIN_CAPABILITY_INVALID: [
    '加入凭证无效，请重新扫码或输入邀请码。',
    'The join credential is invalid. Scan or enter the code again.',
  ],
  COURSE_CLASS_SECTION_NOT_FOUND: [
    '教学班不存在，请向教师确认。',
    'This class section does not exist. Check with your teacher.',
  ],
  COURSE_CLASS_SECTION_NOT_WRITABLE: [
    '该教学班已不接受新的记录。',
    'This class section no longer accepts records.',
  ],
  COURSE_CHECKIN_WINDOW_CLOSED: [
    '当前不在课程打卡时段内，请在开放时段再试。',
    'Check-in is closed for this course now. Try again during its hours.',
  ],
  COURSE_DEADLINE_PASSED: [
    '课程打卡已截止，请联系任课教师。',
    'The course deadline has passed. Contact your teacher.',
  ],
  COURSE_SEMESTER_ARCHIVED: [
    '该学期已归档，只能查看记录。',
    'This semester is archived. Its records can only be viewed.',
  ],
  ENROLLMENT_NOT_FOUND: [
    '未找到你的选课信息，请刷新后重试。',
    'Your enrollment was not found. Refresh and try again.',
  ],
  COURSE_INVITE_EXPIRED: [
    '邀请码已过期，请向教师索取新的邀请。',
    'This invitation expired. Ask your teacher for a new one.',
  ],
  COURSE_INVITE_REVOKED: [
    '邀请码已被撤销，请向教师索取新的邀请。',
    'This invitation was revoked. Ask your teacher for a new one.',
  ],
  COURSE_CLASS_SECTION_NOT_JOINABLE: [
    '该教学班当前不开放加入。',
    'This class section is not open for joining.',
  ],
  AUTH_JOIN_CAPABILITY_EXPIRED: [
    '加入凭证已过期，请重新扫码或输入邀请码。',
    'The join credential expired. Scan or enter the code again.',
  ],
  AUTH_JOIN_CAPABILITY_ALREADY_USED: [
    '该加入凭证已被使用，请重新获取。',
    'That join credential was already used. Request a new one.',
  ],
  ENROLLMENT_ALREADY_ACTIVE: ['你已加入该课程，无需重复加入。', 'You have already joined this course.'],
  ENROLLMENT_SEMESTER_CONFLICT: [
    '本学期已加入其他体育课程，不能重复选课。',
    'You already joined another PE course this term.',
  ],
  ENROLLMENT_NOT_ACTIVE: ['你的选课状态不是在读，无法执行该操作。', 'Your enrollment is not active.'],

  // Exercise session
  SESSION_OUTSIDE_TIME_WINDOW: [
    '当前不在课程开放时段或本人获准的补练时段内。',
    'Outside the course check-in window or your authorized makeup window.',
  ],
  SESSION_ALREADY_ACTIVE: [
    '已有一条运动正在进行，请先结束它。',
    'Another exercise is already running. Finish it first.',
  ],
  SESSION_ALREADY_COMPLETED: ['本次运动已结束。', 'This exercise session is already completed.'],
  SESSION_DURATION_CAP_REACHED: ['本次运动已达时长上限。', 'This session reached the duration cap.'],
  SESSION_ALREADY_USED: ['本次运动已用于其他打卡记录。', 'This session was already used for another record.'],
  SESSION_NOT_COMPLETED: ['请先结束本次运动，再提交打卡。', 'Finish this session before you submit it.'],
  SESSION_NOT_FOUND: ['未找到本次运动，请刷新后重试。', 'This session was not found. Refresh and try again.'],
  SESSION_TRANSITION_NOT_ALLOWED: [
    '当前运动状态不支持该操作，请刷新后重试。',
    'The session does not allow this now. Refresh and try again.',
  ],
  SESSION_RESUME_WINDOW_EXPIRED: [
    '暂停时间过长，无法继续本次运动。',
    'This session can no longer be resumed.',
  ],
  SESSION_RECONCILIATION_REQUIRED: [
    '运动数据需要校准，请重新进入打卡页。',
    'This session needs reconciliation. Reopen the check-in page.',
  ],
  SESSION_TIMELINE_INVALID: [
    '运动时间记录异常，请重新进入打卡页。',
    'The session times do not fit together. Reopen the check-in page.',
  ],
  SESSION_EVENT_OUT_OF_ORDER: [
    '操作顺序有误，请刷新后重试。',
    'The steps arrived out of order. Refresh and try again.',
  ],

  // Exercise record
  EXERCISE_RECORD_DURATION_NOT_CREDITABLE: [
    '本次运动时长不足，不能计入打卡。',
    'This session is too short to be credited.',
  ],
  EXERCISE_RECORD_DAILY_LIMIT_REACHED: ['今日打卡次数已达上限。', "You reached today's check-in limit."],
  EXERCISE_RECORD_DUPLICATE_SUBMISSION: [
    '该打卡已提交，请勿重复提交。',
    'This record was already submitted.',
  ],
  EXERCISE_RECORD_MEDIA_INCOMPLETE: [
    '本机凭证与服务器记录不一致，请重试以恢复已上传凭证。',
    'Local proof differs from the server record. Retry to recover uploaded proof.',
  ],
  EXERCISE_RECORD_NOT_FOUND: [
    '未找到该打卡记录，请刷新后重试。',
    'This record was not found. Refresh and try again.',
  ],
  EXERCISE_RECORD_ALREADY_EXISTS_FOR_SESSION: [
    '本次运动已创建过打卡记录。',
    'A record already exists for this session.',
  ],
  MEDIA_EVIDENCE_REQUIRED: ['请至少添加一项运动凭证。', 'Add at least one proof of your exercise.'],

  // Media
  MEDIA_NOT_AVAILABLE: ['凭证仍在处理中，请稍候。', 'The proof is still being processed.'],
  MEDIA_SIZE_EXCEEDED: ['文件超过大小上限。', 'The file exceeds the size limit.'],
  MEDIA_TYPE_NOT_ALLOWED: ['不支持该文件格式。', 'This file type is not supported.'],
  MEDIA_COUNT_LIMIT_EXCEEDED: [
    `凭证数量超过上限（最多 ${MAX_PROOF_IMAGES} 张照片、${MAX_PROOF_VIDEOS} 个视频）。`,
    `Too many proof items (up to ${MAX_PROOF_IMAGES} photos and ${MAX_PROOF_VIDEOS} video).`,
  ],
  MEDIA_UPLOAD_SESSION_EXPIRED: ['上传已超时，请重新上传。', 'This upload expired. Upload again.'],
  MEDIA_ETAG_MISSING: [
    '对象存储未返回完整性标识，本次上传已停止，请重试。',
    'Object storage did not return an integrity identifier. This upload was stopped; try again.',
  ],
  MEDIA_VIDEO_DURATION_EXCEEDED: [
    '素材已超过十秒，请拍摄小于10秒的素材',
    `Check-in videos may be at most ${MAX_PROOF_VIDEO_SECONDS} seconds. Record again.`,
  ],
  MEDIA_AUDIO_TRACK_REQUIRED: [
    '打卡视频必须包含声音，请开启麦克风后重新录制。',
    'Check-in videos must contain sound. Enable the microphone and record again.',
  ],
  MEDIA_LOCATION_METADATA_NOT_ALLOWED: [
    '凭证包含位置元数据，请重新拍摄或使用不含位置信息的文件。',
    'The proof contains location metadata. Capture it again or use a file without location data.',
  ],
  MEDIA_CAPTURE_SOURCE_NOT_ALLOWED: [
    '打卡凭证必须现场拍摄，不能从相册选择。',
    'Proof must be captured in the app, not chosen from the gallery.',
  ],
  MEDIA_INTEGRITY_MISMATCH: [
    '上传的文件与声明不一致，请重新上传。',
    'The uploaded file does not match its declaration. Upload again.',
  ],
  MEDIA_OBJECT_NOT_FOUND: [
    '未找到已上传的文件，请重新上传。',
    'The uploaded file was not found. Upload again.',
  ],
  MEDIA_ALREADY_BOUND: [
    '该凭证已用于其他记录，请重新选择。',
    'This proof already belongs to another record. Choose another.',
  ],
  MEDIA_PURPOSE_MISMATCH: [
    '该文件不能用于当前操作，请重新选择。',
    'This file cannot be used here. Choose another.',
  ],
  MEDIA_ACCESS_DENIED: ['当前账号无权查看该凭证。', 'Your account cannot view this proof.'],
  MEDIA_BIND_TARGET_INVALID: [
    '凭证绑定目标无效，请重新提交。',
    'The proof binding target is invalid. Submit again.',
  ],
  MEDIA_PROCESSING_INCOMPLETE: [
    '凭证仍在处理中，请稍后再提交。',
    'The proof is still being processed. Submit a little later.',
  ],
  MEDIA_VERIFICATION_INCOMPLETE: [
    '视频已上传，正在处理，可以继续填写其他内容。处理完成后请再次提交。',
    'Video uploaded and processing. You can continue editing and submit when ready.',
  ],
  MEDIA_TRANSITION_NOT_ALLOWED: [
    '凭证当前状态不支持该操作，请刷新后重试。',
    'The proof does not allow this now. Refresh and try again.',
  ],
  MEDIA_FAILURE_NOT_RETRYABLE: [
    '视频处理失败，请删除该视频后重新上传。',
    'Video processing failed. Remove it and upload again.',
  ],

  // Exemption applications
  EXEMPTION_APPLICATION_NOT_FOUND: [
    '未找到该申请，请刷新后重试。',
    'This application was not found. Refresh and try again.',
  ],
  EXEMPTION_APPLICATION_TRANSITION_NOT_ALLOWED: [
    '申请当前状态不支持该操作，请刷新后查看。',
    'The application does not allow this now. Refresh to see its state.',
  ],
  EXEMPTION_APPLICATION_MEDIA_INVALID: [
    '免测材料不符合当前申请要求，请重新选择或上传。',
    'The exemption evidence is not valid for this application. Select or upload it again.',
  ],
  PERMISSION_EXEMPTION_REVIEW_SCOPE_DENIED: [
    '当前账号无权审核该申请。',
    'Your account cannot review this application.',
  ],

  // System and other
  SYSTEM_MAINTENANCE: ['系统正在维护中，请稍后再试。', 'The system is under maintenance. Try again later.'],
  SYSTEM_SERVICE_UNAVAILABLE: [
    '服务暂时不可用，请稍后再试。',
    'The service is unavailable. Try again later.',
  ],
  SYSTEM_DEPENDENCY_TIMEOUT: ['服务响应超时，请稍后再试。', 'The service took too long. Try again later.'],
  SYSTEM_INVALID_RESPONSE: [
    '服务返回的数据不完整，本次操作已安全停止。',
    'The service returned incomplete data, so this action was stopped safely.',
  ],
  RESOURCE_NOT_FOUND: ['请求的资源不存在。', 'The requested resource does not exist.'],
  AUTHENTICATION_REQUIRED: ['请先登录后再继续操作。', 'Sign in before continuing.'],
  PROOF_WINDOW_CLOSED: ['补证窗口已关闭。', 'The proof window has closed.'],
  PROOF_ALREADY_SUBMITTED: ['本次退回已提交过补证。', 'Proof was already submitted for this return.'],
  SWIM_SUBMIT_WINDOW_EXPIRED: [
    '游泳须在结束后 15 分钟内由服务器受理提交。',
    'Swimming must be accepted by the server within 15 minutes after the session ends.',
  ],
  INVITATION_INVALID: ['邀请码无效或当前不能加入。', 'This invitation is invalid or not joinable.'],
} as const satisfies Record<string, readonly [string, string]>

/** Why evidence of a swim was refused. */
export const SWIMMING_MESSAGES = {
  SWIM_INTAKE_REQUIRED: [
    '游泳材料尚未完成预受理，请返回凭证页确认运动前后照片后重新提交。',
    'Swimming proof has not been accepted. Confirm before/after photos and submit again.',
  ],
  SWIM_BEFORE_AFTER_REQUIRED: [
    '游泳需要运动前、运动后照片各至少一张，请按真实拍摄阶段标记。',
    'Swimming needs a before and an after photo. Label their actual capture stages.',
  ],
  SWIM_ORIGINAL_BEFORE_AFTER_REQUIRED: [
    '缺少本次游泳的运动前或运动后照片，不能用事后拍摄的照片冒充运动前凭证。',
    'Original before/after swimming photos are required. A later photo cannot replace before-exercise proof.',
  ],
  SWIM_LOCKED_BATCH_MISMATCH: [
    '游泳材料批次已锁定，请使用原批次继续上传，不能替换凭证。',
    'The swimming batch is locked. Resume the original files; replacements are not allowed.',
  ],
  SWIM_LOCKED_CONTENT_MISMATCH: [
    '当前文件与已受理的游泳材料不一致，请恢复原文件。',
    'The file differs from the accepted swimming proof. Restore the original.',
  ],
  SWIM_DELAY_REASON_REQUIRED: [
    '游泳材料已超过正常受理或续传时限，请填写真实的延迟原因后提交教师审核。',
    'The swimming intake or transfer window has elapsed. Enter the actual delay reason for teacher review.',
  ],
  SWIM_DELAY_WINDOW_EXPIRED: [
    '已超过游泳结束后24小时的延迟提交期限，请联系任课教师处理，重复提交不会延长期限。',
    'The 24-hour delayed swimming submission window has expired. Contact your teacher.',
  ],
  LOCKED_BATCH_CONTENT_HASH_REQUIRED: [
    '无法确认游泳材料的文件完整性，请保留原件并重新准备凭证。',
    'Swimming proof integrity could not be confirmed. Keep the originals and prepare the proof again.',
  ],
} as const satisfies Record<string, readonly [string, string]>
