#pragma once
#include "engine/Core.h"

class spkBaseSprite;
class spkSprite;
class spkSpriteCollectionData;

// The picture of a thing that flies into a pot or a mouth. The thing itself may be gone by then.
struct TossedPicture {
    Ref<spkSpriteCollectionData> collection;
    int spriteId = 0;
    Vector2 start;

    TossedPicture(const spkBaseSprite& source, Vector2 start);
    spkSprite* Appear() const;
};

// To the middle of the target, for so many seconds or until the target shows that frame.
Routine FlyInto(Ref<spkSprite> picture, Ref<spkBaseSprite> target, float duration, int endFrame = -1);
