/*
 * Takes the helicopter from its last hit to the way out of the room. OnBossDeath starts
 * HandleBossDeath, which waits for the speech and then starts small explosions, big explosions and
 * sinking side by side. The big ones decide when it is over: they call End, which throws the
 * debris, opens the way on and removes the helicopter. m_isDying and m_isDestroyed let
 * WhenDestroyed step in when the helicopter goes before End, and see to it that LeadOn is called
 * once. The pit routine runs on the game manager and so outlives the helicopter.
 */
#include "bosses/tower/HelicopterDeathController.h"

#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "actors/HealthHaver.h"
#include "bosses/common/BossEnd.h"
#include "bosses/common/BossExplosions.h"
#include "bosses/tower/HelicopterIntroDoer.h"
#include "core/OrvikMathCollege.h"
#include "core/OrvikTime.h"
#include "core/OrvikUtility.h"
#include "dungeon/Dungeon.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/audio/Audio.h"
#include "engine/audio/HeldSound.h"
#include "engine/math/Random.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "run/RunKeeper.h"
#include "view/camera/CameraController.h"
#include "world/VoiceOverer.h"
#include "world/debris/ExplosionDebrisLauncher.h"

CLASS(HelicopterDeathController, OrvikBehaviour, screenShake, explosionVfx, explosionMidDelay, explosionCount,
      bigExplosionVfx, bigExplosionMidDelay, bigExplosionCount);

void HelicopterDeathController::WhenStarted() {
    healthHaver()->ManualDeathHandling = true;
    healthHaver()->OnPreDeath.Add<&HelicopterDeathController::OnBossDeath>(this);
}

// Online, the other peer may be done first, and takes it away.
void HelicopterDeathController::WhenDestroyed() {
    GameManager* game = GameManager::HasInstance() ? GameManager::Instance() : nullptr;
    const bool goesOn = game && !GameManager::IsShuttingDown && !game->IsLoadingLevel();
    // Needed only between OnBossDeath and End. Before it nobody has won, and after it LeadOn has
    // been called already; while a level loads or the game quits there is nowhere to lead.
    if (goesOn && m_isDying && !m_isDestroyed) {
        game->MainCameraController()->StopContinuousScreenShake(this);
        m_isDestroyed = true;
        LeadOn();
    }
    OrvikBehaviour::WhenDestroyed();
}

void HelicopterDeathController::OnBossDeath(Vector2) {
    // Set before anything else, so that WhenDestroyed opens the way even if the helicopter goes
    // during the speech.
    m_isDying = true;
    GameManager::Instance()->StartRoutine(HandleBossDeath(this));
    // Held until HandleBigExplosionsCR ends it under the same owner, so the volume stays low
    // during the speech.
    HeldSound::Begin(this, "Play_State_Volume_Lower_01");
}

FreeRoutine HelicopterDeathController::HandleBossDeath(Ref<HelicopterDeathController> self) {
    constexpr float kKillCamTime = 6, kSpeechTime = 4;
    self->aiAnimator()->PlayUntilCancelled("death", true);
    self->healthHaver()->OverrideKillCamTime = kKillCamTime;
    co_await self->GetComponent<VoiceOverer>()->HandlePlayerWonVO(kSpeechTime);
    // It may have been taken away during the speech; WhenDestroyed has then led on in its place.
    if (!self) co_return;
    // A routine of the game manager would go on into the next level, while the explosions belong
    // to this one.
    Dungeon* floor = GameManager::Instance()->Dungeon();  // with which all of this ends
    floor->StartRoutine(HandleLittleExplosionsCR(self));
    floor->StartRoutine(HandleBigExplosionsCR(self));
    floor->StartRoutine(SinkCR(self));
    Audio::Post("Play_boss_helicopter_death_01", self->gameObject());
}

