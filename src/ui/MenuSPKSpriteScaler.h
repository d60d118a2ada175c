#pragma once
#include "engine/Core.h"

class qvGUIManager;

// Keeps the pixels of a sprite among GUI controls whole on screens of every size.
class MenuSPKSpriteScaler : public Component {
public:
    float TargetResolution = 1080;

    void WhenStarted() override;
    void EachFrameLate() override;

private:
    struct Surroundings {
        int width = 0;
        int height = 0;
        bool isFullscreen = false;
        float parentScale = 1;
        bool operator==(const Surroundings&) const = default;
    };

    Ref<qvGUIManager> m_manager;
    Surroundings m_cached;
};
