import { FrontFrame } from '../../components/front-frame.tsx'

export const LockScreen = () => <FrontFrame>{null}</FrontFrame>
