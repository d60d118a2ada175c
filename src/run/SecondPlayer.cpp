/*
 * Adds a second player beside the first on one machine and takes him out again. Join and ComeBack
 * switch the mode, hand out the devices and end in Enter, which creates the hero if there is none
 * and introduces him. Leave undoes this and lets the hub wait again; GoHome ends it during a run,
 * where the one who stays becomes the first player and the run is saved. WaitInHub notes in
 * s_waiting who had which device, PadInChoice reads that, and ComeBack uses it for one return.
 */
#include "run/SecondPlayer.h"

#include "actors/HealthHaver.h"
#include "combat/guns/Gun.h"
#include "combat/guns/GunInventory.h"
#include "combat/modifiers/MimicGunController.h"
#include "core/shown/HeroNotice.h"
#include "core/shown/PlayerSignals.h"
#include "engine/input/InputDevice.h"
#include "engine/input/InputManager.h"
#include "engine/scene/WorldStatic.h"
#include "input/DeviceOfSecond.h"
#include "input/OrvikInput.h"
#include "items/PassiveItem.h"
#include "items/active/PlayerItem.h"
#include "items/loot/LootEngine.h"
#include "items/pickups/PileOfDarkSoulsPickup.h"
#include "net/GameNetPortal.h"
#include "physics/PhysicsEngine.h"
#include "player/HeroLife.h"
#include "player/PlayerController.h"
#include "run/DataCenterComponent.h"
#include "run/Foyer.h"
#include "run/GameManager.h"
#include "run/GameOptions.h"
#include "run/KeysLesson.h"
#include "run/OrvikResources.h"
#include "run/WhoPlays.h"
#include "view/camera/CameraController.h"
#include "world/FoyerCharacterSelectFlag.h"

namespace {
constexpr const char* kUsualHero = "PlayerCoopCultist";

// Who is about to come back, and which devices both had.
struct Waiting {
    bool isThere = false;
    Dictionary<int, int> devices;
    std::vector<Ref<InputDevice>> attached;  // a pad that was off meanwhile has another place among them
    bool hasKeys = false;                    // the first one, and not for want of a pad
};
Waiting s_waiting;
WORLD_STATIC(s_waiting);

GameManager& Game() { return *GameManager::Instance(); }

// The game type and the net mode have to fit each other, so both change here. IsAwaited needs
// DoubleStory, so SingleStory ends the waiting.
void SetMode(GameManager::GameType type, NetGameModeEnum mode) {
    Game().SetCurrentGameType(type);
    if (Game().PrimaryPlayer()) Game().PrimaryPlayer()->ReinitializeMovementRestrictors();
    if (DataCenterComponent* center = DataCenterComponent::Instance()) center->SetNetGameMode(mode);
}

void GiveDevicesBack() {
    // The stored numbers are places in the list of devices. If a pad came or went they could mean
    // another one, so all are assigned anew.
    if (s_waiting.attached != InputManager::Devices()) return OrvikInput::ReassignAllControllers();
    for (const int id : {0, 1})
        if (const int* device = s_waiting.devices.Find(id)) OrvikInput::ReassignPlayerPort(id, *device);
}
}  // namespace

bool SecondPlayer::IsAwaited() {
    const DataCenterComponent* center = DataCenterComponent::Instance();
    return GameManager::HasInstance() && Game().IsFoyer() && !GameManager::IsLocalCoop() &&
           !GameNetPortal::IsMultiplayerMode() && center && center->NetGameMode() == NetGameModeEnum::DoubleStory &&
           (Game().PrimaryPlayer() || Foyer::IsCurrentlyPlayingCharacterSelect);
}

// In the hub, where nobody has used any. Whoever comes later has his by himself.
static void CountBlanksOfFirst() {
    PlayerController* first = Game().PrimaryPlayer();
    if (first && Game().IsFoyer()) HeroLife::CountBlanks(*first);
}

PlayerController* SecondPlayer::Become(const std::string& heroPath, Vector3 place) {
    // The former second hero goes first. The new prefab is remembered because ComeBack later
    // chooses the hero by its name.
    Game().ClearSecondaryPlayer();
    GameManager::LastUsedCoopPlayerPrefab = OrvikResources::Load(heroPath);
    GameObject* object = GameObject::Instantiate(GameManager::LastUsedCoopPlayerPrefab, place);
    object->SetActive(true);
    auto* second = object->GetComponent<PlayerController>();
    Game().SetSecondaryPlayer(second);
    second->PlayerIDX = 1;
    return second;
}

