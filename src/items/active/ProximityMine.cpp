/*
 * Runs a mine from deployment to explosion. HandleMine drives it as one routine: it starts the
 * animation, waits either by time or through WatchForEnemies, then either stands down or runs
 * GoOff, which explodes and destroys the object. EachFrame runs beside that routine and moves the
 * mine, so the watching loop reads the position afresh while homing is on. The waiting loop
 * reports its outcome through m_triggered and m_disarmed.
 */
#include "items/active/ProximityMine.h"

#include "actors/AIActor.h"
#include "actors/HealthHaver.h"
#include "combat/shots/ExplosionData.h"
#include "core/OrvikTime.h"
#include "dungeon/Vector3Extensions_Cells.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/audio/Audio.h"
#include "items/synergies/CustomSynergyType.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteAnimationClip.h"
#include "render/spkSpriteAnimator.h"
#include "run/GameManager.h"
#include "run/StaticReferenceManager.h"
#include "world/debris/DebrisObject.h"
#include "world/explosions/Exploder.h"

CLASS(ProximityMine, OrvikBehaviour, explosionData, explosionStyle, detectRadius, explosionDelay,
      usesCustomExplosionDelay, customExplosionDelay, deployAnimName, idleAnimName, explodeAnimName, MovesTowardEnemies,
      HomingTriggeredOnSynergy, TriggerSynergy, HomingRadius, HomingSpeed, HomingDelay);

void ProximityMine::WhenStarted() { StartRoutine(HandleMine()); }

RoomHandler* ProximityMine::Room() const { return GetAbsoluteRoom(transform()->Position()); }

Routine ProximityMine::HandleMine() {
    if (!deployAnimName.empty()) {
        spriteAnimator()->Play(deployAnimName);
        // The idle clip follows only when the deploy clip has finished; without a deploy clip, the
        // idle one starts at once.
        spriteAnimator()->AnimationCompleted.Add<&ProximityMine::TransitionToIdle>(this);
    } else if (!idleAnimName.empty()) {
        spriteAnimator()->Play(idleAnimName);
    }

    if (explosionStyle == ExplosiveStyle::TIMED) {
        co_await Seconds(explosionDelay);
        // A homing mine waits for the longer of the two delays. With 0.3 and 5 it waits 0.3, then
        // another 4.7. The flag is read after the first wait, so a synergy that sets it meanwhile
        // still counts.
        if (MovesTowardEnemies && HomingDelay > explosionDelay) co_await Seconds(HomingDelay - explosionDelay);
    } else {
        co_await WatchForEnemies();
    }
    if (m_disarmed) {
        if (spriteAnimator()) spriteAnimator()->StopAndResetFrame();
    } else {
        co_await GoOff();
    }
}

Routine ProximityMine::WatchForEnemies() {
    Vector2 position = transform()->Position();
    Audio::Post("Play_OBJ_mine_set_01", gameObject());
    while (!m_triggered) {
        if (MovesTowardEnemies) position = transform()->Position();
        const RoomHandler* room = Room();
        // With no enemies left to wait for, both flags are set: the loop ends, and HandleMine
        // resets the animation instead of exploding.
        if (!room || !room->HasActiveEnemies(RoomHandlerActiveEnemyType::RoomClear))
            m_triggered = m_disarmed = true;
        else if (IsSetOff(position))
            m_triggered = true;
        else
            co_await NextFrame();
    }
}

bool ProximityMine::IsSetOff(Vector2 position) const {
    auto isNear = [&](const GameActor* actor) {
        // Squares are compared to spare a root: a radius of 2.5 means a squared distance below
        // 6.25.
        return (actor->specRigidbody()->UnitCenter() - position).SqrMagnitude() < detectRadius * detectRadius;
    };
    // Players come first, so one living player in range blocks the trigger however many enemies
    // are near.
    for (const PlayerController* player : GameManager::Instance()->AllPlayers())
        if (player && !player->IsGhost && isNear(player)) return false;
    for (const AIActor* enemy : StaticReferenceManager::AllEnemies)
        if (enemy && enemy->IsNormalEnemy && enemy->gameObject()->IsActive() && enemy->HasBeenEngaged() &&
            !enemy->healthHaver()->IsDead() && isNear(enemy))
            return true;
    return false;
}

Routine ProximityMine::GoOff() {
    if (!explodeAnimName.empty()) {
        spriteAnimator()->Play(explodeAnimName);
        const spkSpriteAnimationClip* clip = spriteAnimator()->GetClipByName(explodeAnimName);
        // The custom delay wins over the clip's length, and a clip that isn't found counts as no
        // wait.
        co_await Seconds(usesCustomExplosionDelay ? customExplosionDelay : clip ? clip->BaseClipLength() : 0);
    }
    Exploder::Explode(sprite()->WorldCenter(), explosionData, {});
    gameObject()->Destroy();
}

void ProximityMine::TransitionToIdle(spkSpriteAnimator* animator, spkSpriteAnimationClip*) {
    // The deploy clip may end after the mine was set off, and idling must not cut the explosion
    // clip short.
    if (!idleAnimName.empty() && !animator->IsPlaying(explodeAnimName)) animator->Play(idleAnimName);
    // The handler removes itself, so that later clips don't bring it back here.
    animator->AnimationCompleted.Remove<&ProximityMine::TransitionToIdle>(this);
}

// Crawls towards the nearest enemy.
void ProximityMine::EachFrame() {
    // The synergy is asked for each frame until it is found; from then on homing stays on, even if
    // the synergy is lost.
    if (!MovesTowardEnemies && HomingTriggeredOnSynergy) {
        int count = 0;
        MovesTowardEnemies = PlayerController::AnyoneHasActiveBonusSynergy(TriggerSynergy, count);
    }
    const RoomHandler* room = MovesTowardEnemies ? Room() : nullptr;
    if (!room) return;
    Vector2 center = sprite()->WorldCenter();
    float distance = 0;
    const AIActor* enemy = room->GetNearestEnemy(center, distance, true, false);
    if (!enemy || distance >= HomingRadius) return;

    Vector2 velocity = (enemy->CenterPosition() - center).Normalized() * HomingSpeed;
    // Debris takes a velocity, while a plain transform needs the step for this frame: speed 3 over
    // 0.02 seconds is 0.06 units. The y step goes into z as well, so depth keeps pace with height
    // on the screen.
    if (debris()) {
        debris()->ApplyFrameVelocity(velocity);
    } else {
        Vector2 step = velocity * OrvikTime::DeltaTime();
        transform()->SetPosition(transform()->Position() + Vector3(step.x, step.y, step.y));
    }
}
