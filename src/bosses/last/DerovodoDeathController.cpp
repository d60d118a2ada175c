/*
 * Plays the death of this form and the way to the next. OnBossDeath starts two routines side by
 * side: one sets off the explosions, the other whitens the screen, undoes the changes the intro
 * made to the view, runs the fall and strips the boss before Descend. Transition then drops the
 * players into the next room, points the camera at the next form and rains casings over it. The
 * routines belong to the GameManager and hold the boss by reference, so they test it after their
 * waits.
 */
#include "bosses/last/DerovodoDeathController.h"

#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "actors/HealthHaver.h"
#include "bosses/common/BossEnd.h"
#include "bosses/common/BossExplosions.h"
#include "bosses/enemies/SuperReaperController.h"
#include "bosses/last/DerovodoIntroDoer.h"
#include "bosses/last/VadedurodoDeathController.h"
#include "bosses/last/VadedurodoIntroDoer.h"
#include "bosses/last/WhiteFall.h"
#include "core/OrvikMathCollege.h"
#include "core/OrvikUtility.h"
#include "core/Over.h"
#include "core/shown/FloorMap.h"
#include "core/shown/Hud.h"
#include "dungeon/Dungeon.h"
#include "dungeon/cells/CellArea.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/audio/Audio.h"
#include "engine/math/Random.h"
#include "engine/scene/Scene.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/OrvikUtility_Sprites.h"
#include "run/GameManager.h"
#include "run/RunKeeper.h"
#include "view/Pixelator.h"
#include "view/camera/CameraController.h"
#include "world/SpawnManager.h"
#include "world/debris/DebrisObject.h"
#include "world/debris/ShellCasing.h"
#include "world/pasts/TimeTubeCreditsController.h"

CLASS(DerovodoDeathController, LastBossDeath, explosionVfx, explosionMidDelay, explosionCount, shellCasing);

static GameManager& Game() { return *GameManager::Instance(); }
// The hold is in the dungeon's name, not the boss's, so that it does not depend on him while the
// players change rooms.
static void PreventMinimap(bool value) {
    if (!FloorMap::HasInstance()) return;
    OverridableBool& isMapAway = FloorMap::Instance()->TemporarilyPreventMinimap;
    value ? isMapAway.Hold(Game().Dungeon()) : isMapAway.LetGo(Game().Dungeon());
}

void DerovodoDeathController::TakeOver() {
    m_vadedurodo = FindFirst<VadedurodoDeathController>(true);
    ResetBefore(m_vadedurodo);
    healthHaver()->OverrideKillCamTime = 3.5f;
}

void DerovodoDeathController::OnBossDeath(Vector2) {
    if (RunKeeper* keeper = RunKeeper::OfFloor()) keeper->NoteVictory(aiActor()->parentRoom);
    Audio::Post("Play_MUS_Dize_Transition_01", Game().gameObject());
    aiAnimator()->PlayUntilCancelled("death");
    for (const char* effect : {"double_pound", "left_pound", "right_pound"}) aiAnimator()->StopVfx(effect);
    Game().StartRoutine(OnDeathExplosionsCR(this));
    Game().StartRoutine(OnDeathCR(this));
}

FreeRoutine DerovodoDeathController::OnDeathExplosionsCR(Self self) {
    for (int i = 0; self && self->specRigidbody() && i < self->explosionCount; ++i) {
        // The second argument shrinks as the loop goes on, so that start and argument add up to
        // the same moment. With 0.3 and 10, the first blast starts at 0 with 3 seconds and the
        // last at 2.7 with 0.3, and the last sound follows at 3.
        self->ExplodeAnywhere(OrvikUtility::RandomElement(self->explosionVfx),
                              self->explosionMidDelay * static_cast<float>(self->explosionCount - i));
        co_await Seconds(self->explosionMidDelay);
    }
    if (self) SoundLastBlast(*self);
}

bool DerovodoDeathController::IsAnyPlayerFalling() {
    return std::ranges::any_of(Game().AllPlayers(), [](const Ref<PlayerController>& player) {
        // Dead players are left out, or one who died in a pit could hold up the ending.
        return player && player->healthHaver()->IsAlive() && player->IsFalling();
    });
}

Routine DerovodoDeathController::WaitWhileAnybodyFalls() {
    while (IsAnyPlayerFalling()) co_await NextFrame();
}

