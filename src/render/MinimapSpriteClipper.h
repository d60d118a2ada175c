#pragma once
#include "engine/Core.h"

class spkBaseSprite;

// Cuts a sprite on the map down to what the map shows.
class MinimapSpriteClipper : public Component {
public:
    void ForceUpdate();

private:
    Ref<spkBaseSprite> m_baseSprite;
};
