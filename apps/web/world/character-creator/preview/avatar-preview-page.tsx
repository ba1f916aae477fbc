/*
 * Chooses by the query between the review of a local outfit file and the thumbnail that the
 * route's kind and id name.
 */
import { useParams, useSearchParams } from 'react-router';
import { AvatarThumbnail } from './avatar-thumbnail.tsx';
import { LocalOutfitReview } from './outfit-review.tsx';
import './avatar-preview.css';

export function AvatarPreview() {
  const { kind = '', id = '' } = useParams();
  const [query] = useSearchParams();
  if (query.get('review') === 'local') return <LocalOutfitReview sha256={query.get('sha256')} />;
  return <AvatarThumbnail kind={kind} id={id} query={query} />;
}