FreeRoutine DerovodoDeathController::OnDeathCR(Self self) {
    constexpr float kFadeTime = 0.75f, kFallTime = 3;
    EndChallenges();
    SuperReaperController::PreventShooting = true;
    co_await Seconds(2);
    // Falls are waited out before the players are held, so that no one is caught halfway into a
    // pit.
    co_await WaitWhileAnybodyFalls();
    if (!self) co_return;
    HoldPlayers();  // nobody sees where he goes, and whoever's time runs only as he does would stay for minutes
    Pixelator::Instance()->FadeToColor(kFadeTime, Color::White());
    PreventMinimap(true);
    Hud::Hide();
    co_await Seconds(kFadeTime);
    if (!self) co_return;
    // The camera and the pits change back only now, when the fade has had its full time and the
    // white hides the jump. The intro doer must sit on the same object as this controller.
    auto* intro = self->GetComponent<DerovodoIntroDoer>();
    intro->ModifyCamera(false);
    intro->BlockPitTiles(false);
    Game().MainCameraController()->SetZoomScaleImmediate();
    {
        // The braces end the fall's life before the boss is stripped. The callback reports whether
        // the boss still exists.
        WhiteFall fall(self->shellCasing);
        co_await Over(kFallTime, [&](float part) { return fall.MoveTo(part), bool(self); });
    }
    if (!self) co_return;

    StripBoss(*self);
    PreventMinimap(true);
    self->SuppressChallenges();
    co_await WaitWhileAnybodyFalls();
    co_await Seconds(0.1f);
    if (self) co_await self->Descend();
    if (self) self->gameObject()->Destroy();
}

OrvikBehaviour* DerovodoDeathController::NextForm() const { return m_vadedurodo; }

Routine DerovodoDeathController::Transition() {
    constexpr Vector2 kLanding(0, -5), kAbove(0, 10);
    constexpr int kCasings = 150;
    constexpr float kSpread = 5;
    // The object may be destroyed during any wait below, so a reference is tested where a bare
    // this could not be.
    Self self = this;
    TimeTubeCreditsController::AcquireTunnelInstanceInAdvance();
    TimeTubeCreditsController::AcquirePastDioramaInAdvance();
    HoldPlayers();
    co_await NextFrame();
    if (!self) co_return;
    CameraController* camera = Game().MainCameraController();
    // The landing is five units below the room's centre: a centre of (20, 30) gives (20, 25).
    if (const RoomHandler* room = FindRoom("DizeRoom03")) DropPlayers(room->area->UnitCenter() + kLanding, 0.5f);
    if (auto* intro = m_vadedurodo ? m_vadedurodo->GetComponent<VadedurodoIntroDoer>() : nullptr)
        intro->ModifyWorld(true);
    camera->SetManualControl(this, true, false);
    if (std::optional<Vector2> center = CenterOf(m_vadedurodo)) camera->OverridePosition = *center;
    Pixelator::Instance()->FadeToColor(1, Color::White(), true);
    co_await Seconds(0.4f);
    // The casings are placed around the next form, so it has to exist as well.
    if (!self || !m_vadedurodo) co_return;
    for (int i = 0; i < kCasings; ++i) {
        // The circle is stretched to an ellipse, 10 units to each side and 5 up and down. With
        // kAbove, casings start between 5 and 15 units above the boss's centre.
        const Vector2 place = Random::InsideUnitCircle();
        SpawnShellCasingAtPosition(m_vadedurodo->specRigidbody()->UnitCenter() + kAbove +
                                   Vector2(place.x * 2, place.y) * kSpread);
    }
    co_await Seconds(2);
    PreventMinimap(false);
}

void DerovodoDeathController::SpawnShellCasingAtPosition(Vector3 position) const {
    if (!shellCasing) return;
    // -90 is straight down, so casings fly downwards with up to 10 degrees of slant. At -80 and
    // full length the push is about (0.17, -0.98), and z adds 1 to 2.5 of lift.
    const float angle = Random::Range(-100.0f, -80.0f);
    GameObject* casing = SpawnManager::SpawnDebris(shellCasing, position, Quaternion::Euler(0, 0, angle));
    if (auto* shell = casing->GetComponent<ShellCasing>()) shell->Trigger();
    auto* debris = casing->GetComponent<DebrisObject>();
    if (!debris) return;
    Vector3 force = OrvikMathCollege::DegreesToVector(angle, Random::Range(0.5f, 1.0f));
    force.z = 1 + Random::Value() * 1.5f;
    debris->Trigger(force, Random::Range(8.0f, 10.0f));
}
