#include "actors/HealthHaver.h"

void HealthHaver::RegisterBodySprite(spkBaseSprite* sprite, bool flashIndependentlyOnDamage, int flashPixelCollider) {
    NotBuiltYet();
}
void HealthHaver::UpdateCachedOutlineColor(Material* material, Color color) { NotBuiltYet(); }
void HealthHaver::EndFlashEffects() { NotBuiltYet(); }
void HealthHaver::EndIncorporealityOnHit() { NotBuiltYet(); }
