/*
 * Slows the enemies around a point for a while and can tint the screen to match. DoRadialSlow
 * starts a separate routine for each enemy and each screen effect, and these share one curve,
 * StrengthAt, which rises, holds and falls again. An optional routine listens for enemies that
 * enter the room meanwhile and passes on how much time has gone by. The routines work on copies of
 * the settings and put back what they changed when they end.
 */
#include "combat/modifiers/RadialSlowInterface.h"

#include "actors/AIActor.h"
#include "actors/HealthHaver.h"
#include "core/OrvikTime.h"
#include "core/Over.h"
#include "dungeon/Dungeon.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/audio/Audio.h"
#include "engine/gfx/Material.h"
#include "engine/math/Mathf.h"
#include "player/PlayerController.h"
#include "render/ShaderCache.h"
#include "run/GameManager.h"
#include "view/Pixelator.h"

RECORD(RadialSlowInterface, EffectRadius, RadialSlowInTime, RadialSlowHoldTime, RadialSlowOutTime,
       RadialSlowTimeModifier, audioEvent, DoesSepia, DoesCirclePass, UpdatesForNewEnemies);

// The room must not be null. The player is only needed for the sound, and without a Pixelator the
// screen effects are left out.
void RadialSlowInterface::DoRadialSlow(Vector2 centerPoint, RoomHandler* targetRoom) const {
    PlayerController* player = GameManager::Instance()->BestActivePlayer();
    if (!audioEvent.empty() && player) Audio::Post(audioEvent, player->gameObject());
    // Walks a copy, so the loop isn't disturbed if the room's list changes meanwhile.
    for (AIActor* enemy : std::vector(targetRoom->ActiveEnemies())) Slow(enemy, centerPoint, 0);
    if (Pixelator::HasInstance()) {
        if (DoesSepia) Pixelator::Instance()->StartRoutine(ProcessEnsepia(*this));
        if (DoesCirclePass) Pixelator::Instance()->StartRoutine(ProcessCirclePass(*this, centerPoint));
    }
    if (UpdatesForNewEnemies)
        GameManager::Instance()->Dungeon()->StartRoutine(HandleNewEnemies(*this, centerPoint, targetRoom));
}

// Gives 0 to 1. With 0.5 seconds in, 1 second out and 3 in total, it is 0.5 at 0.25 seconds, 1 at
// 2 seconds and 0.25 at 2.75 seconds. The clamp matters because a routine's last frame can run
// past the total. An in-time of zero skips the first branch and its division.
float RadialSlowInterface::StrengthAt(float elapsed) const {
    if (elapsed < RadialSlowInTime) return elapsed / RadialSlowInTime;
    float left = TotalTime() - elapsed;
    return left < RadialSlowOutTime ? Mathf::Clamp01(left / RadialSlowOutTime) : 1;
}

// --- Enemies ---

void RadialSlowInterface::Slow(AIActor* enemy, Vector2 centerPoint, float startTime) const {
    if (enemy && enemy->IsNormalEnemy && enemy->healthHaver() && !enemy->IsGone)
        enemy->StartRoutine(ProcessSlow(*this, centerPoint, enemy, startTime));
}

// An enemy that appears at 2 seconds with an in-time of 0.5 starts at 0.5, so it is slowed fully
// at once and runs through the whole hold and fade from there.
FreeRoutine RadialSlowInterface::ProcessSlow(RadialSlowInterface slow, Vector2 centerPoint, Ref<AIActor> target,
                                             float startTime) {
    // Whoever comes late is held as long as the others.
    float elapsed = std::min(startTime, slow.RadialSlowInTime);
    while (elapsed < slow.TotalTime() && target && !target->healthHaver()->IsDead()) {
        elapsed += OrvikTime::DeltaTime();
        bool isInside = Vector2::Distance(target->CenterPosition(), centerPoint) <= slow.EffectRadius;
        // Distance is checked anew each frame, so leaving the radius restores normal speed and
        // entering it slows. At strength 0.5 a modifier of 0.25 gives a time scale of 0.625.
        target->LocalTimeScale = Mathf::Lerp(1, slow.RadialSlowTimeModifier, isInside ? slow.StrengthAt(elapsed) : 0);
        co_await NextFrame();
    }
    // Also reached when the target dies early. The reference is tested again because the enemy may
    // have gone during the wait.
    if (target) target->LocalTimeScale = 1;
}

// Gives the room's event an object to call and carries the elapsed time from HandleNewEnemies to
// each newcomer.
class NewEnemySlower : public Object {
public:
    RadialSlowInterface slow;
    Vector2 center;
    float elapsed = 0;

    void HandleEnemyRegistered(AIActor* enemy) { slow.Slow(enemy, center, elapsed); }
};
CLASS(NewEnemySlower, Object);

FreeRoutine RadialSlowInterface::HandleNewEnemies(RadialSlowInterface slow, Vector2 centerPoint,
                                                  Ref<RoomHandler> targetRoom) {
    auto slower = New<NewEnemySlower>();
    slower->slow = slow;
    slower->center = centerPoint;
    targetRoom->OnEnemyRegistered.Add<&NewEnemySlower::HandleEnemyRegistered>(slower);
    // Capturing by reference works here because the routine's locals live on while it waits.
    co_await During(slow.TotalTime(), [&](float, float elapsed) { slower->elapsed = elapsed; });
    // Without this, enemies registered after the effect has ended would still be slowed.
    targetRoom->OnEnemyRegistered.Remove<&NewEnemySlower::HandleEnemyRegistered>(slower);
}

// --- The screen ---

FreeRoutine RadialSlowInterface::ProcessEnsepia(RadialSlowInterface slow) {
    co_await Over(slow.TotalTime(), [&](float part, float elapsed) {
        Pixelator::Instance()->SetFreezeFramePower(slow.StrengthAt(elapsed));
    });
    // Leaves the shared screen setting at zero, whatever the last step set.
    Pixelator::Instance()->SetFreezeFramePower(0);
}

FreeRoutine RadialSlowInterface::ProcessCirclePass(RadialSlowInterface slow, Vector2 centerPoint) {
    auto circle = New<Material>(ShaderCache::Acquire("Orvik/Effects/PartialDesaturationEffect"));
    circle->SetVector("_WorldCenter", {centerPoint.x, centerPoint.y, 0, 0});
    Pixelator::Instance()->RegisterAdditionalRenderPass(circle);
    co_await Over(slow.TotalTime(), [&](float part, float elapsed) {
        // The circle grows to the full radius and shrinks again along the same curve as the
        // slowing.
        circle->SetFloat("_Radius", slow.EffectRadius * slow.StrengthAt(elapsed));
    });
    // The pass is registered with the shared Pixelator and has to be taken off again when the
    // effect ends.
    Pixelator::Instance()->DeregisterAdditionalRenderPass(circle);
}
