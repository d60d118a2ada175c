#include "actors/AIActor.h"

void AIActor::ConfigureOnPlacement(RoomHandler* room) { NotBuiltYet(); }
void AIActor::SetHasBeenEngaged(bool value) { NotBuiltYet(); }
void AIActor::OnEngaged(bool isReinforcement) { NotBuiltYet(); }
void AIActor::Damaged(float resultValue, float maxValue, CoreDamageTypes damageTypes, DamageCategory damageCategory,
                      Vector2 damageDirection) {
    NotBuiltYet();
}
void AIActor::HandleAnimationEvent(spkSpriteAnimator* animator, spkSpriteAnimationClip* clip, int frame) {
    NotBuiltYet();
}
void AIActor::ProcessHealthOverrides() { NotBuiltYet(); }
