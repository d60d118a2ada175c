/*
 * Keeps the effects active on an actor, in two parallel lists that hold the effect and its runtime
 * data at the same index. ApplyEffect filters by immunity and resistance, then either starts a new
 * entry or stacks onto the one with the same identifier. UpdateEffects ticks the entries, advances
 * their clocks and removes the finished ones. Hooks of an effect may hurt or kill the actor and so
 * change the lists in the middle of a step, which is why entries are held by reference and looked
 * up again.
 */
#include "actors/AIActor.h"
#include "actors/EffectMarker.h"
#include "actors/HealthHaver.h"
#include "actors/LastingEffects.h"
#include "actors/RuntimeGameActorEffectData.h"
#include "core/OrvikTime.h"
#include "engine/gfx/Renderer.h"
#include "items/active/BattleStandardItem.h"
#include "player/PlayerController.h"
#include "render/spkBaseSprite.h"

// Effects without a kind of their own are resisted by their names.
static EffectResistanceType KindOf(const GameActorEffect& effect) {
    // A type set on the effect takes precedence over its name.
    if (effect.resistanceType != EffectResistanceType::None) return effect.resistanceType;
    if (effect.effectIdentifier == "poison") return EffectResistanceType::Poison;
    if (effect.effectIdentifier == "fire") return EffectResistanceType::Fire;
    if (effect.effectIdentifier == "freeze") return EffectResistanceType::Freeze;
    if (effect.effectIdentifier == "charm") return EffectResistanceType::Charm;
    return EffectResistanceType::None;
}

void GameActor::ApplyEffect(GameActorEffect* effect, float sourcePartialAmount, Projectile* sourceProjectile) {
    if (ImmuneToAllEffects) return;
    if ((!effect->AffectsPlayers && Is<PlayerController>(this)) || (!effect->AffectsEnemies && Is<AIActor>(this)))
        return;
    // A resistance of 0.25 lets 0.75 of the source amount through; at 1 or more nothing is left
    // and the effect is not applied.
    float partialAmount = std::max(0.0f, 1 - GetResistanceForEffectType(KindOf(*effect))) * sourcePartialAmount;
    if (partialAmount == 0) return;
    if (Is<GameActorCharmEffect>(effect) && healthHaver() && healthHaver()->IsBoss()) return;

    int known = FindEffect(effect->effectIdentifier);
    // The entry keeps the effect object it began with; the new one only supplies its stacking
    // mode, durations and amount.
    if (known >= 0) return StackEffect(effect, known, partialAmount, sourceProjectile);
    Ref<RuntimeGameActorEffectData> effectData = New<RuntimeGameActorEffectData>();
    effectData->actor = this;
    effect->ApplyTint(this);
    if (effect->OverheadVFX) effectData->instanceOverheadVFX = EffectMarker::Create(*this, *effect, !IsGone);
    // Both lists are filled before OnEffectApplied runs, so code called from there already finds
    // the effect on the actor.
    m_activeEffects.emplace_back(effect);
    m_activeEffectData.push_back(effectData);
    effect->OnEffectApplied(this, effectData, partialAmount);
}

void GameActor::StackEffect(GameActorEffect* effect, int index, float partialAmount, Projectile* sourceProjectile) {
    RuntimeGameActorEffectData* effectData = m_activeEffectData[index];
    switch (effect->stackMode) {
        case EffectStackingMode::Refresh: effectData->elapsed = 0; break;
        case EffectStackingMode::Stack:
            // Lowering elapsed lengthens the rest: with a duration of 10, an elapsed time of 4
            // becomes -6, which leaves 16. A maxStackedDuration of 15 stops it at -5, which leaves
            // 15; 0 or less means no limit.
            effectData->elapsed -= effect->duration;
            if (effect->maxStackedDuration > 0)
                effectData->elapsed = std::max(effect->duration - effect->maxStackedDuration, effectData->elapsed);
            break;
        case EffectStackingMode::Ignore: break;
        case EffectStackingMode::DarkSoulsAccumulate:
            effect->OnDarkSoulsAccumulate(this, effectData, partialAmount, sourceProjectile);
    }
}

void GameActor::UpdateOverheadVFX(const GameActorEffect& effect, RuntimeGameActorEffectData* effectData) {
    spkBaseSprite* vfx = effectData->instanceOverheadVFX;
    // A dead actor loses the marker even if the effect itself stays in the list.
    if (!healthHaver() || healthHaver()->IsDead()) return vfx->gameObject()->Destroy();
    EffectMarker::Follow(vfx, *this, effect);
    vfx->GetComponent<Renderer>()->SetEnabled(!IsGone);
}

