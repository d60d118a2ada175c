/*
 * Turns repeated hits on an enemy into one delayed blow. The buff on the shot carries the
 * settings; its AddSelfToTarget adds a counting copy to the enemy, or tells the one already there
 * to count on. Hits that don't yet fulfil the condition show a mark, and the one that does removes
 * the noted marks and starts the blow as a routine of GameManager. That routine works from its own
 * parameters, so it needs neither the shot nor the counting copy any more.
 */
#include "actors/AIActor.h"
#include "actors/AppliedEffectBase.h"
#include "actors/HealthHaver.h"
#include "actors/KnockbackDoer.h"
#include "combat/StickyFrictionManager.h"
#include "combat/guns/Gun.h"
#include "combat/shots/ExplosionData.h"
#include "combat/shots/Projectile.h"
#include "core/OrvikTime.h"
#include "core/Over.h"
#include "items/synergies/CustomSynergyType.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteAnimator.h"
#include "run/GameManager.h"
#include "world/effects/SpriteAnimatorKiller.h"
#include "world/explosions/Exploder.h"

// Counts the hits on an enemy; the last one calls down a heavy blow.
class ThreeWishesBuff : public AppliedEffectBase {
public:
    bool SynergyContingent = false;
    CustomSynergyType RequiredSynergy{};
    bool OnlyOncePerEnemy = false;
    bool TriggersOnFrozenEnemy = false;  // at any hit on one who is frozen, in place of the count
    int NumRequired = 3;
    float DamageDelay = 0.4f;
    float DamageDealt = 50;
    Vector3 DirectionalVFXOffset{3, 0, 0};  // mirrored for shots from the left
    bool doesExplosion = false;
    Ref<ExplosionData> explosionData;
    Ref<GameObject> OverheadVFX;  // one for each hit
    Ref<GameObject> FinalVFX_Right;
    Ref<GameObject> FinalVFX_Left;
    Ref<GameObject> FinalVFX_Shared;  // with the blow

    void AddSelfToTarget(GameObject* target) override;
    void Initialize(AppliedEffectBase* source) override;
    void Increment(ThreeWishesBuff* source);

private:
    GameObject* ShowMark(GameObject* overheadVFX, float lift) const;
    bool IsGranted() const;
    void Grant(ThreeWishesBuff* source);
    GameObject* ShowFinalVFX(const ThreeWishesBuff* source) const;
    static FreeRoutine StrikeLater(Ref<HealthHaver> health, float delay, float damage, Ref<GameObject> finalVFX,
                                   Ref<GameObject> sharedVFX);
    static FreeRoutine DestroyLater(Ref<GameObject> finalVFX);

    // The hit that adds the buff is already counted: with NumRequired at 3, the second call of
    // Increment makes it 3 and grants the blow.
    int m_extantCount = 1;
    Ref<GameObject> instantiatedVFX, instantiatedVFX2;  // the first mark and the last one
    Ref<HealthHaver> hh;
};
CLASS(ThreeWishesBuff, AppliedEffectBase, SynergyContingent, RequiredSynergy, OnlyOncePerEnemy, TriggersOnFrozenEnemy,
      NumRequired, DamageDelay, DamageDealt, DirectionalVFXOffset, doesExplosion, explosionData, OverheadVFX,
      FinalVFX_Right, FinalVFX_Left, FinalVFX_Shared);

void ThreeWishesBuff::AddSelfToTarget(GameObject* target) {
    const auto* projectile = GetComponent<Projectile>();
    const Gun* gun = projectile ? projectile->PossibleSourceGun.Get() : nullptr;
    // A shot without a known gun passes, since there is no owner to ask for the synergy.
    if (SynergyContingent && gun && !gun->OwnerHasSynergy(RequiredSynergy)) return;
    const auto* health = target->GetComponent<HealthHaver>();
    const auto* body = target->GetComponent<SpeculativeRigidbody>();
    if (!health && body) health = body->healthHaver();
    if (!health) return;
    // The count belongs on the object that has the health, so that hits on bodies which share one
    // HealthHaver add up in one place.
    target = health->gameObject();
    if (auto* known = target->GetComponent<ThreeWishesBuff>())
        known->Increment(this);
    else
        target->AddComponent<ThreeWishesBuff>()->Initialize(this);
}

// Delay, damage and final effects aren't taken over here, because Increment and Grant read them
// from the shot that hits last.
void ThreeWishesBuff::Initialize(AppliedEffectBase* source) {
    auto* wishes = As<ThreeWishesBuff>(source);
    if (!wishes) return GameObject::Destroy(this);
    hh = GetComponent<HealthHaver>();
    NumRequired = wishes->NumRequired;
    TriggersOnFrozenEnemy = wishes->TriggersOnFrozenEnemy;
    OnlyOncePerEnemy = wishes->OnlyOncePerEnemy;
    instantiatedVFX = ShowMark(wishes->OverheadVFX, 0);
}

GameObject* ThreeWishesBuff::ShowMark(GameObject* overheadVFX, float lift) const {
    auto* actor = GetComponent<GameActor>();
    const PixelCollider* hitbox =
        actor && actor->specRigidbody() ? actor->specRigidbody()->HitboxPixelCollider() : nullptr;
    if (!overheadVFX || !hitbox) return nullptr;
    // With a hitbox 1.5 high, the first mark sits at 1.5 and a later one, lifted by 0.5, at 2.
    return actor->PlayEffectOnActor(overheadVFX, {0, hitbox->UnitHeight() + lift}, true, false, true);
}

