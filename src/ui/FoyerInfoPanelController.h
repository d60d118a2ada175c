#pragma once
#include "engine/Core.h"

class qvPanel;
class spkSprite;
enum class PlayableCharacters : int;

// Tells in the hub about a character whom the player may choose.
class FoyerInfoPanelController : public Component {
public:
    PlayableCharacters characterIdentity{};
    std::vector<Ref<spkSprite>> scaledSprites;
    Ref<spkSprite> arrow;
    Ref<qvPanel> textPanel;
    Ref<qvPanel> itemsPanel;
    Ref<Transform> followTransform;
    Vector3 offset;
    Vector3 AdditionalVekkOffset;

    // One panel gives way to another.
    static inline bool IsTransitioning = false;
};
