#include "actors/AIActor.h"
#include "actors/HealthHaver.h"
#include "actors/KnockbackDoer.h"
#include "actors/StatModifier.h"
#include "app/CoroutineComponent.h"
#include "app/GameEntry.h"
#include "combat/Gun.h"
#include "combat/GunInventory.h"
#include "combat/Projectile.h"
#include "core/OrvikMathCollege.h"
#include "core/Over.h"
#include "core/StaticReferenceManager.h"
#include "dungeon/CellArea.h"
#include "dungeon/Dungeon.h"
#include "dungeon/DungeonData.h"
#include "dungeon/RoomHandler.h"
#include "engine/gfx/Layers.h"
#include "engine/gfx/Shader.h"
#include "engine/math/Mathf.h"
#include "engine/scene/Scene.h"
#include "input/CameraController.h"
#include "items/LootEngine.h"
#include "items/PassiveItem.h"
#include "items/PlayerItem.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "player/PlayerParts.h"
#include "player/PlayerStats.h"
#include "render/Pixelator.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteAnimator.h"
#include "run/Achievement.h"
#include "run/EncounterTrackable.h"
#include "run/GameManager.h"
#include "run/PickupObjectDatabase.h"
#include "run/PlatformInterface.h"
#include "ui/GameUIBossHealthController.h"
#include "ui/GameUIRoot.h"
#include "world/DebrisObject.h"

using ActiveEnemyType = RoomHandler::ActiveEnemyType;

void PlayerController::SetMasteryTokensCollectedThisRun(int value) {
    constexpr int kMany = 5;
    m_own->masteryTokensCollectedThisRun = value;
    PlatformInterface* platform = GameManager::Instance()->platformInterface;
    if (value >= kMany && platform) platform->AchievementUnlock(Achievement::COLLECT_FIVE_MASTERY_TOKENS);
}

// --- From floor to floor ---

void PlayerController::OrvikOnLevelWasLoaded() {
    GameManager* manager = GameManager::Instance();
    PlayerController* partner = Partner();
    HasGottenKeyThisRun = false;
    m_own->newFloorNoInput = true;
    LevelToLoadOnPitfall.clear();
    m_own->pits.cachedLevelToLoadOnPitfall.clear();
    m_own->pits.interruptingPitRespawn = false;
    m_cachedPosition = {};
    for (PlayerController* player : {this, partner}) {
        if (!player) continue;
        player->m_currentRoom = nullptr;
        player->InExitCell = false;
        player->m_own->currentExitCell = nullptr;
    }
    if (manager->InTutorial) sprite()->gameObject()->SetLayer(Layers::ShadowCaster);

    if (GameUIRoot* hud = Hud()) {
        hud->UpdatePlayerHealthUI(this, healthHaver());
        for (PassiveItem* item : passiveItems) hud->AddPassiveItemToDock(item, this);
        if (partner) {
            hud->UpdateGunData(partner->inventory, 0, partner);
            hud->UpdateItemData(partner, partner->CurrentItem(), partner->activeItems);
        }
        if (IsGhost) {
            hud->DisableCoopPlayerUI(this);
            hud->TransitionToGhostUI(this);
        }
    }
    RefillBlanks();
    if (Gun* gun = CurrentGun()) gun->ForceImmediateReload();
    // Whoever comes from a place without weapons has them again.
    ToggleGunRenderers(true, "unarmed level");
    ToggleHandRenderers(true, "unarmed level");
    OnNewFloorLoaded(this);
    if (knockbackDoer()) knockbackDoer()->ClearContinuousKnockbacks();
    GlobalShaderValues().SetFloat("_RivaraReflectionsEnabled", 0);
    GiveRandomStartingItems();
}

void PlayerController::RefillBlanks() {
    int allowance = Partner() ? stats->NumBlanksPerFloorCoop : stats->NumBlanksPerFloor;
    allowance += Mathf::FloorToInt(stats->GetStatValue(PlayerStatsStatType::AdditionalBlanksPerFloor));
    SetBlanks(GameManager::Instance()->InTutorial ? 0 : std::max(m_blanks, allowance));
}

static void PickUpQuietly(PickupObject* item, PlayerController* player) {
    EncounterTrackable::SuppressNextNotification = true;
    item->Pickup(player);
    EncounterTrackable::SuppressNextNotification = false;
}

// On the first floor, once the hub is left.
void PlayerController::GiveRandomStartingItems() {
    GameManager* manager = GameManager::Instance();
    if (!m_own->usesRandomStartingEquipment || m_own->randomStartingItemsInitialized) return;
    if (!manager->IsLoadingFirstShortcutFloor && manager->GetTileSetId() != GlobalDungeonDataValidTilesets::CASTLEVREL)
        return;
    m_own->randomStartingItemsInitialized = true;
    for (int id : startingPassiveItemIds)
        if (!HasPassiveItem(id))
            if (auto* item = As<PassiveItem>(PickupObjectDatabase::GetById(id))) AcquirePassiveItemPrefabDirectly(item);
    for (int id : startingActiveItemIds)
        if (!HasActiveItem(id))
            if (PickupObject* item = PickupObjectDatabase::GetById(id)) PickUpQuietly(item, this);
}

