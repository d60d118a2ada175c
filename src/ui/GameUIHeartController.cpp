#include "ui/GameUIHeartController.h"

#include "guikit/qvPanel.h"

CLASS(GameUIHeartController, Component, heartSpritePrefab, damagedHeartAnimationPrefab, damagedPrefabOffset,
      armorSpritePrefab, damagedArmorAnimationPrefab, damagedArmorPrefabOffset, crestSpritePrefab,
      damagedCrestAnimationPrefab, fullHeartSpriteName, halfHeartSpriteName, emptyHeartSpriteName, IsRightAligned);

void GameUIHeartController::UpdateHealth(HealthHaver* hh) { NotBuiltYet(); }
qvSprite* GameUIHeartController::AddHeart() { return NotBuiltYet(); }
void GameUIHeartController::RemoveHeart() { NotBuiltYet(); }
void GameUIHeartController::AddArmor() { NotBuiltYet(); }
void GameUIHeartController::RemoveArmor() { NotBuiltYet(); }
void GameUIHeartController::ClearAllArmor() { NotBuiltYet(); }
void GameUIHeartController::ProcessHeartSpriteModifications(PlayerController* associatedPlayer) { NotBuiltYet(); }
void GameUIHeartController::UpdateScale() { NotBuiltYet(); }
void GameUIHeartController::OrvikOnLevelWasLoaded() { NotBuiltYet(); }
