/*
 * Puts one or two rings of knives around a player and lets a later press throw them. A press on
 * the ready item builds the rings in DoEffect; a press during the cooldown that follows reaches
 * DoOnCooldownEffect, which throws those that are still up. Both work on the same two references,
 * which EachFrame clears once a ring is no longer active.
 */
#include "items/active/KnifeShieldItem.h"

#include "engine/audio/Audio.h"
#include "items/active/KnifeShieldEffect.h"
#include "items/synergies/CustomSynergyType.h"
#include "player/PlayerController.h"

CLASS(KnifeShieldItem, PlayerItem, numKnives, knifeHealth, knifeDamage, circleRadius, rotationDegreesPerSecond,
      throwSpeed, throwRange, throwRadius, radiusChangeDistance, knifePrefab, knifeDeathVFX);

// Knives that circle him are thrown, also while it recharges.
bool KnifeShieldItem::AnswersPress() const { return PlayerItem::AnswersPress() || IsEffectActive(); }

bool KnifeShieldItem::IsEffectActive() const {
    // Either reference can be null: the second ring needs the synergy, and EachFrame clears both
    // in time.
    auto isUp = [](const KnifeShieldEffect* ring) { return ring && ring->IsActive(); };
    return isUp(m_extantEffect) || isUp(m_secondaryEffect);
}

void KnifeShieldItem::DoEffect(PlayerController* user) {
    m_extantEffect = CreateEffect(user, 1, 1);
    // With a circleRadius of 3 and 360 degrees per second, the second ring has a radius of 3.75
    // and turns at -360.
    if (user->HasActiveBonusSynergy(CustomSynergyType::TWO_BLADES)) m_secondaryEffect = CreateEffect(user, 1.25f, -1);
    Audio::Post("Play_OBJ_daggershield_start_01", gameObject());
}

void KnifeShieldItem::DoOnCooldownEffect(PlayerController*) {
    for (KnifeShieldEffect* ring : {m_extantEffect.Get(), m_secondaryEffect.Get()})
        if (ring && ring->IsActive()) ring->ThrowShield();
}

void KnifeShieldItem::EachFrame() {
    PlayerItem::EachFrame();
    // Takes the addresses of the members, because the loop has to clear the references themselves
    // and not copies of them.
    for (Ref<KnifeShieldEffect>* ring : {&m_extantEffect, &m_secondaryEffect})
        if (*ring && !(*ring)->IsActive()) *ring = nullptr;
}

KnifeShieldEffect* KnifeShieldItem::CreateEffect(PlayerController* user, float radiusMultiplier,
                                                 float rotationSpeedMultiplier) {
    GameObject* object = GameObject::Create("knife shield effect", user->transform());
    object->transform()->SetPosition(user->LockedApproximateSpriteCenter());
    auto* ring = object->AddComponent<KnifeShieldEffect>();
    ring->numKnives = numKnives;
    ring->remainingHealth = knifeHealth;
    ring->knifeDamage = knifeDamage;
    ring->circleRadius = circleRadius * radiusMultiplier;
    ring->rotationDegreesPerSecond = rotationDegreesPerSecond * rotationSpeedMultiplier;
    ring->throwSpeed = throwSpeed;
    ring->throwRange = throwRange;
    ring->throwRadius = throwRadius;
    ring->radiusChangeDistance = radiusChangeDistance;
    ring->deathVFX = knifeDeathVFX;
    // Has to follow the assignments above, so that the ring is set up with this item's numbers and
    // not with its defaults.
    ring->Initialize(user, knifePrefab);
    return ring;
}
