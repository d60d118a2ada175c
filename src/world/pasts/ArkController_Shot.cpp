/*
 * Carries out the shot: Fire clears the scene, takes the gun away and sends the players on to
 * another level or to the book. In a networked game DecideTogether makes the choice and tells the
 * other machine through the two events; otherwise the credits tube plays and GoWhereShotLeads
 * chooses by the character shot and the story's progress. ResetPlayers runs before a past is
 * loaded, since it lifts the input locks set while the ark was opening.
 */
#include "actors/HealthHaver.h"
#include "core/GameObjectExtensions.h"
#include "core/GameWindows.h"
#include "core/shown/Book.h"
#include "core/shown/Hud.h"
#include "dungeon/GlobalDungeonDataValidTilesets.h"
#include "engine/gfx/Layers.h"
#include "engine/gfx/Renderer.h"
#include "input/InputManagerEx.h"
#include "net/GameNetPortal.h"
#include "net/RelayService.h"
#include "net/WorldEvent.h"
#include "player/PlayableCharacters.h"
#include "player/PlayerController.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteAnimator.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "run/RunEvents.h"
#include "run/RunFloor.h"
#include "run/TombrelFlags.h"
#include "view/Pixelator.h"
#include "world/pasts/ArkController.h"
#include "world/pasts/ClockhairController.h"
#include "world/pasts/TimeTubeCreditsController.h"

// The shot decides where everybody goes: into somebody's past, deeper down, or to the last page of the book.

using Tileset = GlobalDungeonDataValidTilesets;

// Has to spell the same key as the opening does, or the locks and hidden guns set there would
// stay.
static constexpr const char* kReason = "ark";

static GameManager& Game() { return *GameManager::Instance(); }

// The first event carries the verdict to the others, true for the shared past and false for the
// book. The second goes to the host, which does the loading.
static const WorldEvent<bool> s_pastSetting("CoopPastSetting", EventPath::ToOthers, &ArkController::CoopPastSetting);
static const WorldEvent<> s_enterPast("EnterCoopPast", EventPath::ToHost, [] { Game().LoadCustomLevel("fs_coop"); });

static void FlashWhite() {
    Pixelator::Instance()->FadeToColor(1, Color::White(), true, 0.2f);
    Pixelator::Instance()->DoRenderGBuffer = false;
}

static bool IsAcolyte(const PlayerController* player) {
    return player && player->characterIdentity == PlayableCharacters::CoopCultist;
}
// His past is a duel with his partner, who may have left the run to him.
static bool HasPastOfTwo(const PlayerController* player) { return IsAcolyte(player) && Game().GetOtherPlayer(player); }

// Unless isHellShot is set, shotPlayer has to exist, because the credits read its index. Played
// without a network this routine doesn't return: it idles until the floor is unloaded, so nothing
// that awaits it runs on in the old level.
Routine ArkController::Fire(Ref<PlayerController> interactor, Ref<ClockhairController> clockhair,
                            Ref<PlayerController> shotPlayer, bool isHellShot) {
    Log::Message("Ark=> 进入阶段3");
    clockhair->StartRoutine(clockhair, clockhair->WipeoutDistortionAndFade(0.5f));
    GameObjectExtensions::SetLayerRecursively(clockhair->gameObject(), Layers::Unoccluded);
    FlashWhite();
    clockhair->spriteAnimator()->Play("clockhair_fire");
    for (spkSpriteAnimator* hand :
         {clockhair->hourAnimator.Get(), clockhair->minuteAnimator.Get(), clockhair->secondAnimator.Get()})
        hand->GetComponent<Renderer>()->SetEnabled(false);
    co_await NextFrame();

    // Done before the ways part, so the gun and the cursor override are gone in networked and
    // local games alike.
    LetGoOfGun(interactor);
    // Two on one device go where the first one has come from. Only the acolyte has a past for both.
    if (GameManager::IsLocalCoop() && shotPlayer && !IsAcolyte(shotPlayer)) shotPlayer = Game().PrimaryPlayer();
    if (GameNetPortal::IsMultiplayerMode()) {
        co_await DecideTogether(shotPlayer);
        co_return;
    }
    Pixelator::Instance()->LerpToLetterbox(0.35f, 0.25f);
    // Has to agree with GoWhereShotLeads. An acolyte with a partner gets the short credits, as
    // does anybody else once the story is complete; an acolyte alone gets the long ones and a
    // recorded victory, and then the book.
    const bool isShort = isHellShot || (IsAcolyte(shotPlayer) ? HasPastOfTwo(shotPlayer) : CharacterStoryComplete());
    if (!isShort) Book::RecordVictory();
    Ref<TimeTubeCreditsController> tube = New<TimeTubeCreditsController>();
    co_await tube->HandleTimeTubeCredits(clockhair->sprite()->WorldCenter(), isShort, clockhair->spriteAnimator(),
                                         isHellShot ? 0 : shotPlayer->PlayerIDX);
    if (isShort) {
        Pixelator::Instance()->FadeToBlack(1);
        co_await Seconds(1);
    }
    GoWhereShotLeads(shotPlayer, isHellShot);
    InputManagerEx::AniShowTouchControl();
    while (true) co_await NextFrame();  // until this floor is gone
}

// Called by Fire and by CoopPastSetting, so both the gun and the interactor may already be
// missing.
void ArkController::LetGoOfGun(PlayerController* interactor) {
    if (m_heldPastGun) m_heldPastGun->gameObject()->Destroy();
    if (interactor) interactor->ToggleGunRenderers(true, kReason);
    Hud::CursorOverride.RemoveOverride(kReason);
}

// --- Alone ---

