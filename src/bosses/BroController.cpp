/*
 * Registers a brother with the settings for its rage. Enrage in the header only raises a private
 * flag, which is not listed here, so a caller gets control back before anything has changed.
 */
#include "bosses/BroController.h"

CLASS(BroController, OrvikBehaviour, enrageAnim, enrageAnimTime, enrageColor, enrageVfx, enrageVfxTransform,
      overheadVfx, postEnrageMoveSpeed, enrageHealToPercent);

BroController* BroController::GetOtherBro(GameObject* me) { return NotBuiltYet(); }
void BroController::ClearPerLevelData() { NotBuiltYet(); }
void BroController::WhenCreated() { NotBuiltYet(); }
void BroController::EachFrame() { NotBuiltYet(); }
void BroController::WhenDestroyed() { NotBuiltYet(); }
