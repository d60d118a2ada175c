#include "actors/StickyGrenadeBuff.h"

#include "items/CustomSynergyType.h"

CLASS(StickyGrenadeBuff, AppliedEffectBase, IsSynergyContingent, RequiredSynergy, explosionData, vfx);

void StickyGrenadeBuff::Initialize(AppliedEffectBase* source) { NotBuiltYet(); }
void StickyGrenadeBuff::AddSelfToTarget(GameObject* target) { NotBuiltYet(); }