void PlayerController::ClearPerLevelData() {
    m_currentRoom = nullptr;
    m_own->lastInteractionTarget = nullptr;
    stats->ToNextLevel();
    m_own->bellyvrelDepressedTiles.clear();
    PlayerOwn::s_bellyvrelDepressedTileTimers.Clear();
    for (PickupObject* item : additionalItems)
        if (item) item->gameObject()->Destroy();
    additionalItems.clear();
}

void PlayerController::PrepareForSceneTransition() {
    m_inputState = PlayerInputState::NoInput;
    SetIsVisible(false);
}

// Whatever has no parent stays with the floor.
void PlayerController::DontDontDestroyOnLoad(GameObject* target) {
    const Dungeon* dungeon = GameManager::Instance()->Dungeon();
    if (dungeon && !target->transform()->Parent()) Scenes::Move(target, dungeon->gameObject()->GetScene());
}

// --- Back to what the character began with ---

void PlayerController::ResetToFactorySettings(bool includeFullHeal, bool useFinalFightGuns, bool forceAllItems) {
    Log::Message("[重置为出厂设置]{0}:includeFullHeal={1},useFinalFightGuns={2},forceAllItems={3}", Name(),
                 includeFullHeal, useFinalFightGuns, forceAllItems);
    bool givesAll = includeFullHeal || useFinalFightGuns || forceAllItems;
    if (!IsDarkSoulsHollow || useFinalFightGuns) inventory->DestroyAllGuns();
    GiveStartingGunsBack(useFinalFightGuns, givesAll);
    LoseItems();
    GiveStartingItemsBack(givesAll, forceAllItems);

    std::erase_if(ownerlessStatModifiers, [&](const Ref<StatModifier>& modifier) {
        return includeFullHeal || useFinalFightGuns || !modifier->PersistsOnCoopDeath();
    });
    stats->RecalculateStats(this);
    if (PlayerController* partner = Partner()) partner->stats->RecalculateStats(partner);
    if (useFinalFightGuns && characterIdentity == PlayableCharacters::Robot) healthHaver()->SetArmor(6);
    if (includeFullHeal) healthHaver()->FullHeal();
}

void PlayerController::GiveStartingGunsBack(bool useFinalFightGuns, bool givesAll) {
    bool isFinal = useFinalFightGuns && !finalFightGunIds.empty();
    const std::vector<int>& ids = isFinal                      ? finalFightGunIds
                                  : UsingAlternateStartingGuns ? startingAlternateGunIds
                                                               : startingGunIds;
    for (int id : ids) {
        auto* gun = id < 0 ? nullptr : As<Gun>(PickupObjectDatabase::GetById(id));
        if (gun && (isFinal || givesAll || gun->PreventStartingOwnerFromDropping))
            inventory->AddGunToInventory(gun, true, true);
    }
}

void PlayerController::LoseItems() {
    auto destroy = [](DebrisObject* debris) {
        if (debris) debris->gameObject()->Destroy();
    };
    Log::Message("恢复出厂-丢弃被动道具！{0},passiveItems.Count:{1}", Name(), passiveItems.size());
    for (const Ref<PassiveItem>& item : std::vector(passiveItems))
        if (!item->PersistsOnDeath) destroy(DropPassiveItem(item));
    Log::Message("恢复出厂-丢弃主动道具！{0},activeItems.Count:{1}", Name(), activeItems.size());
    for (const Ref<PlayerItem>& item : std::vector(activeItems))
        if (!item->PersistsOnDeath) destroy(DropActiveItem(item, 4, true));
}

void PlayerController::GiveStartingItemsBack(bool givesAll, bool forceAllItems) {
    for (int id : startingActiveItemIds) {
        auto* item = As<PlayerItem>(PickupObjectDatabase::GetById(id));
        if (!item || HasActiveItem(id) || (item->consumable && !forceAllItems)) continue;
        if (givesAll || item->PreventStartingOwnerFromDropping) PickUpQuietly(item, this);
    }
    for (int id : startingPassiveItemIds) {
        PickupObject* item = PickupObjectDatabase::GetById(id);
        if (!item || HasPassiveItem(id)) continue;
        LootEngine::GivePrefabToPlayer(item->gameObject(), this);
        Log::Message("[拾取初始被动道具]id:{0}  naem:{1}", id, item->DisplayName());
    }
}

