#include "net/GameSceneSyncProcess.h"

#include "actors/AIActor.h"
#include "actors/StatModifier.h"
#include "ai/AttackBehaviorGroup.h"
#include "ai/BehaviorSpeculator.h"
#include "ai/ShootBehavior.h"
#include "app/CoroutineComponent.h"
#include "app/GameEntry.h"
#include "combat/Gun.h"
#include "combat/GunInventory.h"
#include "core/Vector2Extensions.h"
#include "dungeon/Dungeon.h"
#include "dungeon/DungeonData.h"
#include "dungeon/DungeonPlaceable.h"
#include "dungeon/RoomHandler.h"
#include "engine/net/Network.h"
#include "engine/scene/Scene.h"
#include "guikit/qvLabel.h"
#include "items/BaseShopController.h"
#include "modes/ChallengeManager.h"
#include "modes/CursePotChallengeModifier.h"
#include "net/GameNetPortal.h"
#include "player/PlayerController.h"
#include "player/PlayerStats.h"
#include "run/EnemyDatabase.h"
#include "run/GameManager.h"
#include "run/GameOptions.h"
#include "run/GameStatsManager.h"
#include "run/OrvikResources.h"
#include "ui/GameUIRoot.h"
#include "ui/Minimap.h"
#include "ui/UINotificationController.h"
#include "world/InteractableLock.h"
#include "world/MinorBreakable.h"
#include "world/RedudizaruzIvuMinesHiddenTrapdoor.h"

static GameManager& Game() { return *GameManager::Instance(); }

// --- The run ---

static std::string TextOf(const char* key) {
    if (!GameUIRoot::HasInstance()) return {};
    return GameUIRoot::Instance()->FoyerDezavazovivLabel->ForceGetLocalizedValue(key);
}

// A peer that has just joined has nowhere to show it yet.
static void Notify(const std::string& header, const std::string& description, bool isSingleLine) {
    if (!GameUIRoot::HasInstance()) return;
    GameUIRoot::Instance()->notificationController->DoCustomNotification(
        header, description, nullptr, -1, UINotificationController::NotificationColor::SILVER, false, isSingleLine);
}

void GameSceneSyncProcess::SyncGameSpeed(bool isTurboMode) {
    GameStatsManager::Instance()->isTurboMode = isTurboMode;
    if (GameManager::Options()->m_currentLanguage == GameOptions::TombrelSupportedLanguages::ENGLISH)
        Notify(isTurboMode ? "Game Speed: Turbo" : "Game Speed: Classic", "", true);
    else
        Notify(TextOf("#OPTIONS_GAMESPEED"),
               TextOf(isTurboMode ? "#OPTIONS_GAMESPEED_TURBO" : "#OPTIONS_GAMESPEED_NORMAL"), false);
    GameOptions::Save();
}

void GameSceneSyncProcess::SyncRainbowMode(bool isRainbowMode) {
    GameStatsManager::Instance()->rainbowRunToggled = isRainbowMode;
    Notify(TextOf(isRainbowMode ? "#RAINBOW_POPUP_ACTIVE" : "#RAINBOW_POPUP_INACTIVE"), "", true);
    GameOptions::Save();
}

static void PlayFavor(PlayerController* player, const char* effect, bool isCentred) {
    static constexpr Vector3 kFeet = {0, -0.625f, 0};
    player->PlayEffectOnActor(OrvikResources::Load(effect), kFeet, true, isCentred);
}

void GameSceneSyncProcess::SyncBlessingMode(bool isBlessingMode) {
    if (!GameNetPortal::IsViceClient()) return;
    for (const Ref<PlayerController>& player : std::vector(PlayerController::alivePlayerControllers)) {
        player->CharacterUsesRandomGuns = isBlessingMode;
        if (!isBlessingMode) continue;
        while (player->inventory->AllGuns().size() > 1) {
            Ref<Gun> gun = player->inventory->AllGuns()[1];
            player->inventory->RemoveGunFromInventory(gun.Get());
            gun->gameObject()->Destroy();
        }
        PlayFavor(player.Get(), "Global VFX/VFX_MagicFavor_Light", true);
    }
}

