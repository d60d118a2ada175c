/*
 * Holds what beams share whatever their shape: the regular asking of the owner's items, the list
 * of bodies that casts leave out, and a way to fire a beam from a player without a gun. A beam
 * fired that way is set up at once and then led by a routine, which moves its origin with the
 * player and lets go of it in the end.
 */
#include "combat/beams/BeamController.h"

#include "combat/guns/Gun.h"
#include "combat/shots/Projectile.h"
#include "core/OrvikMathCollege.h"
#include "core/OrvikTime.h"
#include "core/Over.h"
#include "dungeon/Dungeon.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "world/SpawnManager.h"
#include "world/carts/MineCartController.h"

CLASS(BeamController, OrvikBehaviour, knocksShooterBack, knockbackStrength, usesChargeDelay, chargeDelay,
      statusEffectChance, statusEffectAccumulateMultiplier);

// The counter starts at -1000 and gains 1 at each due call, less the time of the frame, so a new
// beam is due for about a thousand frames and then once a second. Adding instead of setting keeps
// the overshoot.
bool BeamController::HandleChanceTick() {
    constexpr float c_chanceTick = 1;
    bool isDue = m_chanceTick <= 0;
    if (isDue) {
        // Cleared before asking, so that a grant which is not renewed lapses.
        ChanceBasedShadowBullet = false;
        ChanceBasedHomingRadius = ChanceBasedHomingAngularVelocity = 0;
        if (PlayerController* player = As<PlayerController>(Owner)) player->DoPostProcessBeamChanceTick(this);
        m_chanceTick += c_chanceTick;
    }
    m_chanceTick -= OrvikTime::DeltaTime();
    return isDue;
}

const std::vector<SpeculativeRigidbody*>& BeamController::GetIgnoreRigidbodies() {
    m_ignoreRigidbodiesList.assign(IgnoreRigidbodes.begin(), IgnoreRigidbodes.end());
    for (const auto& [body, seconds] : TimedIgnoreRigidbodies) m_ignoreRigidbodiesList.push_back(body);
    if (Owner && Owner->specRigidbody()) m_ignoreRigidbodiesList.push_back(Owner->specRigidbody());
    const PlayerController* player = As<PlayerController>(Owner);
    // Otherwise a player firing from a cart would hit the cart.
    if (player && player->IsInMinecart()) m_ignoreRigidbodiesList.push_back(player->currentMineCart->specRigidbody());
    return m_ignoreRigidbodiesList;
}

BeamController* BeamController::FreeFireBeam(Projectile* projectileToSpawn, PlayerController* source, float targetAngle,
                                             float duration, bool skipChargeTime) {
    GameObject* object =
        SpawnManager::SpawnProjectile(projectileToSpawn->gameObject(), source->CenterPosition(), {}, true);
    object->GetComponent<Projectile>()->SetOwner(source);
    BeamController* beam = object->GetComponent<BeamController>();
    if (skipChargeTime) {
        beam->chargeDelay = 0;
        beam->usesChargeDelay = false;
    }
    beam->Owner = source;
    beam->HitsPlayers = false;
    beam->HitsEnemies = true;
    beam->Direction = OrvikMathCollege::DegreesToVector(targetAngle);
    beam->Origin = source->CenterPosition();
    // The direction is set once; only the origin follows the player. The routine runs on the
    // dungeon, so it does not depend on the beam or the player to carry it.
    GameManager::Instance()->Dungeon()->StartRoutine(HandleFiringBeam(beam, source, duration));
    return beam;
}

FreeRoutine BeamController::HandleFiringBeam(Ref<BeamController> beam, Ref<PlayerController> source, float duration) {
    co_await NextFrame();
    co_await Over(duration, [&] {
        // Either can be destroyed between two frames, so both are asked each time.
        if (!beam || !source) return false;
        beam->Origin = source->CenterPosition();
        beam->LateUpdatePosition(source->CenterPosition());
        return true;
    });
    if (beam) beam->CeaseAttack();
}
