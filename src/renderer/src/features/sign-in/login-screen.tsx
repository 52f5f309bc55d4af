import { FrontFrame } from '../../components/front-frame.tsx'

export const LoginScreen = () => <FrontFrame>{null}</FrontFrame>
