/*
 * Handles the death of the first form in three ways, chosen in OnBossDeath. A single boss dies, is
 * stripped, and the players are dragged down to the next form by DragDown and Transition. The
 * first of a pair is merely stripped, as its twin fights on. The last of a pair gets the final
 * ending, with two explosion routines side by side, then the credits and the victory page. LeadOn
 * enters at DragDown without a death. The routines run on the GameManager and test their reference
 * to the boss after waits.
 */
#include "bosses/last/DizeDeathController.h"

#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "actors/HealthHaver.h"
#include "bosses/common/BossEnd.h"
#include "bosses/common/BossExplosions.h"
#include "bosses/enemies/SuperReaperController.h"
#include "bosses/last/DerovodoDeathController.h"
#include "bosses/last/DerovodoIntroDoer.h"
#include "bosses/last/DizeIntroDoer.h"
#include "bosses/pasts/PastEnding.h"
#include "core/Over.h"
#include "core/shown/Book.h"
#include "dungeon/cells/CellArea.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/audio/Audio.h"
#include "engine/gfx/Renderer.h"
#include "engine/math/Mathf.h"
#include "engine/scene/Scene.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/Helplessness.h"
#include "player/PlayerController.h"
#include "render/spkBaseSprite.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "run/RunEvents.h"
#include "run/RunKeeper.h"
#include "run/TombrelFlags.h"
#include "view/Pixelator.h"
#include "view/camera/CameraController.h"
#include "world/effects/GlobalSparksDoer.h"
#include "world/elevators/HellDraggerArbitrary.h"

CLASS(DizeDeathController, LastBossDeath, HellDragVFX, hellDragScreenShake, dualDizeShake1, dualDizeShake2,
      explosionVfx, explosionMidDelay, explosionCount, bigExplosionVfx, bigExplosionMidDelay, bigExplosionCount);

static GameManager& Game() { return *GameManager::Instance(); }

void DizeDeathController::TakeOver() {
    m_derovodo = FindFirst<DerovodoDeathController>(true);
    ResetBefore(m_derovodo);
}

// Looks for another living boss in the room; itself, subbosses and the dead do not count. Without
// a twin the answer is also true, so OnBossDeath asks for DoubleDize as well.
bool DizeDeathController::IsLastOfPair() const {
    return std::ranges::none_of(
        aiActor()->parentRoom->GetActiveEnemies(RoomHandler::ActiveEnemyType::All), [this](const Ref<AIActor>& enemy) {
            const HealthHaver* health = enemy ? enemy->healthHaver() : nullptr;
            return enemy != aiActor() && health && health->IsBoss() && !health->IsSubboss() && health->IsAlive();
        });
}

void DizeDeathController::OnBossDeath(Vector2) {
    // Settled before anything else, since the records, the music and the choice of routine below
    // depend on it.
    IsDoubleFinalDeath = DizeIntroDoer::DoubleDize && IsLastOfPair();
    if (RunKeeper* keeper = RunKeeper::OfFloor()) {
        if (IsDoubleFinalDeath) keeper->BeginLastFight();
        if (!DizeIntroDoer::DoubleDize) keeper->NoteVictory(aiActor()->parentRoom);
    }
    // Silent for the first of a pair, whose twin is still fighting.
    if (!DizeIntroDoer::DoubleDize || IsDoubleFinalDeath)
        Audio::Post("Play_MUS_Dize_Transition_01", Game().gameObject());
    if (!IsDoubleFinalDeath) {
        aiAnimator()->PlayUntilCancelled("death", true);
        Game().StartRoutine(HandlePostDeathCR(this));
        return;
    }
    aiAnimator()->PlayUntilCancelled("death_real", true);
    healthHaver()->OverrideKillCamTime = 11.5f;
    Game().StartRoutine(HandleDoubleDizePostDeathCR(this));
    Game().StartRoutine(HandleDoubleDizeExtraExplosionsCR(this));
}

// --- Down to the second form ---