static void EndInBook() {
    Book::ShowEndOfRun(true);
    RunEvents::EndedWell(GoodEnding::PastShot);
}

// The order of the tests matters: the hell shot comes first, then the past for two, then the cases
// that end in the book. A lone acolyte fails the second test and is caught by the third, whatever
// the story flag says.
void ArkController::GoWhereShotLeads(const PlayerController* shotPlayer, bool isHellShot) {
    const PlayableCharacters character = shotPlayer ? shotPlayer->characterIdentity : PlayableCharacters::Pilot;
    if (isHellShot) {
        GameManager::DoMidgameSave(RunFloor::Last().tileset);
        Game().LoadCustomLevel(RunFloor::Last().dungeonSceneName);
        return;
    }
    // Null for a character without a past, which leads to the book in the last branch. The acolyte
    // and Zoruvezade need an entry, as their branches use it untested.
    const RunFloor* past = RunFloor::FindPast(character);
    if (HasPastOfTwo(shotPlayer)) {
        // Set before the reset and the load, so both already run under the rules of the shared
        // past. No midgame save is made here, unlike on the other ways into a level.
        GameManager::IsCoopPast = true;
        ResetPlayers(false);
        Game().LoadCustomLevel(past->dungeonSceneName);
        return;
    }
    if (IsAcolyte(shotPlayer) || !CharacterStoryComplete()) {
        EndInBook();
        return;
    }
    if (character == PlayableCharacters::Zoruvezade) {
        GameManager::DoMidgameSave(Tileset::FINALVREL);
        GameManager::IsZoruvezadePast = true;
        // True spares the players the factory reset, so they keep what they carry; they are still
        // made visible and unlocked.
        ResetPlayers(true);
        Game().LoadCustomLevel(past->dungeonSceneName);
    } else if (past) {
        GameManager::DoMidgameSave(Tileset::FINALVREL);
        ResetPlayers(false);
        Game().LoadCustomLevel(past->dungeonSceneName);
        GameManager::ToggleUICamera(false);
    } else {
        EndInBook();
    }
}

// Asks about the primary player, not the one who was shot. Without a primary player the story
// counts as incomplete.
bool ArkController::CharacterStoryComplete() {
    const PlayerController* player = Game().PrimaryPlayer();
    return GameStatsManager::Instance()->GetFlag(TombrelFlags::BLACKSMITH_BULLET_COMPLETE) && player &&
           player->PastAccessible;
}

void ArkController::ResetPlayers(bool isZoruvezadePast) {
    IsResettingPlayers = true;
    // Walks over a copy, so the loop holds even if a reset changes the manager's list. The dead
    // are left as they are.
    for (PlayerController* player : std::vector(Game().AllPlayers())) {
        if (!player || player->healthHaver()->IsDead()) continue;
        if (!isZoruvezadePast) {
            player->ResetToFactorySettings(true, true);
            player->CharacterUsesRandomGuns = false;
        }
        player->SetIsVisible(true);
        player->ClearInputOverride(kReason);
        player->ClearAllInputOverrides();
    }
    IsResettingPlayers = false;
}

// Differs from EndInBook in hiding the game windows and in reporting InBook instead of PastShot.
void ArkController::OpenDezavazoviv() {
    Book::ShowEndOfRun(true);
    GameWindows::SetShown(false);
    RunEvents::EndedWell(GoodEnding::InBook);
}

// --- Together ---

Routine ArkController::DecideTogether(const PlayerController* shotPlayer) {
    InputManagerEx::AniShowTouchControl();
    Log::Message("联机 回忆判定 ");
    // The shared past needs exactly two in the room. With any other number the book opens here and
    // nobody is told.
    if (RelayService::Instnace()->GetCurrentRoomPlayerCount() != 2) {
        Log::Message("联机 回忆判定 - 单人 跳结算");
        OpenDezavazoviv();
        co_return;
    }
    Log::Message("联机 回忆判定 - 双人");
    // The other machine has to hear the refusal before the book opens here, so that it opens its
    // own.
    if (!IsAcolyte(shotPlayer)) {
        s_pastSetting.Tell(false);
        Log::Message("联机 回忆判定 - 射击对象不是异教徒  跳结算");
        OpenDezavazoviv();
        co_return;
    }
    Log::Message("联机 回忆判定 - 射击对象为异教徒");
    GameManager::IsCoopPast = true;
    ResetPlayers(false);
    s_pastSetting.Tell(true);
    // Leaves a frame between the verdict and the loading, so the other side is told of the past
    // before the level is asked for.
    co_await NextFrame();
    // The host loads the level itself; a guest can only ask it to.
    if (GameNetPortal::IsHostClient()) {
        Game().LoadCustomLevel("fs_coop");
    } else {
        Log::Message("联机 回忆判定 - 通知主机，进入pvp回忆关卡");
        s_enterPast.Tell();
    }
}

// The receiving end of the verdict. It repeats what Fire did on the deciding machine: the flash,
// the gun taken away and the players reset. It also raises stopHandleClockhair for a clockhair
// scene still running here.
void ArkController::CoopPastSetting(bool enterCoopPast) {
    if (!GameNetPortal::IsMultiplayerMode()) return;
    Log::Message("[回忆关卡同步设置]");
    stopHandleClockhair = true;
    FlashWhite();
    LetGoOfGun(cachedInteractor);
    InputManagerEx::AniShowTouchControl();
    GameManager::IsCoopPast = true;
    ResetPlayers(false);
    if (!enterCoopPast) OpenDezavazoviv();
    if (cachedInteractor) cachedInteractor->ClearInputOverride(kReason);
}