// On its wings or, mostly, on its body.
Vector2 HelicopterDeathController::RandomExplosionPos() const {
    struct Part {
        Vector2 min, max;
    };
    constexpr Part kLeftWing{{0.75f, 4.625f}, {3.875f, 5.25f}}, kRightWing{{5.625f, 4.625f}, {8.75f, 5.25f}},
        kBody{{3.875f, 2}, {5.625f, 8.375f}};
    // One number stands for each wing and all the others for the body. With the helicopter at (10,
    // 20), a blast on the left wing falls between (10.75, 24.625) and (13.875, 25.25).
    const int part = Random::Range(0, 8);
    const Part& place = part == 0 ? kLeftWing : part == 1 ? kRightWing : kBody;
    return Vector2(transform()->Position()) + OrvikUtility::RandomVector2(place.min, place.max);
}

FreeRoutine HelicopterDeathController::HandleLittleExplosionsCR(Ref<HelicopterDeathController> self) {
    for (int i = 0; i < self->explosionCount; ++i) {
        // Like the big blasts, each is told how long its series still lasts: by default 3.5
        // seconds for the first and 0.1 for the last.
        ExplodeOnBoss(*self, self->explosionVfx, self->RandomExplosionPos(),
                      self->explosionMidDelay * static_cast<float>(self->explosionCount - i));
        co_await Seconds(self->explosionMidDelay);
        // End sets m_isDestroyed while the object may still exist, so the reference alone wouldn't
        // stop the blasts in time.
        if (!self || self->m_isDestroyed) co_return;
    }
}

// They end together with the small ones.
FreeRoutine HelicopterDeathController::HandleBigExplosionsCR(Ref<HelicopterDeathController> self) {
    constexpr float kHeight = 0.8f, kSpread = 0.5f;
    CameraController* camera = GameManager::Instance()->MainCameraController();
    camera->DoContinuousScreenShake(self->screenShake, self);
    HeldSound::End(self, "Play_State_Volume_Lower_01", "Stop_State_Volume_Lower_01");
    // The lead of the small series over the big one: by default 0.1 * 35 - 0.2 * 10 = 1.5 seconds.
    // Ten big blasts then take the other 2 seconds, up to 3.5.
    co_await Seconds(self->explosionMidDelay * static_cast<float>(self->explosionCount) -
                     self->bigExplosionMidDelay * static_cast<float>(self->bigExplosionCount));
    for (int i = 0; self && i < self->bigExplosionCount; ++i) {
        ExplodeOnBoss(*self, self->bigExplosionVfx, self->RandomExplosionPos(),
                      self->bigExplosionMidDelay * static_cast<float>(self->bigExplosionCount - i),
                      kHeight + Random::Range(0.0f, kSpread));
        co_await Seconds(self->bigExplosionMidDelay);
    }
    // Stands outside the check of self, because the shaking was begun by this routine and must
    // stop even if the loop ended early.
    camera->StopContinuousScreenShake(self);
    if (self) self->End();
}

void HelicopterDeathController::End() {
    SoundLastBlast(*this);
    // Held under the intro doer, as it was there that the 0.75 of the fight was held; 1 takes the
    // place of that value.
    GameManager::Instance()->MainCameraController()->HoldZoom(GetComponent<HelicopterIntroDoer>(), 1);
    LaunchDebris();
    aiActor()->StealthDeath = true;
    // Stops the small explosions and the sinking, and tells WhenDestroyed that the rest is done.
    // It has to come before EndBoss, whose callback destroys the helicopter.
    m_isDestroyed = true;
    LeadOn();
    EndBoss(*healthHaver(), [helicopter = Ref(gameObject())] {
        if (helicopter) helicopter->Destroy();
    });
}