FreeRoutine DizeDeathController::HandlePostDeathCR(Self self) {
    EndChallenges();
    // With a shadow sprite this lasts as long as the death animation, so the boss is hidden only
    // when that has played.
    co_await FadeShadow(self);
    if (!self) co_return;
    SoundLastBlast(*self);
    self->renderer()->SetEnabled(false);
    StripBoss(*self);
    // For the first of a pair it ends here: dragging the players off would take them out of the
    // twin's fight.
    if (!DizeIntroDoer::DoubleDize) Game().StartRoutine(DragDown(self));
}

OrvikBehaviour* DizeDeathController::NextForm() const {
    // Searches again if TakeOver has stored nothing or the stored one is gone.
    return m_derovodo ? m_derovodo.Get() : FindFirst<DerovodoDeathController>(true);
}

void DizeDeathController::LeadOn() { Game().StartRoutine(DragDown(this)); }

// Nobody likes to wait in an empty room.
FreeRoutine DizeDeathController::DragDown(Self self) {
    co_await Seconds(0.5f);
    if (!self) co_return;
    CameraController* camera = Game().MainCameraController();
    camera->DoContinuousScreenShake(self->hellDragScreenShake, self);
    co_await Seconds(0.7f);
    SuperReaperController::PreventShooting = true;
    if (!self) co_return;
    std::vector<Ref<GameObject>> grabbers;
    for (PlayerController* player : Game().AllPlayers()) {
        if (!player || player->healthHaver()->IsDead()) continue;
        // The hold is taken before the effect is looked for, so players are helpless even where
        // there is no HellDragVFX.
        IsHelpless(*player).Hold(self.Get());
        if (!self->HellDragVFX) continue;
        grabbers.emplace_back(GameObject::Instantiate(self->HellDragVFX));
        grabbers.back()->GetComponent<HellDraggerArbitrary>()->Do(player);
    }
    co_await Seconds(0.8f);
    if (!self) co_return;
    // The shake has run for 1.5 seconds by now: 0.7 before the grabbers appear and 0.8 with them.
    camera->StopContinuousScreenShake(self);
    co_await Seconds(0.3f);
    if (!self) co_return;
    self->SuppressChallenges();
    Pixelator::Instance()->FadeToBlack(0.1f);
    co_await Seconds(0.1f);
    if (!self) co_return;
    // Removed after the 0.1 second fade, so that nobody sees the grabbers vanish.
    for (GameObject* grabber : grabbers)
        if (grabber) grabber->Destroy();
    co_await self->Descend();
    if (self) self->gameObject()->Destroy();
}

Routine DizeDeathController::FadeShadow(Self self) {
    constexpr float kEmbersUntil = 0.4f;
    const GameObject* shadow = self->aiActor()->ShadowObject;
    Ref<spkBaseSprite> picture = shadow ? shadow->GetComponent<spkBaseSprite>() : nullptr;
    if (!picture) co_return;
    const auto setAlpha = [&](float alpha) {
        Color color = picture->color();
        color.a = alpha;
        picture->SetColor(color);
    };
    while (self && picture && self->aiAnimator()->IsPlaying("death")) {
        const float progress = self->aiAnimator()->CurrentClipProgress();
        // The shadow fades in step with the clip: a quarter of the way through, its alpha is 0.75.
        setAlpha(1 - progress);
        if (progress < kEmbersUntil) {
            const Vector3 middle = self->aiActor()->CenterPosition();
            // About 200 embers a second, in a box reaching one unit from the boss's centre. A
            // frame of 1/60 second gives 3.33, cut to 3.
            GlobalSparksDoer::DoRandomParticleBurst(static_cast<int>(Time::DeltaTime() * 200), middle - Vector3(1, 1),
                                                    middle + Vector3(1, 1), Vector3(0, 1, 0), 90, 0.75f, {}, {}, {},
                                                    GlobalSparksDoer::SparksType::EMBERS_SWIRLING);
        }
        co_await NextFrame();
    }
    // The last frame seen in the loop may fall short of the clip's end and leave a faint shadow.
    if (picture) setAlpha(0);
}

