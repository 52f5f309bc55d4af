import { FrontFrame } from '../../components/front-frame.tsx'

export const RecoverySheetScreen = () => <FrontFrame>{null}</FrontFrame>
