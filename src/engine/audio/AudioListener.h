#pragma once
#include "engine/scene/Component.h"

// Where the world is heard from: the listener that was enabled last. Distances are taken in all three directions.
class AudioListener : public Component {
public:
    // Null when there is none: then everything is heard as if it were near.
    static AudioListener* Current();

    void WhenEnabled() override;
    void WhenDisabled() override;
};
