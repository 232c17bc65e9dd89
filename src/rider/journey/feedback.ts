import { feedbackOptions } from '../../trip/journey';

/** What a rider is about to say of a ride. */
export type Feedback = {
  /** 1 to 5 stars; 0 before one is chosen. */
  score: number;
  /** In the order in which they were chosen. */
  tags: readonly string[];
  comment: string;
};

/** Another score offers other tags: only what both offer stays chosen. */
export const withScore = (feedback: Feedback, score: number): Feedback => ({
  ...feedback,
  score,
  tags: feedback.tags.filter((tag) => feedbackOptions(score).tags.includes(tag)),
});

export const withTag = (feedback: Feedback, tag: string, chosen: boolean): Feedback => {
  const others = feedback.tags.filter((other) => other !== tag);
  return { ...feedback, tags: chosen ? [...others, tag] : others };
};

export const ratingBody = ({ score, tags, comment }: Feedback) => ({
  score,
  tags,
  private_feedback: comment.trim() || null,
});

export const savedText = ({ score }: { score?: number | null }) =>
  `Your ${score}-star rating has been saved.`;

export const feedbackTitle = (driverName: string | null | undefined) =>
  `Rate ride with ${driverName?.split(/\s/)[0] || 'your driver'}`;
