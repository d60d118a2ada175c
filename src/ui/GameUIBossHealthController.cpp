#include "ui/GameUIBossHealthController.h"

#include "bosses/PortraitSlideSettings.h"

CLASS(GameUIBossHealthController, Component, tankSprite, barSprites, bossNameLabel, fillTime, damagedVFX,
      BossCardPrefab, IsVertical, Opacity, OpacityChangeSpeed, MinOpacity);

void GameUIBossHealthController::RegisterBossHealthHaver(HealthHaver* healthHaver, const std::string& bossName) {
    NotBuiltYet();
}
void GameUIBossHealthController::DeregisterBossHealthHaver(HealthHaver* healthHaver) { NotBuiltYet(); }
void GameUIBossHealthController::DisableBossHealth() { NotBuiltYet(); }
void GameUIBossHealthController::ForceUpdateBossHealth(float currentBossHealth, float maxBossHealth,
                                                       const std::string& bossName) {
    NotBuiltYet();
}
void GameUIBossHealthController::SetBossName(const std::string& bossName) { NotBuiltYet(); }
Routine GameUIBossHealthController::TriggerBossPortraitCR(Ref<PortraitSlideSettings> pss, bool hidePlayer) {
    return NotBuiltYet();
}
void GameUIBossHealthController::EndBossPortraitEarly() { NotBuiltYet(); }
