#pragma once
#include "engine/Core.h"
#include "engine/core/Enum.h"

// The family of icons that shows a module's ammunition.
ENUM(GameUIAmmoTypeAmmoType, SMALL_BULLET, MEDIUM_BULLET, BEAM, GRENADE, SHOTGUN, SMALL_BLASTER, MEDIUM_BLASTER, NAIL,
     MUSKETBALL, ARROW, MAGIC, BLUE_SHOTGUN, SKULL, FISH, CUSTOM);

class qvTiledSprite;

// How the shots of one kind are drawn: a tile for each, and behind them one for each that the clip could hold.
struct GameUIAmmoType {
    using AmmoType = GameUIAmmoTypeAmmoType;

    AmmoType ammoType = AmmoType::SMALL_BULLET;
    std::string customAmmoType;  // the name of a CUSTOM kind
    Ref<qvTiledSprite> ammoBarFG;
    Ref<qvTiledSprite> ammoBarBG;
};
