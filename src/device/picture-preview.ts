import 'vant/es/image-preview/style/index'
import './picture-preview.css'

export { showImagePreview } from 'vant/es/image-preview/index'