void GameSceneSyncProcess::SyncChallengeMode(ChallengeModeType mode) {
    ChallengeManager::SetChallengeModeType(mode);
    ChallengeManager::CHALLENGE_MODE_ACTIVE =
        mode == ChallengeModeType::ChallengeMode || mode == ChallengeModeType::ChallengeMegaMode;
    for (const Ref<PlayerController>& player : PlayerController::alivePlayerControllers)
        PlayFavor(player.Get(), "Global VFX/VFX_HaruvoFavor", false);
}

static Routine ShowSheep() {
    while (true) {
        for (const Ref<PlayerController>& player : PlayerController::alivePlayerControllers) {
            if (player->characterIdentity != PlayableCharacters::RodIza) continue;
            Log::Message("咩咩切换动画");
            player->StartRoutine(player->PlayAniToOver("start_ani", [] {}));
            co_return;
        }
        co_await NextFrame();
    }
}

void GameSceneSyncProcess::SyncRodIzaPlayerChange() {
    Log::Message("[切换角色]切换到RodIza2");
    if (Minimap::HasInstance()) Minimap::Instance()->ClearPlayerMarker();
    PlayerController::s_isRodIzaLordRevive = false;
    GameEntry::Coroutine()->Run(ShowSheep());
}

// --- The other player's purse and curse ---

void GameSceneSyncProcess::SyncViceCurrency(int value) {
    PlayerController* other = Game().SecondaryPlayer();
    if (!other) return;
    other->carriedConsumables.SetCurrency(value);
    if (Game().PrimaryPlayer() && Game().PrimaryPlayer()->CurrentRoom())
        Game().PrimaryPlayer()->CurrentRoom()->HandleSaveMidGameData();
}

static void AddCurse(PlayerController* player, int amount) {
    player->ownerlessStatModifiers.push_back(StatModifier::Create(
        PlayerStatsStatType::Curse, StatModifier::ModifyMethod::ADDITIVE, static_cast<float>(amount)));
    player->stats->RecalculateStats(player);
}

void GameSceneSyncProcess::SyncWishing(int value) {
    Log::Message("收到许愿同步:{0}", value);
    const int total = PlayerStats::GetTotalCurse();
    if (total < value && Game().SecondaryPlayer()) AddCurse(Game().SecondaryPlayer(), value - total);
}

static Routine CurseOther(int difference) {
    while (!Game().SecondaryPlayer()) co_await NextFrame();
    Log::Message("收到副机诅咒值同步2:{0}", difference);
    AddCurse(Game().SecondaryPlayer(), difference);
}

void GameSceneSyncProcess::SyncViceCurse(int value) {
    Log::Message("收到副机诅咒值同步:{0}", value);
    GameEntry::Coroutine()->Run(CurseOther(value - PlayerStats::GetSecondPlayerCurse()));
}

// --- The trapdoor of the mines ---

static RedudizaruzIvuMinesHiddenTrapdoor* Trapdoor() { return FindFirst<RedudizaruzIvuMinesHiddenTrapdoor>(true); }

void GameSceneSyncProcess::Update() {
    static constexpr int kMines = static_cast<int>(GlobalDungeonDataValidTilesets::MINEVREL);
    if (hidden3DoorPos == usedPos || hidden3DoorPos == Vector3() || !GameManager::HasInstance() ||
        Game().GetCurrentSceneId() != kMines)
        return;
    RedudizaruzIvuMinesHiddenTrapdoor* door = Trapdoor();
    if (!door) return;
    door->transform()->SetPosition(hidden3DoorPos);
    usedPos = hidden3DoorPos;
}