// The camera comes down with the players.
Routine DizeDeathController::Transition() {
    constexpr float kGlide = 1.4f, kAbove = 4;
    constexpr Vector2 kLanding(19.5f, 5);
    Ref<DizeDeathController> self = this;
    CameraController* camera = Game().MainCameraController();
    // The view is set up before the players arrive. When the next intro asks for the same in
    // OverrideOutroPosition, ModifyCamera finds it done and returns.
    if (auto* next = NextForm() ? NextForm()->GetComponent<DerovodoIntroDoer>() : nullptr) next->ModifyCamera(true);
    camera->SetZoomScaleImmediate();
    HoldPlayers();
    // Measured from the room's bottom left corner: a corner at (100, 50) gives a landing at
    // (119.5, 55).
    if (const RoomHandler* room = FindRoom("DizeRoom02")) DropPlayers(room->area->UnitBottomLeft() + kLanding, kGlide);
    const std::optional<Vector2> ideal = CenterOf(NextForm());
    const auto lookAbove = [&](float height) {
        // With no next form to look at, the override position is left as it was.
        if (ideal) camera->OverridePosition = *ideal + Vector2(0, height);
    };
    camera->SetManualControl(this, true, false);
    lookAbove(kAbove);
    Pixelator::Instance()->FadeToBlack(0.5f, true);
    // Uses the same 1.4 seconds as the players' drop. The camera starts 4 units above the next
    // form, is 2 above at half time and ends level with it.
    co_await Over(kGlide, [&](float part) { lookAbove(Mathf::SmoothStep(kAbove, 0, part)); });
    if (self) co_await Seconds(0.3f);
}

// --- The end of the pair ---

static constexpr float kPause = 1;  // between all explosions and the last blast

FreeRoutine DizeDeathController::HandleDoubleDizePostDeathCR(Self self) {
    GameStatsManager* stats = GameStatsManager::Instance();
    CameraController* camera = Game().MainCameraController();
    SuperReaperController::PreventShooting = true;
    // The flags and the victory are recorded before the first wait, so they do not depend on the
    // boss lasting through the scene.
    stats->SetFlag(TombrelFlags::ZORUVEZADE_PAST_KILLED, true);
    stats->SetFlag(TombrelFlags::ZORUVEZADE_UNLOCKED, true);
    Book::RecordVictory();
    camera->DoContinuousScreenShake(self->dualDizeShake1, self);
    // Waits so that the small and the big explosions end together. With 40 small ones at 0.2 and 8
    // big ones at 0.5, the small take 8 seconds and the big 4, so the big begin after 4. The small
    // series must be the longer.
    co_await Seconds(self->explosionMidDelay * self->explosionCount -
                     self->bigExplosionMidDelay * self->bigExplosionCount);
    if (!self) co_return;
    camera->StopContinuousScreenShake(self);
    camera->DoContinuousScreenShake(self->dualDizeShake2, self);
    for (int i = 0; i < self->bigExplosionCount; ++i) {
        self->ExplodeAnywhere(self->bigExplosionVfx, kPause);
        co_await Seconds(self->bigExplosionMidDelay);
        if (!self) co_return;
    }
    PastEnding::LeaveKillCam();
    co_await Seconds(kPause);
    if (!self) co_return;

    // Read now because the credits need it after RemoveBoss, when the boss can no longer be asked.
    const Vector2 center = self->aiAnimator()->sprite()->WorldCenter();
    PastEnding::Blast(*self, self->bigExplosionVfx, self->specRigidbody()->HitboxPixelCollider()->UnitCenter());
    co_await Seconds(0.15f);
    if (!self) co_return;
    camera->StopContinuousScreenShake(self);
    PastEnding::RemoveBoss(*self);
    PastEnding::Flash();
    co_await Seconds(0.15f);
    // From here on the scene uses nothing of the boss, so his reference is not tested again.
    co_await PastEnding::RollCredits(center);
    co_await PastEnding::DelayBeforeNight();
    co_await PastEnding::SinkIsland();
    PastEnding::OpenVictoryPage();
    RunEvents::EndedWell(GoodEnding::LastWon);
}

FreeRoutine DizeDeathController::HandleDoubleDizeExtraExplosionsCR(Self self) {
    // Runs beside HandleDoubleDizePostDeathCR and ends quietly if the boss or his rigidbody goes;
    // its length, count times delay, is what that routine reckons with.
    for (int i = 0; self && self->specRigidbody() && i < self->explosionCount; ++i) {
        self->ExplodeAnywhere(self->explosionVfx, kPause);
        co_await Seconds(self->explosionMidDelay);
    }
}