// The arguments are values, since the routine may go on after its caller's have gone. The hero may
// vanish during a wait, so the Ref is tested again after each one.
static Routine Enter(std::string heroPath, Vector3 place) {
    // A second player who is there already is kept; path and place then have no effect.
    Ref<PlayerController> second = Game().SecondaryPlayer();
    if (!second) second = SecondPlayer::Become(heroPath, place);
    co_await NextFrame();
    if (!second) co_return;
    PlayerSignals::OnSecondJoined();
    CountBlanksOfFirst();
    PhysicsEngine::Instance()->RegisterOverlappingGhostCollisionExceptions(second->specRigidbody());
    if (CameraController* camera = Game().MainCameraController()) camera->ClearPlayerCache();
    if (Foyer* hub = Foyer::Instance()) {
        hub->ProcessPlayerEnteredFoyer(second);
        hub->PlayerCharacterChanged(second, false);
        hub->OnCoopModeChanged();
    }
    LootEngine::DoDefaultPurplePoof(second->CenterPosition());
    // He knows by now which hero is his.
    constexpr float kPause = 0.8f;
    co_await Seconds(kPause);
    if (!second) co_return;
    if (!KeysLesson::WasReadWith(*second)) co_await KeysLesson::Teach(second);
    if (second) HeroNotice::Announce("#T_JOINED", "#T_JOINED_AS", *second);
}

// Whoever plays beside somebody isn't online; the hub for two waits for those who want to.
Routine SecondPlayer::Join(std::string heroPath, Vector3 place, Ref<InputDevice> deviceOfFirst) {
    SetMode(GameManager::GameType::COOP_2_PLAYER, NetGameModeEnum::SingleStory);
    OrvikInput::ReassignAllControllers(deviceOfFirst);
    DeviceOfSecond::Await(deviceOfFirst);
    co_await Enter(std::move(heroPath), place);
}

void SecondPlayer::Leave() {
    Game().ClearSecondaryPlayer();
    SetMode(GameManager::GameType::SINGLE_PLAYER, NetGameModeEnum::DoubleStory);
    CountBlanksOfFirst();
    OrvikInput::ReassignAllControllers();
    if (Foyer* hub = Foyer::Instance()) hub->OnCoopModeChanged();
}

static void LayDownThings(PlayerController& player) {
    MimicGunController::FreeGunsOf(player);
    const auto isLeft = [&](const PickupObject* thing) {
        return thing && thing->CanActuallyBeDropped(&player) && !thing->PersistsOnDeath;
    };
    const auto isOwn = [&](const Gun* gun) {
        return std::ranges::count(player.startingGunIds, gun->PickupObjectId) > 0 ||
               std::ranges::count(player.startingAlternateGunIds, gun->PickupObjectId) > 0;
    };
    // The loops run over copies, since dropping takes things out of the lists they come from. Guns
    // the hero started with stay with him.
    for (const Ref<Gun>& gun : std::vector(player.inventory->AllGuns()))
        if (isLeft(gun) && !isOwn(gun)) player.ForceDropGun(gun);
    for (const Ref<PassiveItem>& item : std::vector(player.passiveItems))
        if (isLeft(item)) player.DropPassiveItem(item);
    for (const Ref<PlayerItem>& item : std::vector(player.activeItems))
        if (isLeft(item)) player.DropActiveItem(item, 4, true);
    for (const Ref<PickupObject>& item : std::vector(player.additionalItems)) player.DropPuzzleItem(item);
}

// What opens a way on this floor, and can't be laid down.
static void HandOverRest(PlayerController& leaving, PlayerController& staying) {
    // The list is emptied before the items are passed on, so none is listed for both heroes.
    for (const Ref<PickupObject>& item : std::exchange(leaving.additionalItems, {}))
        if (item) staying.AcquirePuzzleItem(item);
}

// With what the run counts for its first player.
static void BecomeFirst(PlayerController& second, PlayerController& first) {
    second.AdditionalChestSpawnChance = first.AdditionalChestSpawnChance;
    second.SetMasteryTokensCollectedThisRun(first.MasteryTokensCollectedThisRun());
    second.PastAccessible = first.PastAccessible;
    second.CharacterUsesRandomGuns = first.CharacterUsesRandomGuns;
    second.lootModData = first.lootModData;
    // 1 - id swaps 0 and 1, so each pile follows its hero to his new number.
    for (PileOfDarkSoulsPickup* pile : PileOfDarkSoulsPickup::All()) pile->TargetPlayerID = 1 - pile->TargetPlayerID;
    first.PlayerIDX = 1;
    second.PlayerIDX = 0;
    // The leaving hero takes the second place, where ClearSecondaryPlayer in GoHome then removes
    // him.
    Game().SetSecondaryPlayer(&first);
    Game().SetPrimaryPlayer(&second);
}

