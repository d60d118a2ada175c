#include "ui/GameUIAmmoController.h"

CLASS(GameUIAmmoController, OrvikBehaviour, ammoTypes, InitialBottomCapSprite, InitialTopCapSprite, GunBoxSprite,
      GunQuickSwitchIcon, ExtraGunCardPrefab, GunClipCountLabel, GunAmmoCountLabel, CurrentAmmoLeftCount,
      GunCooldownForegroundSprite, GunCooldownFillSprite, AmmoBurstVFX, gunSprites, IsLeftAligned, BtnLeftArrow,
      BtnRightArrow);
RECORD(GameUIAmmoType, ammoType, customAmmoType, ammoBarFG, ammoBarBG);

void GameUIAmmoController::UpdateUIGun(GunInventory* guns, int inventoryShift) { NotBuiltYet(); }
void GameUIAmmoController::UpdateGunSprite(Gun* newGun, int change, Gun* secondaryGun) { NotBuiltYet(); }
void GameUIAmmoController::UpdateScale() { NotBuiltYet(); }
void GameUIAmmoController::ToggleRenderers(bool value) { NotBuiltYet(); }
void GameUIAmmoController::TriggerUIDisabled() { NotBuiltYet(); }
void GameUIAmmoController::DimGunSprite() { NotBuiltYet(); }
void GameUIAmmoController::UndimGunSprite() { NotBuiltYet(); }
Vector3 GameUIAmmoController::GetOffsetVectorForGun(Gun* newGun, bool isFlippingGun) const { return NotBuiltYet(); }
Vector2 GameUIAmmoController::GetOffsetVectorForSpecificSprite(spkBaseSprite* targetSprite, bool isFlippingGun) const {
    return NotBuiltYet();
}
void GameUIAmmoController::SetAmmoCountLabelColor(Color targetcolor) { NotBuiltYet(); }
qvSprite* GameUIAmmoController::RegisterNewAdditionalSprite(const std::string& spriteName) { return NotBuiltYet(); }
void GameUIAmmoController::DeregisterAdditionalSprite(qvSprite* sprite) { NotBuiltYet(); }
qvTiledSprite* GameUIAmmoController::DefaultAmmoFGSprite() const { return NotBuiltYet(); }
