#pragma once
#include "engine/Core.h"

class GameActor;

// A balloon on a string.
class BalloonAttachmentDoer : public Component {
public:
    Ref<GameActor> AttachTarget;

    void Initialize(GameActor* target);
};
