#include "actors/StrafeBleedBuff.h"

CLASS(StrafeBleedBuff, AppliedEffectBase, PreventExplosion, explosionData, vfx, additionalVFX, CascadeTime);

void StrafeBleedBuff::Initialize(AppliedEffectBase* source) { NotBuiltYet(); }
void StrafeBleedBuff::AddSelfToTarget(GameObject* target) { NotBuiltYet(); }
void StrafeBleedBuff::EachFrame() { NotBuiltYet(); }
