/*
 * Posts one named operation with its input to the movement endpoint; the operation's name decides
 * the types of input and answer.
 */
import type { MovementOperation, MovementOperations } from '../../../contracts/movement'
import { type Address, apiRequest, pathTo } from '../../core'

type Input<Operation extends MovementOperation> = MovementOperations[Operation]['input']
type Answer<Operation extends MovementOperation> = MovementOperations[Operation]['answer']

/** One thing that the sports platform or the exercise clock does. */
export function movementCommand<Operation extends MovementOperation>(
  operation: Operation,
  input: Input<Operation>,
  signal?: AbortSignal,
) {
  // All operations share this path, so the cast picks the answer's type; nothing is checked at run
  // time.
  const address = pathTo('POST /api/movement/command') as string as Address<Answer<Operation>>
  return apiRequest(address, { operation, input }, { signal })
}