bool ThreeWishesBuff::IsGranted() const {
    if (!TriggersOnFrozenEnemy) return m_extantCount == NumRequired;
    const auto* actor = GetComponent<GameActor>();
    return actor && actor->IsFrozen && m_extantCount > 0;
}

void ThreeWishesBuff::Increment(ThreeWishesBuff* source) {
    ++m_extantCount;
    DamageDelay = source->DamageDelay;
    DirectionalVFXOffset = source->DirectionalVFXOffset;
    if (IsGranted())
        Grant(source);
    else if (GameObject* mark = ShowMark(source->OverheadVFX, 0.5f))
        instantiatedVFX2 = mark;
}

void ThreeWishesBuff::Grant(ThreeWishesBuff* source) {
    // So far below zero, the count fails both tests in IsGranted for the next million hits; the
    // buff stays on the enemy just to remember that.
    constexpr int kNeverAgain = -1000000;
    if (instantiatedVFX) instantiatedVFX->Destroy();
    if (instantiatedVFX2) instantiatedVFX2->Destroy();
    // Not a routine of this component, which may be destroyed a few lines below, long before the
    // delay is over.
    GameManager::Instance()->StartRoutine(
        StrikeLater(hh, DamageDelay, source->DamageDealt, ShowFinalVFX(source), source->FinalVFX_Shared));
    const auto* actor = GetComponent<GameActor>();
    // The explosion comes at once, while the damage waits for DamageDelay.
    if (source->doesExplosion && actor) Exploder::Explode(actor->CenterPosition(), source->explosionData, {});
    if (OnlyOncePerEnemy)
        m_extantCount = kNeverAgain;
    else
        GameObject::Destroy(this);
}

GameObject* ThreeWishesBuff::ShowFinalVFX(const ThreeWishesBuff* source) const {
    auto* actor = GetComponent<GameActor>();
    if (!actor) return nullptr;
    // A shot at x 4 that hits an enemy centred at x 10 comes from the left: it shows
    // FinalVFX_Right, and an offset of 3 becomes -3.
    bool isFromLeft = source->transform()->Position().x < actor->CenterPosition().x;
    GameObject* effect = isFromLeft ? source->FinalVFX_Right : source->FinalVFX_Left;
    Vector3 offset = DirectionalVFXOffset;
    if (isFromLeft) offset.x = -offset.x;
    GameObject* shown = effect ? actor->PlayEffectOnActor(effect, offset) : nullptr;
    if (auto* sprite = shown ? shown->GetComponent<spkBaseSprite>() : nullptr) {
        sprite->HeightOffGround = 3;
        sprite->UpdateZDepth();
    }
    return shown;
}

FreeRoutine ThreeWishesBuff::StrikeLater(Ref<HealthHaver> health, float delay, float damage, Ref<GameObject> finalVFX,
                                         Ref<GameObject> sharedVFX) {
    constexpr float kForce = 30, kDeadlyForce = 100;
    // Counts the current frame in from the start. With a delay of 0.4 and frames of 0.15 s, it
    // waits at 0.15 and 0.3 and strikes at 0.45. A delay of zero strikes without a wait.
    for (float elapsed = OrvikTime::DeltaTime(); elapsed < delay; elapsed += OrvikTime::DeltaTime()) {
        // An enemy who dies during the wait gets no blow; the final effect goes at once and the
        // shared one is never shown.
        if (!health || health->IsDead()) {
            if (finalVFX) finalVFX->Destroy();
            co_return;
        }
        co_await NextFrame();
    }
    if (health) {
        health->ApplyDamage(damage, {}, "Wish");
        GameActor* actor = health->gameActor();
        if (actor && sharedVFX) actor->PlayEffectOnActor(sharedVFX, {}, false);
        StickyFrictionManager::Instance()->RegisterCustomStickyFriction(0.1f, 0.1f, false);
    }
    if (finalVFX) {
        // Loose from its parent, the effect isn't destroyed along with an enemy whom the blow has
        // killed.
        finalVFX->transform()->SetParent(nullptr);
        GameManager::Instance()->StartRoutine(DestroyLater(finalVFX));
    }
    // Comes after the damage, so that the health left decides the push: 100 when nothing remains,
    // otherwise 30. The reference is tested again because the blow may have ended its object.
    if (KnockbackDoer* knockback = health ? health->knockbackDoer() : nullptr)
        knockback->ApplyKnockback(Vector2::Up(), health->GetCurrentHealth() <= 0 ? kDeadlyForce : kForce);
}

// It plays on though the enemy, with whom it came, is no longer seen.
FreeRoutine ThreeWishesBuff::DestroyLater(Ref<GameObject> finalVFX) {
    constexpr float kDelay = 2;
    auto enable = [](Component* component) {
        if (component && !component->IsEnabled()) component->SetEnabled(true);
    };
    // For two seconds, whatever switches off the animator or its killer is undone, so that the
    // effect can play to its end. It stops early when the effect is already gone.
    co_await During(kDelay, [&] {
        if (!finalVFX) return false;
        enable(finalVFX->GetComponent<spkSpriteAnimator>());
        enable(finalVFX->GetComponent<SpriteAnimatorKiller>());
        return true;
    });
    // Nothing is switched back on in this second wait. An effect that hasn't removed itself is
    // destroyed about four seconds after the blow.
    co_await Seconds(kDelay);
    if (finalVFX) finalVFX->Destroy();
}
