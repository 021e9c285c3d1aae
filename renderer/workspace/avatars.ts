/** Asks for each person's picture once; one that failed is asked for again when it is next needed. */
export function avatarLoader(): (userId: string) => Promise<string | null> {
  const pictures = new Map<string, Promise<string | null>>();
  const load = async (userId: string): Promise<string | null> => {
    const answer = await window.api.fetchImage(userId).catch(() => null);
    if (answer?.ok) return answer.data;
    pictures.delete(userId);
    return null;
  };
  return (userId) => {
    const picture = pictures.get(userId) ?? load(userId);
    pictures.set(userId, picture);
    return picture;
  };
}
