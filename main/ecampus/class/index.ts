export { getOwnFirstName } from './firstName';
export { getClassIdentity } from './identity';
export { getClassNotices } from './notices';
export { getUserPicture } from './pictures';
