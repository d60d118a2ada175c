/*
 * Holds the bodies of two static calls that need no instance.
 */
#include "world/PastCameraUtility.h"

void PastCameraUtility::LockConversation(Vector2 lockPos) { NotBuiltYet(); }
void PastCameraUtility::UnlockConversation() { NotBuiltYet(); }
