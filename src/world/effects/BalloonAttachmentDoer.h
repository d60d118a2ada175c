/*
 * Ties a balloon to an actor; the component made the string's object and destroys it with itself.
 */
#pragma once
#include "engine/Core.h"

class CurveRibbon;
class GameActor;

// A balloon on a string.
class BalloonAttachmentDoer : public Component {
public:
    Ref<GameActor> AttachTarget;

    void Initialize(GameActor* target);

    void EachFrameLate() override;
    void WhenDestroyed() override;

private:
    Vector2 StringStart() const;

    Ref<CurveRibbon> m_string;
};
