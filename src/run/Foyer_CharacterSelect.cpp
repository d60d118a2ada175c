/*
 * Takes the player from the row of characters in the hall to a hero under his control.
 * SetUpCharacterCallbacks removes those whose prerequisites aren't fulfilled and ties the rest to
 * the hall's events; HeroAtHand proposes somebody for a player who doesn't choose.
 * OnSelectedCharacter moves the camera, creates the player, makes him primary and calls
 * PlayerCharacterChanged, which tells first the listeners in the hall and then the other peer. The
 * steps of that routine depend on their order, and after a wait the player may be gone.
 */
#include "core/GameWindows.h"
#include "core/Over.h"
#include "core/Vector3Extensions.h"
#include "dungeon/Dungeon.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/gfx/Material.h"
#include "engine/gfx/Renderer.h"
#include "engine/gfx/Shader.h"
#include "engine/math/Mathf.h"
#include "engine/net/Network.h"
#include "engine/scene/Scene.h"
#include "net/GameNetPortal.h"
#include "net/NetProcessMgr.h"
#include "physics/PhysicsEngine.h"
#include "player/PlayerController.h"
#include "render/ShaderCache.h"
#include "render/spkBaseSprite.h"
#include "run/Foyer.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "run/OrvikResources.h"
#include "run/PlayerManager.h"
#include "run/ReturnToSession.h"
#include "run/SecondPlayer.h"
#include "text/actions/SetExoticPlayerFlag.h"
#include "view/Pixelator.h"
#include "view/camera/CameraController.h"
#include "world/FoyerCharacterSelectFlag.h"

// How the player chooses whom to play, and who comes of it.

static GameManager& Game() { return *GameManager::Instance(); }

// --- The characters in the hall ---

static std::vector<FoyerCharacterSelectFlag*> CharactersFromLeft() {
    std::vector<FoyerCharacterSelectFlag*> characters = FindAll<FoyerCharacterSelectFlag>();
    // The sort is stable, so characters at the same x stay in the order in which they were found.
    std::ranges::stable_sort(characters, {},
                             [](const auto* character) { return character->transform()->Position().x; });
    return characters;
}

std::vector<FoyerCharacterSelectFlag*> Foyer::SetUpCharacterCallbacks() {
    std::vector<FoyerCharacterSelectFlag*> characters = CharactersFromLeft();
    // The loop works on references: a destroyed character becomes null in its place, and the nulls
    // are erased afterwards, since erasing within the loop would upset it.
    for (FoyerCharacterSelectFlag*& character : characters) {
        OnCoopModeChanged.Add<&FoyerCharacterSelectFlag::OnCoopChangedCallback>(character);
        if (!character->PrerequisitesFulfilled()) {
            character->gameObject()->Destroy();
            character = nullptr;
            continue;
        }
        OnPlayerCharacterChanged.Add<&FoyerCharacterSelectFlag::OnSelectedCharacterCallback>(character);
        character->sprite()->SetUsesOverrideMaterial(true);
        character->GetComponent<Renderer>()->OwnMaterial()->shader =
            ShaderCache::Acquire("Orvik/LitSpkCustomFalloffTiltedCutout");
    }
    std::erase(characters, nullptr);
    return characters;
}

static bool IsFree(const FoyerCharacterSelectFlag& character) {
    const GameNetPortal* portal = GameNetPortal::Instance();
    // Without a portal or a net there is no remote player to ask about, and the last test passes.
    const NetProcessMgr* net = portal ? portal->NetProcessMgr.Get() : nullptr;
    return !character.IsCoopCharacter && character.Price() == 0 && character.CanBeSelected() &&
           !(net && net->IsUsedByRemotePlayer(character.CharacterPrefabPath));
}

std::string Foyer::HeroAtHand() const {
    const FoyerCharacterSelectFlag* current = CurrentSelectedCharacterFlag;
    if (!IsWaitingSelect || !current) return "";
    // Whoever returns to a session goes first and isn't tested for being free. Then comes the
    // current character, then the leftmost free one: if the current one is taken, the one at x 2
    // has a price and the one at x 5 is free, the last is named.
    if (const std::string hero = ReturnToSession::HeroWhoReturns(); !hero.empty()) return hero;
    if (IsFree(*current)) return current->CharacterPrefabPath;
    for (const FoyerCharacterSelectFlag* character : CharactersFromLeft())
        if (IsFree(*character)) return character->CharacterPrefabPath;
    return "";
}

void Foyer::DisableActiveCharacterSelectCharacter() {
    // Calls the characters directly instead of raising OnPlayerCharacterChanged, so the tutorial
    // blocker and other listeners hear nothing.
    for (FoyerCharacterSelectFlag* character : CharactersFromLeft())
        if (!character->IsCoopCharacter && character->PrerequisitesFulfilled())
            character->OnSelectedCharacterCallback(Game().PrimaryPlayer());
}

