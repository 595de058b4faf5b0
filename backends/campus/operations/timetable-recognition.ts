/*
 * Answers a timetable photo with a fixed set of lessons, after checking that the upload is an
 * image of acceptable size.
 */
import { fail } from '../../core/refusal'
import { type OperationsModule, route } from '../operations'

const lesson = (
  name: string,
  weekday: number,
  startTime: string,
  endTime: string,
  location: string,
  teacher: string,
) => ({
  name,
  weekday,
  startTime,
  endTime,
  period: '',
  location,
  teacher,
  weeks: '1–16 周',
  note: '',
  needsReview: false,
})

/** Nothing here can read photos: every readable picture shows this week. */
const lessons = [
  lesson('水环境化学', 1, '08:00', '09:40', 'T4-204', '周鹤鸣'),
  lesson('大学物理', 1, '10:10', '11:50', 'T6-301', '何远'),
  lesson('学术英语', 2, '14:00', '15:40', 'T4-105', '温知夏'),
  lesson('湖泊生态导论', 4, '09:00', '10:50', 'T6-205', '许清'),
  { ...lesson('体育（羽毛球）', 5, '16:00', '17:40', '体育馆', ''), needsReview: true },
]

export const routes: OperationsModule['routes'] = {
  'POST /api/timetable/recognize': route({
    upload: { types: ['multipart/form-data'], limit: 11 * 2 ** 20 },
    // The form field may be missing or hold plain text, so it is tested for being a Blob before
    // its type is read.
    run({ body }) {
      const image = body.get('image')
      if (!(image instanceof Blob) || !image.type.startsWith('image/')) {
        return fail(422, 'UNREADABLE_TIMETABLE', '未能识别课表。')
      }
      // The upload limit is 1 MiB higher than this one, leaving room for the form data around the
      // picture, so an image slightly over 10 MiB still gets this message.
      if (image.size > 10 * 2 ** 20) fail(413, 'IMAGE_TOO_LARGE', '图片过大。')
      return { lessons }
    },
  }),
}

export const snapshot: OperationsModule['snapshot'] = {
  capabilities: () => ({ timetableRecognition: 'configured' }),
}
