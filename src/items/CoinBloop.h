#pragma once
#include "core/OrvikBehaviour.h"

// Shows what a player just got above the player's head. The player has one, of which each showing is a copy.
class CoinBloop : public OrvikBehaviour {
public:
    float bloopWait = 0.7f;

    void DoBloop(spkBaseSprite* targetSprite, const std::string& overrideSprite, Color tintColor, bool addOutline);
};
