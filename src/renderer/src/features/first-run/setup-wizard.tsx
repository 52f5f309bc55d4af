import { FrontFrame } from '../../components/front-frame.tsx'

export const SetupWizard = () => <FrontFrame>{null}</FrontFrame>
