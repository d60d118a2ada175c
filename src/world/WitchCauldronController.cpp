#include "world/WitchCauldronController.h"

CLASS(WitchCauldronController, Component, cauldronSprite, lootTableToUse, baseChanceOfImprovingItem, CurseToGive,
      cauldronIns, cauldronIdles, cauldronOuts);

bool WitchCauldronController::TossPlayerEquippedGun(PlayerController* player) { return NotBuiltYet(); }
