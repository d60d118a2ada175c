/*
 * Plays the boss's end itself, in two routines that start side by side on the pre-death event. One
 * sets off a row of explosions. The other holds the players' input, fades to white, gives the
 * camera back, swaps the room for its wreck, starts the next match and fades in again. Boss and
 * floor may vanish during a wait, so both routines test their references before going on.
 */
#include "bosses/rat/RazerUvevOdaDeathController.h"

#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "actors/HealthHaver.h"
#include "bosses/common/BossEnd.h"
#include "bosses/common/BossExplosions.h"
#include "bosses/enemies/SuperReaperController.h"
#include "bosses/rat/RazerUvevOdaIntroDoer.h"
#include "core/shown/FloorMap.h"
#include "core/shown/Hud.h"
#include "dungeon/Dungeon.h"
#include "engine/scene/Scene.h"
#include "modes/ChallengeManager.h"
#include "modes/PunchoutController.h"
#include "net/GameNetPortal.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "view/Pixelator.h"
#include "world/secrets/RazerUvevOdaRoomController.h"

CLASS(RazerUvevOdaDeathController, OrvikBehaviour, PunchoutMinigamePrefab, explosionVfx, explosionMidDelay,
      explosionCount);

static constexpr const char* kInputOverride = "metal gear death";

void RazerUvevOdaDeathController::WhenStarted() {
    healthHaver()->ManualDeathHandling = true;
    healthHaver()->OnPreDeath.Add<&RazerUvevOdaDeathController::OnBossDeath>(this);
    healthHaver()->OverrideKillCamTime = 3.5f;
}

void RazerUvevOdaDeathController::WhenDestroyed() {
    if (ChallengeManager::HasInstance() && std::exchange(m_challengesSuppressed, false))
        ChallengeManager::Instance()->SuppressChallengeStart = false;
    OrvikBehaviour::WhenDestroyed();
}

void RazerUvevOdaDeathController::OnBossDeath(Vector2) {
    aiAnimator()->PlayUntilCancelled("death");
    aiAnimator()->PlayVfx("death");
    // Run by the game manager, the routines don't end with the boss's own object. That is why they
    // are static and get a reference they can test.
    GameManager::Instance()->StartRoutine(OnDeathExplosionsCR(this));
    GameManager::Instance()->StartRoutine(OnDeathCR(this));
}

FreeRoutine RazerUvevOdaDeathController::OnDeathExplosionsCR(Ref<RazerUvevOdaDeathController> self) {
    constexpr float kMargin = 0.2f;
    // By default ten blasts 0.3 seconds apart, so the loop takes 3 seconds. It stops early if the
    // boss or its body is gone.
    for (int i = 0; self && self->specRigidbody() && i < self->explosionCount; ++i) {
        // The last argument is the time left until the loop ends: 3 seconds for the first of ten
        // blasts, 0.3 for the last.
        ExplodeSomewhereOnBoss(*self, self->explosionVfx, kMargin,
                               self->explosionMidDelay * static_cast<float>(self->explosionCount - i));
        co_await Seconds(self->explosionMidDelay);
    }
    if (self) SoundLastBlast(*self);
}

// Setting and clearing must use the same key, or the players would stay held.
static void HoldPlayers(bool holds) {
    for (PlayerController* player : GameManager::Instance()->AllPlayers()) {
        if (!player) continue;
        if (holds)
            player->SetInputOverride(kInputOverride);
        else
            player->ClearInputOverride(kInputOverride);
    }
}

FreeRoutine RazerUvevOdaDeathController::OnDeathCR(Ref<RazerUvevOdaDeathController> self) {
    const Ref<Dungeon> floor = GameManager::Instance()->Dungeon();
    // Copied before the first wait, while the boss is still there, so that the match can begin
    // even if he is gone by then.
    const Ref<GameObject> match = self->PunchoutMinigamePrefab;
    SuperReaperController::PreventShooting = true;
    HoldPlayers(true);
    co_await Seconds(2);
    if (!floor) co_return;
    Pixelator::Instance()->FadeToColor(0.75f, Color::White());
    // The floor is the key of this hold, and the same key lets go near the end. The returns in
    // between happen only when that floor no longer exists.
    FloorMap::Instance()->TemporarilyPreventMinimap.Hold(floor);
    Hud::Hide();
    // This peer gets its camera back three seconds before the others. The later
    // ModifyCamera(false) then finds nothing modified and returns at once.
    if (self && GameNetPortal::IsViceClient()) self->GetComponent<RazerUvevOdaIntroDoer>()->ModeiflyCameraForNet();
    co_await Seconds(3);
    if (!floor) co_return;
    if (self) self->GetComponent<RazerUvevOdaIntroDoer>()->ModifyCamera(false);
    co_await Seconds(0.75f);
    if (!floor) co_return;
    // The fade began 3.75 seconds ago and took 0.75, so the screen is white while boss, room and
    // players are changed. The fade back must come after all of this.
    if (self) StripBoss(*self);
    ShowWreck();
    if (self && self->aiActor()) self->aiActor()->ToggleRenderers(false);
    if (match) GameObject::Instantiate(match)->GetComponent<PunchoutController>()->Init();
    co_await NextFrame();
    HoldPlayers(false);
    Pixelator::Instance()->FadeToColor(1, Color::White(), true);
    co_await Seconds(1);
    if (!floor) co_return;
    FloorMap::Instance()->TemporarilyPreventMinimap.LetGo(floor);
    if (self) self->gameObject()->Destroy();
}

// The players stand to both sides of it.
void RazerUvevOdaDeathController::ShowWreck() {
    constexpr Vector2 kFirst(17.25f, 14.5f), kSecond(27.5f, 14.5f);
    auto* room = FindFirst<RazerUvevOdaRoomController>(true);
    if (!room) return;
    room->TransformToDestroyedRoom();
    GameManager* game = GameManager::Instance();
    const Vector2 corner = room->transform()->Position();
    // With the room's corner at (100, 50) the first player lands at (117.25, 64.5) and the second
    // at (127.5, 64.5). Either may be missing, and is then passed over.
    if (PlayerController* first = game->PrimaryPlayer()) first->WarpToPoint(corner + kFirst);
    if (PlayerController* second = game->SecondaryPlayer()) second->WarpToPoint(corner + kSecond);
}
