export { MedalliaService } from '../analytics/medallia.service';