// --- The choice ---

void Foyer::ShowEntrance() {
    RoomHandler* entrance = Game().Dungeon()->data->Entrance;
    entrance->SetVisibility(RoomHandler::VisibilityStatus::CURRENT);
    if (Pixelator* picture = Pixelator::Instance())
        picture->ProcessOcclusionChange(IntVector2::Zero(), 1, entrance, false);
}

namespace {
// Also when the hall is left meanwhile.
struct OnItsWay {
    OnItsWay() { Foyer::IsCurrentlyPlayingCharacterSelect = true; }
    ~OnItsWay() { Foyer::IsCurrentlyPlayingCharacterSelect = false; }
    // A copy that went out of scope would clear the flag while the first is still on its way.
    OnItsWay(const OnItsWay&) = delete;
};
}  // namespace

Routine Foyer::OnSelectedCharacter(float delayTime, std::string characterPrefabPath, Vector3 bornPos) {
    constexpr float kRecoverySpeed = 3, kInputDelay = 0.33f;
    std::optional<OnItsWay> way(std::in_place);
    CameraController* camera = Game().MainCameraController();
    camera->OverrideRecoverySpeed = kRecoverySpeed;
    GameWindows::Close(UIWindowId::TempPausePanel);
    const Vector2 start = XY(camera->OverridePosition);
    co_await Over(delayTime, InvariantTime, [&](float part) {
        // Slow at both ends: after a quarter of the time SmoothStep gives about 0.156, so a camera
        // that goes from x 0 to x 16 is at 2.5.
        const float way = Mathf::SmoothStep(0, 1, part);
        camera->OverridePosition = start + (XY(bornPos) - start) * way;
    });

    // The prefab is set just for the start of the session, which comes before there is a player,
    // and is cleared right after. The player himself is made from the path.
    GameManager::SetPlayerPrefabForNewGame(OrvikResources::Load(characterPrefabPath));
    GameStatsManager::Instance()->BeginNewSession(
        GameManager::PlayerPrefabForNewGame()->GetComponent<PlayerController>());
    GameManager::SetPlayerPrefabForNewGame(nullptr);
    Ref<PlayerController> player =
        GameManager::PlayerManager->CreatePlayer(characterPrefabPath, bornPos, Network::LocalClientId(), -1);
    // He has to be primary before PlayerCharacterChanged: for anyone else,
    // NotifyServerCreatePlayer sends nothing.
    player->PlayerIDX = 0;
    Game().SetPrimaryPlayer(player);
    PlayerCharacterChanged(player, false);

    // Ended by hand, so that whoever hears OnHeroArrived no longer finds him on his way.
    way.reset();
    Game().IsSelectingCharacter = false;
    camera->OverrideRecoverySpeed = kRecoverySpeed;
    camera->SetManualControl(this, false);
    StartRoutine(HandleInputDelay(player, kInputDelay));
    OnHeroArrived(this);
    co_await NextFrame();
    if (player && player->specRigidbody())
        PhysicsEngine::Instance()->RegisterOverlappingGhostCollisionExceptions(player->specRigidbody());
    if (GameNetPortal::IsViceClient()) SetExoticPlayerFlag::AskForGunGame();
    if (player) StartRoutine(SecondPlayer::ComeBack(player));
}

void Foyer::PlayerCharacterChanged(PlayerController* newCharacter, bool isSwap) {
    OnPlayerCharacterChanged(newCharacter);
    NotifyServerCreatePlayer(newCharacter, isSwap);
}

void Foyer::NotifyServerCreatePlayer(PlayerController* player, bool isSwap) {
    NetProcessMgr* net = GameNetPortal::Instance() ? GameNetPortal::Instance()->NetProcessMgr.Get() : nullptr;
    if (!net || !player->IsPrimaryPlayer()) return;
    // On a swap the old player is withdrawn before the new one is announced; the other order would
    // have the despawn follow the new spawn.
    if (isSwap) net->SendDespawnPlayer();
    net->SendSpawnPlayer(player, Game().GetCurrentSceneId(), player->transform()->Position(),
                         player->CharacterPrefabPath, player->randomStartingEquipmentSeed);
}

Routine Foyer::HandleInputDelay(Ref<PlayerController> player, float seconds) {
    static constexpr const char* kReason = "extra foyer delay";
    // Setting and clearing have to name the same reason, hence the shared constant.
    player->SetInputOverride(kReason);
    co_await Seconds(seconds);
    if (player) player->ClearInputOverride(kReason);
}
