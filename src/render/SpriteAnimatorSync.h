#pragma once
#include "core/OrvikBehaviour.h"

// Shows whatever another sprite shows: the sprites of the same ids, in the collection that it began with.
class SpriteAnimatorSync : public OrvikBehaviour {
public:
    Ref<spkBaseSprite> otherSprite;

    void WhenStarted() override;

private:
    void OtherSpriteChanged(spkBaseSprite* source);
};