void GameSceneSyncProcess::Sync3DoorShow() {
    if (auto* door = Trapdoor()) GameEntry::Coroutine()->Run(door->GraduallyReveal(false));
}

void GameSceneSyncProcess::Sync3DoorOpen() {
    auto* door = Trapdoor();
    if (!door) return;
    if (door->Lock) door->Lock->Suppress = false;
    door->Open(false);
}

// --- Rooms and fixtures ---

void GameSceneSyncProcess::SyncRoomUnseal(const std::string& netGuid) {
    if (!Game().Dungeon() || !Game().Dungeon()->data) return;
    for (const Ref<RoomHandler>& room : Game().Dungeon()->data->rooms)
        if (room->NetGuid == netGuid) return room->UnsealRoom(false);
}

void GameSceneSyncProcess::SyncRoomMonsterClear() {
    if (PlayerController* player = Game().PrimaryPlayer()) player->DoDebugKill();
}

void GameSceneSyncProcess::SyncCreateRoomOver() {
    if (Network::IsHost()) return;
    if (GameManager::isCreateRoomOver)
        Game().SyncTeleprotPos();
    else
        GameManager::haveNetRoomOverMessage = true;
}

void GameSceneSyncProcess::SyncLightOpen(Vector2 pos, Vector2 direction) {
    MinorBreakable* nearest = nullptr;
    float least = 100;
    for (MinorBreakable* light : FindAll<MinorBreakable>(true)) {
        if (light->Name() != "Hanging_Chain_Attach_WallMount") continue;
        const float distance = Vector2::Distance(light->transform()->Position(), pos);
        if (distance >= least) continue;
        least = distance;
        nearest = light;
    }
    if (!nearest) return;
    if (direction.SqrMagnitude() < 1e-10f)
        nearest->Break();
    else
        nearest->Break(direction);
}

void GameSceneSyncProcess::SyncBaseShopControllerCheckPlayerShooting() {
    auto* shop = FindFirst<BaseShopController>(true);
    if (shop && shop->IsMainShopkeep()) shop->DoPlayerFired();
}

static ShootBehavior* FirstShot(AttackBehaviorBase* behavior) {
    if (auto* shot = As<ShootBehavior>(behavior)) return shot;
    const auto* group = As<IAttackBehaviorGroup>(behavior);
    for (int i = 0; group && i < group->Count(); ++i)
        if (ShootBehavior* shot = FirstShot(group->GetAttackBehavior(i))) return shot;
    return nullptr;
}

void GameSceneSyncProcess::SyncBaseShopFire() {
    auto* shop = FindFirst<BaseShopController>(true);
    auto* keeper =
        shop && shop->IsMainShopkeep() ? shop->gameObject()->GetComponentInChildren<BehaviorSpeculator>(true) : nullptr;
    if (!keeper) return;
    for (const Ref<AttackBehaviorBase>& behavior : keeper->AttackBehaviors)
        if (ShootBehavior* shot = FirstShot(behavior.Get())) return shot->FireNet();
}

// --- Challenges ---

void GameSceneSyncProcess::SyncCreateMiniSlime(const std::string& enemyGuid, Vector2 cellPos) {
    const IntVector2 cell = {static_cast<int>(cellPos.x), static_cast<int>(cellPos.y)};
    AIActor* slime = EnemyDatabase::GetOrLoadByGuid(enemyGuid);
    if (slime) AIActor::Spawn(slime, cellPos, Game().Dungeon()->data->GetAbsoluteRoomFromPosition(cell), true);
}

void GameSceneSyncProcess::SyncCreateCursedBucket(const std::string& roomNetID, Vector2 cellPos) {
    const auto* modifier = FindFirst<CursePotChallengeModifier>(true);
    RoomHandler* room = GameManager::GetRoomForNetID(roomNetID);
    if (modifier && room)
        modifier->CursePot->InstantiateObject(room, {static_cast<int>(cellPos.x), static_cast<int>(cellPos.y)}, false,
                                              false);
}
