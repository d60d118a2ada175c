#include "ui/BossCardUIController.h"

#include "bosses/PortraitSlideSettings.h"

CLASS(BossCardUIController, TimeInvariantBehaviour, FLASH_DURATION, FLASHBAR_CROSS_DURATION, FLASHBAR_WAIT_DURATION,
      FLASHBAR_EXPAND_DURATION, TEXT_IN_DURATION, CHARACTER_INITIAL_MOVE_DURATION, CHARACTER_SLIDE_DURATION,
      CHARACTER_SLIDE_SPEED, BOSS_SLIDE_SPEED, PARALLAX_QUANTIZATION_STEP, uiCamera, topTriangle, bottomTriangle,
      womboBar, womboBG, bossSprite, bossStart, bossTarget, playerSprite, playerStart, playerTarget, coopSprite,
      parallaxSprites, parallaxSpeeds, parallaxStarts, parallaxEnds, lightStreaksSprite, lightStreakSpriteNames,
      floatingTexts, floatingTextStarts, floatingTextTargets, nameLabel, subtitleLabel, quoteLabel);

void BossCardUIController::InitializeTexts(PortraitSlideSettings* pss) { NotBuiltYet(); }
Routine BossCardUIController::CoreSequence(Ref<PortraitSlideSettings> pss, bool hidePlayer) { return NotBuiltYet(); }
void BossCardUIController::BreakSequence() { NotBuiltYet(); }