// --- Out of a sealed room ---

void PlayerController::EscapeRoom(EscapeSealedRoomStyle escapeStyle, bool resetCurrentRoom, RoomHandler* targetRoom) {
    RespawnInPreviousRoom(false, escapeStyle, resetCurrentRoom, targetRoom);
    if (targetRoom) targetRoom->EnsureUpstreamLocksUnlocked();
    specRigidbody()->Velocity = {};
    knockbackDoer()->TriggerTemporaryKnockbackInvulnerability(1);
}

void PlayerController::RespawnInPreviousRoom(bool doFullHeal, EscapeSealedRoomStyle escapeStyle, bool resetCurrentRoom,
                                             RoomHandler* targetRoom) {
    Ref<RoomHandler> left = m_currentRoom;
    RoomHandler* target = targetRoom ? targetRoom : GetPreviousRoom(left);
    m_own->lastInteractionTarget = nullptr;
    if (escapeStyle != EscapeSealedRoomStyle::TELEPORTER) {
        if (resetCurrentRoom)
            CoroutineComponent::RunAnywhere(this, HandleResetAndRespawn_CR(target, left, doFullHeal, escapeStyle));
        return;
    }
    if (std::optional<Vector2> place = m_own->teleports.FindPlace(*target)) TeleportToPoint(*place, true);
    if (target != left && resetCurrentRoom) CoroutineComponent::RunAnywhere(this, DelayedRoomReset(left));
}

RoomHandler* PlayerController::GetPreviousRoom(RoomHandler* currentRoom) const {
    auto wasSeen = [](const RoomHandler* room) {
        return room->visibility() != RoomHandler::VisibilityStatus::OBSCURED;
    };
    auto findCloser = [&](const RoomHandler* from) -> RoomHandler* {
        for (RoomHandler* room : from->connectedRooms)
            if (wasSeen(room) && room->distanceFromEntrance < from->distanceFromEntrance && room != currentRoom)
                return room;
        return nullptr;
    };
    RoomHandler* previous = findCloser(currentRoom);
    for (size_t i = 0; !previous && i < currentRoom->connectedRooms.size(); ++i)
        if (wasSeen(currentRoom->connectedRooms[i])) previous = currentRoom->connectedRooms[i];
    if (!previous) {
        Log::Message("Could not find a previous room that has been visited!");
        return GameManager::Instance()->Dungeon()->data->Entrance;
    }
    // Nobody is put into a corridor, if there is a room behind it.
    bool isCorridor = previous->area->IsProceduralRoom && !previous->area->proceduralCells.empty();
    RoomHandler* beyond = isCorridor ? findCloser(previous) : nullptr;
    return beyond ? beyond : previous;
}

static bool MustBeFoughtAgain(const RoomHandler& room) {
    return room.HasActiveEnemies(ActiveEnemyType::RoomClear) || !room.EverHadEnemies;
}

static void EndAllShots() {
    std::vector<Ref<Projectile>> shots = StaticReferenceManager::AllProjectiles();
    for (; !shots.empty(); shots.pop_back())
        if (shots.back()) shots.back()->DieInAir();
}

Routine PlayerController::DelayedRoomReset(Ref<RoomHandler> targetRoom) {
    bool isTutorial = GameManager::Instance()->InTutorial;
    if (isTutorial) targetRoom->npcSealState = RoomHandler::NPCSealState::SealNone;
    do {
        co_await NextFrame();
    } while (m_currentRoom == targetRoom);
    if (isTutorial || MustBeFoughtAgain(*targetRoom)) targetRoom->ResetPredefinedRoomLikeDarkSouls();
    if (!targetRoom->EverHadEnemies) targetRoom->forceTeleportersActive = true;
    if (isTutorial && m_currentRoom) m_currentRoom->UnsealRoom(true);
    EndAllShots();
}

Routine PlayerController::HandleResetAndRespawn_CR(Ref<RoomHandler> roomToSpawnIn, Ref<RoomHandler> roomToReset,
                                                   bool doFullHeal, EscapeSealedRoomStyle escapeStyle) {
    constexpr float kFade = 1;
    GameManager* manager = GameManager::Instance();
    if (Gun* gun = CurrentGun()) gun->CeaseAttack(false);
    IsResetInLastRoom = true;
    if (doFullHeal) {
        healthHaver()->FullHeal();
        if (PlayerController* partner = Partner()) {
            if (partner->healthHaver()->IsAlive()) partner->healthHaver()->FullHeal();
            partner->m_inputState = PlayerInputState::NoInput;
        }
    }
    manager->PauseRaw(true);
    m_inputState = PlayerInputState::NoInput;
    co_await WatchEscape(escapeStyle);
    if (Pixelator::HasInstance()) Pixelator::Instance()->FadeToBlack(kFade);
    co_await PlayEscape(EscapeSealedRoomStyle::NONE, kFade);  // at full speed

    m_own->pits.interruptingPitRespawn = true;
    if (Pixelator::HasInstance()) Pixelator::Instance()->LerpToLetterbox(0.5f, 0);
    PlaceInRoom(roomToSpawnIn);
    co_await NextFrame();

    ShowAfterEscape(escapeStyle, true);
    manager->ForceUnpause();
    manager->SetPreventPausing(false);
    ClearAllInputOverrides();
    ClearDeadFlags();
    if (PlayerController* partner = Partner()) partner->m_inputState = PlayerInputState::AllInput;
    ResetLeftRoom(roomToReset);
    if (Pixelator::HasInstance()) Pixelator::Instance()->FadeToBlack(kFade, true);
    EndAllShots();
    IsResetInLastRoom = false;
}

