#pragma once
#include "core/OrvikBehaviour.h"
#include "engine/Core.h"

// Stops the animation of its object after a time.
class SpriteAnimatorStopper : public Component {
public:
    float duration = 10;

    void WhenStarted() override;

private:
    Routine StopLater();
};

// Shows whatever another sprite shows: the sprites of the same ids, in the collection that it began with.
class SpriteAnimatorSync : public OrvikBehaviour {
public:
    Ref<spkBaseSprite> otherSprite;

    void WhenStarted() override;

private:
    void OtherSpriteChanged(spkBaseSprite* source);
};

// Plays another animation after a time.
class SpriteAnimatorChanger : public Component {
public:
    float time = 0;
    std::string newAnimation;

    void EachFrame() override;
    void OnSpawned() override;

private:
    float m_timer = 0;
};
