/**
 * Gives the English for the Chinese texts of the proof uploader, the viewer and the errors thrown
 * while shrinking pictures. The Chinese text itself is the key, so a change of wording or
 * punctuation there needs the same change here.
 */
export default {
  '请选择不超过5MB的JPG、PNG或WebP证明图片。': 'Choose a JPG, PNG or WebP picture of 5 MB at most.',
  '证明材料读取失败，请重试。': 'The picture could not be read. Please try again.',
  '图片像素过大，请裁剪后重新上传。': 'The picture has too many pixels. Crop it and add it again.',
  '图片处理后仍过大，请裁剪后重新上传。': 'The picture is still too large. Crop it and add it again.',
  '最多上传3张证明材料。': 'Three pictures at most.',
  '证明材料（必填）': 'Proof (required)',
  上传证明材料: 'Add proof',
  选择图片: 'Choose pictures',
  '上传1–3张清晰图片，每张不超过5MB。材料仅供本人和审核人员查看；请遮盖与认证无关的证件号码、住址等信息。':
    'Add one to three clear pictures of 5 MB at most. Only you and the reviewers see them; cover ID numbers, addresses and whatever else has nothing to do with it.',
  材料预览: 'Preview',
  移除: 'Remove',
  '正在处理证明图片…': 'Preparing the pictures…',
  '材料读取失败，请重试。': 'The proof could not be read. Please try again.',
  '此历史申请未附图片材料，请依据原有记录核对。':
    'This older application came without pictures; check it against the records.',
  查看证明材料: 'Show proof',
  下载核对: 'Download',
}