// Down the pits, but for a rush of bosses, which has floors of its own.
void HelicopterDeathController::LeadOn() const {
    using GameMode = GameManager::GameMode;
    GameManager* game = GameManager::Instance();
    const GameMode mode = game->CurrentGameMode();
    if (mode != GameMode::BOSSRUSH && mode != GameMode::SUPERBOSSRUSH) {
        RunKeeper* keeper = RunKeeper::OfFloor();
        // Without a keeper the pits are opened directly; with one, the victory is noted first and
        // the keeper leads down.
        if (!keeper) return LeadDownPits();
        keeper->NoteVictory(aiActor()->parentRoom);
        return keeper->LeadDownPits();
    }
    // Takes back what HelicopterIntroDoer::PlayerWalkedIn set, so the players can leave through
    // the doors.
    aiActor()->parentRoom->CompletelyPreventLeaving = false;
    aiActor()->parentRoom->UnsealRoom(true);
}

void HelicopterDeathController::LaunchDebris() const {
    constexpr float kEitherSide = -1;  // 90 degrees, and 45 to one side
    constexpr float kDirections[] = {150, 30, kEitherSide, kEitherSide, 75, 105, kEitherSide, 135, 45};
    const auto launchers = gameObject()->GetComponentsInChildren<ExplosionDebrisLauncher>();
    // Launchers and directions are matched by their order among the children, so a new order
    // changes where the parts fly. Launchers beyond the ninth stay unused, and fewer than nine are
    // fine.
    for (size_t i = 0; i < std::min(launchers.size(), std::size(kDirections)); ++i) {
        // The mark stands for 90 + 45 = 135 or 90 - 45 = 45, drawn anew for each such launcher.
        const float angle = kDirections[i] == kEitherSide ? 90 + 45.0f * static_cast<float>(OrvikUtility::RandomSign())
                                                          : kDirections[i];
        launchers[i]->Launch(OrvikMathCollege::DegreesToVector(angle));
    }
}

// Its shadow stays where it is.
FreeRoutine HelicopterDeathController::SinkCR(Ref<HelicopterDeathController> self) {
    constexpr Vector2 kVelocity(0, -0.4f);
    while (self && !self->m_isDestroyed && self->specRigidbody() && self->aiActor()->ShadowObject) {
        // Set again each frame, so nothing else that changes the velocity halts the descent for
        // long.
        self->specRigidbody()->Velocity = kVelocity;
        Transform* shadow = self->aiActor()->ShadowObject->transform();
        // Moves against the body by the same amount: in one second the helicopter sinks 0.4 and
        // the shadow rises 0.4 within it, which cancels out.
        shadow->SetLocalPosition(shadow->LocalPosition() - Vector3(kVelocity * OrvikTime::DeltaTime()));
        co_await NextFrame();
    }
}

void HelicopterDeathController::LeadDownPits() { GameManager::Instance()->StartRoutine(HandleFlightPitfall()); }

// Who flies must go down, too.
FreeRoutine HelicopterDeathController::HandleFlightPitfall() {
    constexpr float kTimeToSeeIt = 1;
    GameManager* game = GameManager::Instance();
    // True for a living flier in a boss room with a pit right below. Those on foot fall by
    // themselves, and a flier over solid floor is left alone until he crosses a pit.
    auto mustFall = [game](const PlayerController* player) {
        const RoomHandler* room = player && player->IsFlying() && !player->IsGhost ? player->CurrentRoom() : nullptr;
        return room && room->area->PrototypeRoomCategory == PrototypeDungeonRoomRoomCategory::BOSS &&
               game->Dungeon()->CellSupportsFalling(player->CenterPosition());
    };
    co_await NextFrame();
    // Has no end of its own: it runs each frame until a level is generated or loaded, so it also
    // catches fliers who reach a pit late.
    for (float elapsed = 0; !Dungeon::IsGenerating && !game->IsLoadingLevel(); co_await NextFrame()) {
        elapsed += OrvikTime::DeltaTime();
        for (PlayerController* player : game->AllPlayers()) {
            if (!player) continue;
            player->LevelToLoadOnPitfall = "tt_forge";  // a partner may have left, and come back
            // The destination is set from the first pass on, but the push waits for more than a
            // second, so nobody who hovers over a pit is dragged down before he sees it.
            if (elapsed > kTimeToSeeIt && mustFall(player)) player->ForceFall();
        }
    }
}
