#pragma once
#include "combat/guns/GameUIAmmoTypeAmmoType.h"
#include "engine/Core.h"

class qvTiledSprite;

// How the shots of one kind are drawn: a tile for each, and behind them one for each that the clip could hold.
struct GameUIAmmoType {
    using AmmoType = GameUIAmmoTypeAmmoType;

    AmmoType ammoType = AmmoType::SMALL_BULLET;
    std::string customAmmoType;  // the name of a CUSTOM kind
    Ref<qvTiledSprite> ammoBarFG;
    Ref<qvTiledSprite> ammoBarBG;
};
