/*
 * Turns the boss's death into an escape. The pre-death event tells the peers and starts
 * BossDeathCR, and NetFun starts the same routine when the news comes from outside; a flag lets it
 * run only once. The routine opens the grate, has RunTo bring him there, plays his fall, and only
 * then ends the boss and destroys him.
 */
#include "bosses/rat/RedudizaruzIvuDeathController.h"

#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "actors/HealthHaver.h"
#include "bosses/common/BossEnd.h"
#include "bosses/common/BossExplosions.h"
#include "bosses/common/BossKillCam.h"
#include "core/Over.h"
#include "core/Vector2Extensions.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/audio/Audio.h"
#include "engine/scene/Scene.h"
#include "net/GameNetPortal.h"
#include "net/WorldEvent.h"
#include "physics/SpeculativeRigidbody.h"
#include "world/secrets/RedudizaruzIvuBossRoomController.h"

CLASS(RedudizaruzIvuDeathController, OrvikBehaviour);

static const WorldEvent<> s_death("RatDieOpenDoorSync", EventPath::ToAll, &RedudizaruzIvuDeathController::NetFun);

void RedudizaruzIvuDeathController::WhenStarted() {
    healthHaver()->ManualDeathHandling = true;
    healthHaver()->OnPreDeath.Add<&RedudizaruzIvuDeathController::OnBossDeath>(this);
    healthHaver()->OverrideKillCamTime = 5;
    healthHaver()->TrackDuringDeath = true;
}

void RedudizaruzIvuDeathController::OnBossDeath(Vector2) {
    s_death.Tell();
    StartRoutine(BossDeathCR());
    // The handler has done its work, so a further pre-death event doesn't tell the peers again.
    healthHaver()->OnPreDeath.Remove<&RedudizaruzIvuDeathController::OnBossDeath>(this);
}

void RedudizaruzIvuDeathController::NetFun() { StartRoutine(BossDeathCR()); }

Routine RedudizaruzIvuDeathController::BossDeathCR() {
    // A peer can get here both by its own event and by the message. Whichever comes second ends
    // here.
    if (std::exchange(BossDeathCRExcuted, true)) {
        Log::Message("[老鼠死亡后处理]已处理过，跳过");
        co_return;
    }
    Log::Message("[老鼠死亡后处理]");
    co_await Seconds(0.66f);
    auto* room = FindFirst<RedudizaruzIvuBossRoomController>(true);
    if (room) room->OpenGrate();
    // With several peers the pits open already before the run. The call after the fall is made in
    // either mode.
    if (room && GameNetPortal::IsMultiplayerMode()) {
        Log::Message("[老鼠死亡后处理]联机模式增加一层保障");
        room->EnablePitfalls(true);
    }
    co_await Seconds(0.33f);

    constexpr Vector2 kGrate(17, 12);
    co_await RunTo(aiActor()->parentRoom->area->UnitBottomLeft() + kGrate);
    // RunTo leaves its last velocity behind, and without this he would slide on during the fall.
    specRigidbody()->Velocity = {};
    aiAnimator()->PlayUntilCancelled("pitfall");
    Audio::Post("Play_CHR_pit_slip_01", gameObject());
    co_await Seconds(aiAnimator()->CurrentClipLength());
    if (room) room->EnablePitfalls(true);
    if (auto* camera = FindFirst<BossKillCam>()) camera->SetPhaseCountdown(0.5f);
    SoundLastBlast(*this);  // that is how deep it is
    aiActor()->StealthDeath = true;
    // The callback may come after the object is gone, so it holds a reference and tests it instead
    // of using this.
    EndBoss(*healthHaver(), [rat = Ref(gameObject())] {
        if (rat) rat->Destroy();
    });
}

// Straight on, whatever stands there; the last bit he dives.
Routine RedudizaruzIvuDeathController::RunTo(Vector2 goal) {
    constexpr float kSpeed = 7, kNear = 2, kDive = 2.5f;
    // Measured once. The run follows this line for a fixed time and doesn't aim anew: 14 units at
    // speed 7 take 2 seconds.
    const Vector2 way = goal - specRigidbody()->UnitCenter();
    aiAnimator()->LockFacingDirection = true;
    aiAnimator()->SetFacingDirection(Vector2Extensions::ToAngle(way));
    // Within 2 units on both axes he doesn't run at all, but he has already been turned toward the
    // goal.
    if (std::abs(way.x) < kNear && std::abs(way.y) < kNear) co_return;
    // Nothing may stop him, because the run ends by time: if he were held up, he would fall short
    // of the grate. The collisions aren't switched on again here.
    specRigidbody()->CollideWithTileMap = specRigidbody()->CollideWithOthers = false;
    aiAnimator()->PlayUntilCancelled("move");
    bool isDiving = false;
    co_await During(way.Magnitude() / kSpeed, [&] {
        specRigidbody()->Velocity = way.Normalized() * kSpeed;
        // The flag starts the dive once; without it the animation would be started anew in each
        // step of the last 2.5 units.
        if (!isDiving && Vector2::Distance(specRigidbody()->UnitCenter(), goal) < kDive) {
            isDiving = true;
            aiAnimator()->PlayUntilFinished("dodge");
        }
    });
}
