import './reference-map.css'
import { startReferenceMap } from './start'

startReferenceMap()
