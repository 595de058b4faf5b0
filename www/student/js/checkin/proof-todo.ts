import type { ProofTodo } from '../../../../contracts/sports'
import { html } from '../markup'

/** What a teacher asks for, and until when. */
export const proofTodoContext = (todo: ProofTodo) => html`<b>${todo.courseName}</b>`
