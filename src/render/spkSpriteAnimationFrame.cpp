/*
 * Names a frame's fields to the RECORD macro, those inherited from the trigger along with its own.
 */
#include "render/spkSpriteAnimationFrame.h"

#include "render/spkSpriteCollectionData.h"

RECORD(spkSpriteAnimationFrame, spriteCollection, spriteId, invulnerableFrame, groundedFrame, requiresOffscreenUpdate,
       triggerEvent, eventInfo, eventAudio, eventVfx, eventStopVfx, eventLerpEmissive, eventLerpEmissiveTime,
       eventLerpEmissivePower, forceMaterialUpdate, finishedSpawning, eventOutline);