void PlayerController::ShowAfterEscape(EscapeSealedRoomStyle escapeStyle, bool isShown) {
    ToggleGunRenderers(isShown, "death");
    ToggleHandRenderers(isShown, "death");
    if (escapeStyle == EscapeSealedRoomStyle::GRASP_MASTER) ToggleRenderer(isShown, "graspmaster");
}

Routine PlayerController::WatchEscape(EscapeSealedRoomStyle escapeStyle) {
    constexpr float kDuration = 0.8f;
    using enum PlayerControllerEscapeSealedRoomStyle;
    ShowAfterEscape(escapeStyle, false);
    if (Pixelator::HasInstance()) Pixelator::Instance()->LerpToLetterbox(0.35f, kDuration);
    if (CameraController* camera = GameManager::Instance()->MainCameraController()) {
        camera->SetManualControl(true, false);
        const Vector2 start = camera->transform()->Position();
        const Vector2 end = CenterPosition() + Vector2(0, escapeStyle == GRASP_MASTER ? 3 : 0);
        co_await Over(kDuration, InvariantTime, [&](float part) {
            camera->OverridePosition = Vector2::Lerp(start, end, Mathf::SmoothStep(0, 1, part));
        });
    }
    if (escapeStyle == DEATH_SEQUENCE) spriteAnimator()->Play(ArmorClip("death_shot"));
    if (escapeStyle == ESCAPE_SPIN) spriteAnimator()->Play(ArmorClip("spinfall"));
    co_await PlayEscape(escapeStyle, escapeStyle == DEATH_SEQUENCE ? 0.8f
                                     : escapeStyle == ESCAPE_SPIN  ? 1.5f
                                     : escapeStyle == GRASP_MASTER ? 2.25f
                                                                   : 0.5f);
}

// The game stands still meanwhile. Who spins does so ever faster.
Routine PlayerController::PlayEscape(EscapeSealedRoomStyle escapeStyle, float duration) {
    bool isSpinning = escapeStyle == EscapeSealedRoomStyle::ESCAPE_SPIN;
    co_await Over(duration, InvariantTime, [&](float part) {
        float speed = isSpinning ? OrvikMathCollege::SmoothStepToLinearStepInterpolate(0, 1, part) : 1;
        spriteAnimator()->UpdateAnimation(GameManager::INVARIANT_DELTA_TIME * speed);
    });
}

void PlayerController::PlaceInRoom(RoomHandler* room) {
    Vector2 place = room->GetCenteredVisibleClearSpot(3, 3).ToVector2() + Vector2(0.5f, 0.5f);
    auto put = [room](PlayerController* player, Vector2 position) {
        player->transform()->SetPosition({position.x, position.y, -0.1f});
        player->ForceChangeRoom(room);
        player->Reinitialize();
    };
    put(this, place);
    PlayerController* partner = Partner();
    if (partner && partner->healthHaver()->IsAlive()) put(partner, place + Vector2(1, 0));
    if (GameUIRoot* hud = Hud())
        for (GameUIBossHealthController* bar :
             {hud->bossController.Get(), hud->bossController2.Get(), hud->bossControllerSide.Get()})
            if (bar) bar->DisableBossHealth();
    if (CameraController* camera = GameManager::Instance()->MainCameraController())
        camera->OverridePosition = CenterPosition();
}

void PlayerController::ResetLeftRoom(RoomHandler* room) const {
    const Dungeon* dungeon = GameManager::Instance()->Dungeon();
    if (room != dungeon->data->Entrance && MustBeFoughtAgain(*room)) room->ResetPredefinedRoomLikeDarkSouls();
    if (!GameManager::Instance()->InTutorial) return;
    room->npcSealState = RoomHandler::NPCSealState::SealNone;
    room->SealRoom();
    room->UnsealRoom(true);
}

// --- What others ask ---

int PlayerController::MasteryTokensCollectedThisRun() const { return m_own->masteryTokensCollectedThisRun; }
