/*
 * Lets an object that needn't be a GameActor carry status effects, as far as their looks go: a
 * tint, an overhead picture and a duration. ApplyEffect adds to the list, EachFrame ages the
 * entries and moves their pictures, and each removal ends in the overload that takes an index,
 * which undoes tint and picture together.
 */
#include "actors/FakeGameActorEffectHandler.h"

#include "actors/EffectMarker.h"
#include "actors/GameActorEffect.h"
#include "actors/HealthHaver.h"
#include "core/OrvikTime.h"
#include "engine/gfx/Renderer.h"
#include "render/spkBaseSprite.h"

CLASS(FakeGameActorEffectHandler, OrvikBehaviour);

void FakeGameActorEffectHandler::WhenCreated() { RegisterOverrideColor({1, 1, 1, 0}, "base"); }

// Nothing checks for an effect that is already there, so applying one twice makes two entries with
// the same colour key.
void FakeGameActorEffectHandler::ApplyEffect(GameActorEffect* effect) {
    if (effect->AppliesTint) RegisterOverrideColor(effect->TintColor, effect->effectIdentifier);
    spkBaseSprite* marker = effect->OverheadVFX ? EffectMarker::Create(*this, *effect, !IsGone) : nullptr;
    // The marker may be null, for want of a picture or of a sprite to put it on.
    m_activeEffects.push_back({effect, 0, marker});
}

void FakeGameActorEffectHandler::EachFrame() {
    for (size_t i = 0; i < m_activeEffects.size(); ++i) {
        ActiveEffect& active = m_activeEffects[i];
        if (active.instanceOverheadVFX && IsGone)
            active.instanceOverheadVFX->gameObject()->Destroy();
        else if (active.instanceOverheadVFX)
            EffectMarker::Follow(active.instanceOverheadVFX, *this, *active.effect.Get());
        active.elapsed += OrvikTime::DeltaTime();
        // The reference points into the list, so removal has to be the last use of it in a round.
        if (active.elapsed >= active.effect->duration) RemoveEffect(active.effect.Get());
    }
}

// Matches by identifier, not by object, and takes out the first match only.
void FakeGameActorEffectHandler::RemoveEffect(GameActorEffect* effect) {
    auto isSame = [effect](const ActiveEffect& active) {
        return active.effect->effectIdentifier == effect->effectIdentifier;
    };
    auto found = std::ranges::find_if(m_activeEffects, isSame);
    if (found != m_activeEffects.end()) RemoveEffect(found - m_activeEffects.begin(), false);
}

void FakeGameActorEffectHandler::RemoveAllEffects(bool ignoreDeathCheck) {
    // Goes from back to front, so that erasing doesn't shift the entries still to come.
    for (size_t i = m_activeEffects.size(); i > 0; --i) RemoveEffect(i - 1, ignoreDeathCheck);
}

void FakeGameActorEffectHandler::RemoveEffect(size_t index, bool ignoreDeathCheck) {
    // A dead carrier keeps his effects, even those whose time is up, unless the caller ignores
    // death.
    if (!ignoreDeathCheck && healthHaver() && healthHaver()->IsDead()) return;
    // A copy, because the tint and marker are still needed after the entry is erased.
    ActiveEffect removed = m_activeEffects[index];
    m_activeEffects.erase(m_activeEffects.begin() + static_cast<ptrdiff_t>(index));
    if (removed.effect->AppliesTint) DeregisterOverrideColor(removed.effect->effectIdentifier);
    if (removed.instanceOverheadVFX) removed.instanceOverheadVFX->gameObject()->Destroy();
}

void FakeGameActorEffectHandler::RegisterOverrideColor(Color overrideColor, const std::string& source) {
    m_overrideColors.Set(source, overrideColor);
    OnOverrideColorsChanged();
}
void FakeGameActorEffectHandler::DeregisterOverrideColor(const std::string& source) {
    m_overrideColors.Remove(source);
    OnOverrideColorsChanged();
}

void FakeGameActorEffectHandler::OnOverrideColorsChanged() {
    // The colours are still recorded meanwhile; they show at the first change after the flag is
    // cleared.
    if (OverrideColorOverridden) return;
    if (healthHaver()) {
        // With a HealthHaver only its body sprites are coloured, and the object's own sprite isn't
        // a fallback when that list is empty.
        for (spkBaseSprite* body : healthHaver()->bodySprites)
            if (body) m_overrideColors.ShowOn(body);
    } else if (sprite()) {
        m_overrideColors.ShowOn(sprite());
    }
}
