/** Android's client tells our native part nothing of a request but its address. A fragment never leaves the phone. */
export const pinnedMark = '#pinned';
