#include "actors/FakeGameActorEffectHandler.h"

CLASS(FakeGameActorEffectHandler, OrvikBehaviour);

void FakeGameActorEffectHandler::ApplyEffect(GameActorEffect* effect) { NotBuiltYet(); }
void FakeGameActorEffectHandler::RemoveEffect(GameActorEffect* effect) { NotBuiltYet(); }
void FakeGameActorEffectHandler::RemoveAllEffects(bool ignoreDeathCheck) { NotBuiltYet(); }
void FakeGameActorEffectHandler::RegisterOverrideColor(Color overrideColor, const std::string& source) {
    NotBuiltYet();
}
void FakeGameActorEffectHandler::DeregisterOverrideColor(const std::string& source) { NotBuiltYet(); }
Color FakeGameActorEffectHandler::CurrentOverrideColor() { return NotBuiltYet(); }
bool FakeGameActorEffectHandler::HasSourcedOverrideColor(std::string_view source) const { return NotBuiltYet(); }
void FakeGameActorEffectHandler::OnOverrideColorsChanged() { NotBuiltYet(); }
void FakeGameActorEffectHandler::WhenCreated() { NotBuiltYet(); }
void FakeGameActorEffectHandler::EachFrame() { NotBuiltYet(); }