// The order matters: things are laid down and handed over while both heroes exist, then the one
// who stays becomes the first, the other is removed, and the run is saved with just one player. If
// the first player leaves, there must be a second, as BecomeFirst gets him without a test.
void SecondPlayer::GoHome(PlayerController* leaving) {
    LayDownThings(*leaving);
    if (PlayerController* staying = Game().GetOtherPlayer(leaving)) HandOverRest(*leaving, *staying);
    if (leaving == Game().PrimaryPlayer()) BecomeFirst(*Game().SecondaryPlayer(), *leaving);
    Game().ClearSecondaryPlayer();
    SetMode(GameManager::GameType::SINGLE_PLAYER, NetGameModeEnum::SingleStory);
    if (PlayerController* first = Game().PrimaryPlayer(); !PlaysOn(first)) {  // nobody else could bring him back
        first->IsGhost = false;
        HeroLife::GiveBack(*first);
    }
    Game().SaveMidGameData();
    Foyer::GoesOnWithRun = true;
    GameManager::LeaveToModeSelect(true, true, false);
}

void SecondPlayer::BeUsualHero() { GameManager::LastUsedCoopPlayerPrefab = OrvikResources::Load(kUsualHero); }

void SecondPlayer::WaitInHub() {
    const OrvikInput* first = OrvikInput::PlayerlessInstance();
    const bool hasUsedHis = first && first->GetLastInputType() != BindingSourceType::None;
    // The list of devices is noted along with the numbers, since these mean nothing without it.
    s_waiting = {true, GameManager::Options()->PlayerIDtoDeviceIndexMap, InputManager::Devices(), hasUsedHis};
    SetMode(GameManager::GameType::SINGLE_PLAYER, NetGameModeEnum::DoubleStory);
}

// Empties the notes too, so PadInChoice gives no answer and ComeBack does nothing.
void SecondPlayer::WaitNoLonger() { s_waiting = {}; }

// There are three answers: a pad, nullptr for the keys, or nothing where it isn't known. With two
// devices, a stored 1 means the second; with -1 or 2 no pad fits, and hasKeys decides between
// nullptr and nothing.
std::optional<InputDevice*> SecondPlayer::PadInChoice() {
    const std::vector<Ref<InputDevice>>& devices = InputManager::Devices();
    if (!s_waiting.isThere || s_waiting.attached != devices || !Game().IsSelectingCharacter || Foyer::DoMainMenu())
        return {};
    const int* own = s_waiting.devices.Find(0);
    if (own && *own >= 0 && *own < std::ssize(devices)) return devices[*own].Get();
    return s_waiting.hasKeys ? std::optional<InputDevice*>(nullptr) : std::nullopt;
}

Routine SecondPlayer::ComeBack(Ref<PlayerController> first) {
    constexpr Vector3 kBeside(1.5f, -0.5f);
    const DataCenterComponent* center = DataCenterComponent::Instance();
    // Reset at once, so one WaitInHub allows one return, even when the next test ends it. The
    // devices stay noted for GiveDevicesBack.
    const bool isWaiting = std::exchange(s_waiting.isThere, false);
    if (!isWaiting || GameNetPortal::IsMultiplayerMode() ||
        (center && center->NetGameMode() != NetGameModeEnum::DoubleStory))
        co_return;
    const GameObject* last = GameManager::LastUsedCoopPlayerPrefab;
    const auto* figure = last ? FoyerCharacterSelectFlag::Of(last->Name()) : nullptr;
    // The name of the first hero's object may be longer than that of his prefab, so it is searched
    // rather than compared. The usual hero comes when there was no last one, when the first now
    // plays him, or when he has a price.
    const bool isTaken = !last || first->Name().find(last->Name()) != std::string::npos ||
                         (figure && figure->Price() > 0);  // for which he has to ask again
    SetMode(GameManager::GameType::COOP_2_PLAYER, NetGameModeEnum::SingleStory);
    GiveDevicesBack();
    // last may be null, but then isTaken is true and its name isn't read.
    co_await Enter(isTaken ? kUsualHero : last->Name(), first->transform()->Position() + kBeside);
}
