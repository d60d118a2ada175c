#pragma once
#include "items/PlayerItem.h"

// Lets the player fly over what burns.
class JetpackItem : public PlayerItem {
public:
    Ref<GameObject> prefabToAttachToPlayer;
};