void GameActor::UpdateEffects() {
    for (size_t i = 0; i < m_activeEffects.size(); ++i) {
        // These references keep both objects alive should the tick remove the entry.
        Ref<GameActorEffect> effect = m_activeEffects[i];
        Ref<RuntimeGameActorEffectData> effectData = m_activeEffectData[i];
        if (!effect || !effectData) continue;
        effect->EffectTick(this, effectData);
        if (effectData->instanceOverheadVFX) UpdateOverheadVFX(*effect.Get(), effectData);
        // Slows the clock of a charm while a battle standard is held: a multiplier of 2 gives a
        // rate of 0.5, so a charm of 10 seconds lasts 20. The tick counter below runs on at normal
        // speed.
        float rate = 1;
        if (Is<GameActorCharmEffect>(effect.Get()) && PassiveItem::IsFlagSetAtAll(ClassInfoOf<BattleStandardItem>))
            rate /= BattleStandardItem::BattleStandardCharmDurationMultiplier;
        effectData->elapsed += rate * OrvikTime::DeltaTime();
        effectData->tickCounter += OrvikTime::DeltaTime();
        if (effect->IsFinished(this, effectData, effectData->elapsed)) RemoveEffect(effect.Get());
    }
}

int GameActor::FindEffect(std::string_view effectIdentifier) const {
    for (size_t i = 0; i < m_activeEffects.size(); ++i)
        if (m_activeEffects[i] && m_activeEffects[i]->effectIdentifier == effectIdentifier) return static_cast<int>(i);
    // Callers take a negative index to mean that the effect is not active.
    return -1;
}

GameActorEffect* GameActor::GetEffect(std::string_view effectIdentifier) const {
    int index = FindEffect(effectIdentifier);
    return index >= 0 ? m_activeEffects[index].Get() : nullptr;
}
// Compares the type field alone, without the fallback to names that KindOf has.
GameActorEffect* GameActor::GetEffect(EffectResistanceType resistanceType) const {
    for (GameActorEffect* effect : m_activeEffects)
        if (effect && effect->resistanceType == resistanceType) return effect;
    return nullptr;
}

// Removal goes by identifier, so another effect object with the same identifier serves as well.
void GameActor::RemoveEffect(GameActorEffect* effect) { RemoveEffect(effect->effectIdentifier); }
void GameActor::RemoveEffect(std::string_view effectIdentifier) {
    int index = FindEffect(effectIdentifier);
    if (index >= 0) RemoveEffect(index, false);
}
// Runs from the back, so that erasing an entry does not shift those still to be visited.
void GameActor::RemoveAllEffects(bool ignoreDeathCheck) {
    // An actor that dies of the end of an effect may lose more of them in one step.
    for (int i = static_cast<int>(m_activeEffects.size()) - 1; i >= 0; --i)
        if (i < std::ssize(m_activeEffects)) RemoveEffect(i, ignoreDeathCheck);
}

void GameActor::RemoveEffect(int index, bool ignoreDeathCheck) {
    // The dead keep their effects unless the caller overrides this; an actor without health is not
    // held back.
    if (!ignoreDeathCheck && healthHaver() && healthHaver()->IsDead()) return;
    Ref<GameActorEffect> effect = m_activeEffects[index];
    Ref<RuntimeGameActorEffectData> effectData = m_activeEffectData[index];
    effect->OnEffectRemoved(this, effectData);
    if (effect->AppliesTint) DeregisterOverrideColor(effect->effectIdentifier);
    if (AIActor* enemy = effect->AppliesOutlineTint ? As<AIActor>(this) : nullptr) enemy->ClearOverrideOutlineColor();
    // OnEffectRemoved can deal damage, as thawing does, and a death may alter the lists, so index
    // may no longer fit. The runtime data belongs to this one application and identifies the
    // entry; its position then serves for both lists.
    auto entry = std::ranges::find(m_activeEffectData, effectData);
    if (entry == m_activeEffectData.end()) return;  // removed when the actor died of its end
    m_activeEffects.erase(m_activeEffects.begin() + (entry - m_activeEffectData.begin()));
    m_activeEffectData.erase(entry);
    if (effectData->instanceOverheadVFX) effectData->instanceOverheadVFX->gameObject()->Destroy();
}
