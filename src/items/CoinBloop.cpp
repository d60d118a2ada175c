/*
 * Registers the behaviour with its single listed setting, the wait bloopWait.
 */
#include "items/CoinBloop.h"

CLASS(CoinBloop, OrvikBehaviour, bloopWait);

void CoinBloop::DoBloop(spkBaseSprite* targetSprite, const std::string& overrideSprite, Color tintColor,
                        bool addOutline) {
    NotBuiltYet();
}
