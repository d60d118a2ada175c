/*
 * Takes a hero from one floor to the next, gives him back what his character starts with, and gets
 * him out of a room when he has to leave it. A floor change drops what belongs to the old floor
 * and refills blanks and starting items on the new one. An escape goes through
 * RespawnInPreviousRoom, which picks a room and then either teleports at once or starts a
 * coroutine that plays the escape, moves him behind a black screen and resets the room he left.
 * The coroutines run over many frames, so they hold their rooms by Ref.
 */
#include "actors/AIActor.h"
#include "actors/HealthHaver.h"
#include "actors/KnockbackDoer.h"
#include "actors/StatModifier.h"
#include "combat/guns/Gun.h"
#include "combat/guns/GunInventory.h"
#include "combat/shots/Projectile.h"
#include "core/CoroutineComponent.h"
#include "core/Meanwhile.h"
#include "core/OrvikMathCollege.h"
#include "core/Over.h"
#include "core/shown/BossBars.h"
#include "core/shown/PlayerSignals.h"
#include "dungeon/Dungeon.h"
#include "dungeon/cells/CellArea.h"
#include "dungeon/cells/DungeonData.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/gfx/Layers.h"
#include "engine/gfx/Shader.h"
#include "engine/math/Mathf.h"
#include "engine/scene/Scene.h"
#include "items/PassiveItem.h"
#include "items/active/PlayerItem.h"
#include "items/loot/LootEngine.h"
#include "items/pickups/SharedPickups.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/Helplessness.h"
#include "player/HeroLife.h"
#include "player/PlayerController.h"
#include "player/PlayerParts.h"
#include "player/PlayerScreen.h"
#include "player/PlayerStats.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteAnimator.h"
#include "run/Achievement.h"
#include "run/DataCenterComponent.h"
#include "run/EncounterTrackable.h"
#include "run/GameManager.h"
#include "run/PickupObjectDatabase.h"
#include "run/PlatformInterface.h"
#include "run/RunFloor.h"
#include "run/StaticReferenceManager.h"
#include "view/camera/CameraController.h"
#include "world/debris/DebrisObject.h"

using ActiveEnemyType = RoomHandler::ActiveEnemyType;

// The count is stored before the platform is looked at, so it is right even where there is no
// platform. The test is "five or more": setting 5 and later 6 asks for the achievement both times.
void PlayerController::SetMasteryTokensCollectedThisRun(int value) {
    constexpr int kMany = 5;
    m_own->levels.masteryTokensCollectedThisRun = value;
    PlatformInterface* platform = GameManager::Instance()->platformInterface;
    if (value >= kMany && platform) platform->AchievementUnlock(Achievement::COLLECT_FIVE_MASTERY_TOKENS);
}

// --- From floor to floor ---

void PlayerController::OrvikOnLevelWasLoaded() {
    GameManager* manager = GameManager::Instance();
    PlayerController* partner = Partner();
    HasGottenKeyThisRun = false;
    m_own->commands.newFloorNoInput = true;
    // The destination is held in two places and both must be emptied, or a target set on the old
    // floor could decide where a pit on this one leads.
    LevelToLoadOnPitfall.clear();
    m_own->pits.cachedLevelToLoadOnPitfall.clear();
    m_own->pits.interruptingPitRespawn = false;
    m_cachedPosition = {};
    // Without a partner the second entry is null and skipped. The rooms and exit cells belong to
    // the floor just left, so both players forget them here, whichever of the two is being loaded.
    for (PlayerController* player : {this, partner}) {
        if (!player) continue;
        player->m_currentRoom = nullptr;
        player->InExitCell = false;
        player->m_own->rooms.currentExitCell = nullptr;
    }
    if (manager->InTutorial) sprite()->gameObject()->SetLayer(Layers::ShadowCaster);

    PlayerSignals::OnFloorBegun(this);
    m_own->levels.RefillBlanks();
    if (Gun* gun = CurrentGun()) gun->ForceImmediateReload();
    // Whoever comes from a place without weapons has them again.
    m_own->hands.ToggleWithGun(true, "unarmed level");
    OnNewFloorLoaded(this);
    if (knockbackDoer()) knockbackDoer()->ClearContinuousKnockbacks();
    GlobalShaderValues().SetFloat("_RivaraReflectionsEnabled", 0);
    m_own->levels.GiveRandomStartingItems();
}

// The allowance is a minimum and isn't added to what he has. With 2 blanks per floor and a bonus
// stat of 1.5 it is 2 + 1 = 3, so a hero with 1 blank gets 3 and one with 5 keeps his 5. In the
// tutorial the count becomes 0, whatever he had.
void PlayerLevels::RefillBlanks() {
    int allowance = m_player->Partner() ? m_player->stats->NumBlanksPerFloorCoop : m_player->stats->NumBlanksPerFloor;
    allowance += Mathf::FloorToInt(m_player->stats->GetStatValue(PlayerStatsStatType::AdditionalBlanksPerFloor));
    m_player->SetBlanks(GameManager::Instance()->InTutorial ? 0 : std::max(m_player->m_blanks, allowance));
}

static void PickUpQuietly(PickupObject* item, PlayerController* player) {
    // The guard must have a name. An unnamed one would end with its own statement, before Pickup
    // runs, and the notification would no longer be held back.
    const Meanwhile isQuiet(EncounterTrackable::SuppressNextNotification, true);
    item->Pickup(player);
}

// On the first floor, once the hub is left. A weekly challenge begins anywhere.
void PlayerLevels::GiveRandomStartingItems() {
    GameManager* manager = GameManager::Instance();
    if (!m_own.setUp.usesRandomStartingEquipment || m_own.setUp.randomStartingItemsInitialized) return;
    const bool isInWeekChallenge = DataCenterComponent::IsWeekChallenge() && !manager->IsFoyer();
    // Leaving here keeps the flag below unset, so a call from the hub doesn't use up the one
    // handing out, and the next floor's call tries again.
    if (!manager->IsLoadingFirstShortcutFloor && !isInWeekChallenge && !RunFloor::Current().IsFirst()) return;
    m_own.setUp.randomStartingItemsInitialized = true;
    // An id he already holds is skipped, so nothing is given twice, and an id that doesn't lead to
    // a passive item is passed over without a word. The active ones below need no such type, since
    // they go through the ordinary pickup.
    for (int id : m_player->startingPassiveItemIds)
        if (!m_player->HasPassiveItem(id))
            if (auto* item = As<PassiveItem>(PickupObjectDatabase::GetById(id)))
                m_player->AcquirePassiveItemPrefabDirectly(item);
    for (int id : m_player->startingActiveItemIds)
        if (!m_player->HasActiveItem(id))
            if (PickupObject* item = PickupObjectDatabase::GetById(id)) PickUpQuietly(item, m_player);
}

void PlayerController::ClearPerLevelData() {
    m_currentRoom = nullptr;
    m_own->interaction.lastInteractionTarget = nullptr;
    // erase_if returns how many it removed, so the stats are worked out again only if a modifier
    // really ended with the floor.
    if (std::erase_if(ownerlessStatModifiers, [](const auto& modifier) { return modifier->endsWithFloor; }) > 0)
        stats->RecalculateStats(this);
    stats->ToNextLevel();
    m_own->rooms.bellyvrelDepressedTiles.clear();
    // This table is static and thus shared by all players: clearing it for one clears it for his
    // partner as well.
    PlayerRooms::s_bellyvrelDepressedTileTimers.Clear();
    // The objects have to be destroyed before the list is cleared, because the list is what they
    // are found by here.
    for (PickupObject* item : additionalItems)
        if (item) item->gameObject()->Destroy();
    additionalItems.clear();
    // On the way down he can't roll to put it out.
    SetIsOnFire(false);
    CurrentFireMeterValue = 0;
    // Whatever still holds somebody stays behind, and would never let him go.
    for (PlayerController* player : {this, Partner()})
        if (player) player->m_own->commands.disableInput.ClearOverrides();
}

void PlayerController::PrepareForSceneTransition() {
    m_own->items.PutFindAway();
    HoldUntilNextFloor(*this);
    SetIsVisible(false);
}

// Whatever has no parent stays with the floor.
void PlayerLevels::DontDontDestroyOnLoad(GameObject* target) {
    // A child moves with its root, so only an object without a parent is moved into the dungeon's
    // scene, where it goes when that scene is unloaded. With no dungeon it stays where it is.
    const Dungeon* dungeon = GameManager::Instance()->Dungeon();
    if (dungeon && !target->transform()->Parent()) Scenes::Move(target, dungeon->gameObject()->GetScene());
}

// --- Back to what the character began with ---

void PlayerController::ResetToFactorySettings(bool includeFullHeal, bool useFinalFightGuns, bool forceAllItems) {
    Log::Message("[重置为出厂设置]{0}:includeFullHeal={1},useFinalFightGuns={2},forceAllItems={3}", Name(),
                 includeFullHeal, useFinalFightGuns, forceAllItems);
    // One flag is enough for the full reset, but they differ in what else they bring. With
    // forceAllItems alone he gets guns and items anew, consumable ones included, yet he isn't
    // healed, and modifiers that persist on a coop death remain.
    bool givesAll = includeFullHeal || useFinalFightGuns || forceAllItems;
    if (givesAll) {
        // Who is hollow keeps the guns he has, except for the final fight, where they are cleared
        // away before the new set is given.
        if (!IsDarkSoulsHollow || useFinalFightGuns) inventory->DestroyAllGuns();
        m_own->levels.GiveStartingGunsBack(useFinalFightGuns);
        m_own->levels.LoseItems();
    } else {  // he has fallen beside his partner, and dropped all that he loses
        m_own->levels.RefillStartingGuns();
    }
    // Has to follow LoseItems: an item he still holds counts as present and wouldn't be given
    // again.
    m_own->levels.GiveStartingItemsBack(givesAll, forceAllItems);

    std::erase_if(ownerlessStatModifiers, [&](const Ref<StatModifier>& modifier) {
        return includeFullHeal || useFinalFightGuns || !modifier->PersistsOnCoopDeath();
    });
    // Comes after the modifiers are gone and before the healing below, so that FullHeal works with
    // the stats he has from now on.
    stats->RecalculateStats(this);
    if (PlayerController* partner = Partner()) partner->stats->RecalculateStats(partner);
    if (useFinalFightGuns && ForceZeroHealthState) healthHaver()->SetArmor(HeroLife::kArmor);
    if (includeFullHeal) healthHaver()->FullHeal();
}

const std::vector<int>& PlayerLevels::StartingGuns() const {
    return m_player->UsingAlternateStartingGuns ? m_player->startingAlternateGunIds : m_player->startingGunIds;
}

// A character without guns of his own for the final fight gets the usual starting guns instead. A
// negative id stands for no gun and is never looked up.
void PlayerLevels::GiveStartingGunsBack(bool useFinalFightGuns) {
    const bool isFinal = useFinalFightGuns && !m_player->finalFightGunIds.empty();
    for (int id : isFinal ? m_player->finalFightGunIds : StartingGuns())
        if (auto* gun = id < 0 ? nullptr : As<Gun>(PickupObjectDatabase::GetById(id)))
            m_player->inventory->AddGunToInventory(gun, true, true);
}

// Those that he has still, and those that he can't be without.
void PlayerLevels::RefillStartingGuns() {
    // This is the inventory's own list and not a copy. AddGunToInventory may change it, so the
    // search is made anew for each id and its iterator isn't touched after an add.
    const std::vector<Ref<Gun>>& held = m_player->inventory->AllGuns();
    for (int id : StartingGuns()) {
        const auto own = std::ranges::find(held, id, [](const Ref<Gun>& gun) { return gun->PickupObjectId; });
        auto* gun = As<Gun>(PickupObjectDatabase::GetById(id));
        if (own != held.end())
            (*own)->GainAmmo((*own)->AdjustedMaxAmmo());
        else if (gun && gun->PreventStartingOwnerFromDropping)
            m_player->inventory->AddGunToInventory(gun, true, true);
    }
}

void PlayerLevels::LoseItems() {
    // The partner has heard that it was dropped.
    auto destroy = [](DebrisObject* debris) {
        if (!debris) return;
        // The item may sit on a child of the debris, so the children are searched too. It is
        // reported as taken while it still exists; after Destroy there would be nothing left to
        // report.
        if (const auto* item = debris->gameObject()->GetComponentInChildren<PickupObject>())
            SharedPickups::TellTaken(item);
        debris->gameObject()->Destroy();
    };
    Log::Message("恢复出厂-丢弃被动道具！{0},passiveItems.Count:{1}", m_player->Name(), m_player->passiveItems.size());
    // Goes over a copy, because dropping takes the item out of the very list that would be walked.
    // The active items below are handled the same way.
    for (const Ref<PassiveItem>& item : std::vector(m_player->passiveItems))
        if (!item->PersistsOnDeath) destroy(m_player->DropPassiveItem(item));
    Log::Message("恢复出厂-丢弃主动道具！{0},activeItems.Count:{1}", m_player->Name(), m_player->activeItems.size());
    for (const Ref<PlayerItem>& item : std::vector(m_player->activeItems))
        if (!item->PersistsOnDeath) destroy(m_player->DropActiveItem(item, 4, true));
}

void PlayerLevels::GiveStartingItemsBack(bool givesAll, bool forceAllItems) {
    for (int id : m_player->startingActiveItemIds) {
        auto* item = As<PlayerItem>(PickupObjectDatabase::GetById(id));
        // A consumable item comes back only with forceAllItems, so that an ordinary reset doesn't
        // hand out a used one again.
        if (!item || m_player->HasActiveItem(id) || (item->consumable && !forceAllItems)) continue;
        // After a fall beside the partner givesAll is false, and only items he can't drop are
        // restored. The passive ones below don't ask for givesAll: each that he lacks comes back
        // in both cases.
        if (givesAll || item->PreventStartingOwnerFromDropping) PickUpQuietly(item, m_player);
    }
    for (int id : m_player->startingPassiveItemIds) {
        PickupObject* item = PickupObjectDatabase::GetById(id);
        if (!item || m_player->HasPassiveItem(id)) continue;
        LootEngine::GivePrefabToPlayer(item->gameObject(), m_player);
        Log::Message("[拾取初始被动道具]id:{0}  naem:{1}", id, item->DisplayName());
    }
}

// --- Out of a sealed room ---

void PlayerController::EscapeRoom(EscapeSealedRoomStyle escapeStyle, bool resetCurrentRoom, RoomHandler* targetRoom) {
    // For all styles but TELEPORTER this at most starts a coroutine, so he is still in the old
    // room when the lines below take his speed away.
    RespawnInPreviousRoom(false, escapeStyle, resetCurrentRoom, targetRoom);
    if (targetRoom) targetRoom->EnsureUpstreamLocksUnlocked();
    specRigidbody()->Velocity = {};
    knockbackDoer()->TriggerTemporaryKnockbackInvulnerability(1);
}

// The copy of a partner comes when his own peer tells that he is there.
void PlayerController::RespawnInPreviousRoom(bool doFullHeal, EscapeSealedRoomStyle escapeStyle, bool resetCurrentRoom,
                                             RoomHandler* targetRoom) {
    if (IsRemotePlayer()) return;
    // Remembered now, since m_currentRoom names another room after the move, and it is the old one
    // that has to be reset.
    Ref<RoomHandler> left = m_currentRoom;
    RoomHandler* target = targetRoom ? targetRoom : m_own->levels.GetPreviousRoom(left);
    m_own->interaction.lastInteractionTarget = nullptr;
    if (escapeStyle != EscapeSealedRoomStyle::TELEPORTER) {
        if (resetCurrentRoom)
            CoroutineComponent::RunAnywhere(
                this, m_own->levels.HandleResetAndRespawn_CR(target, left, doFullHeal, escapeStyle));
        return;
    }
    // FindPlace may come back empty; then he stays where he is.
    if (std::optional<Vector2> place = m_own->teleports.FindPlace(*target)) TeleportToPoint(*place, true);
    // The reset waits until he is out of the room, so it is started only if he is meant to go to
    // another one.
    if (target != left && resetCurrentRoom) CoroutineComponent::RunAnywhere(this, m_own->levels.DelayedRoomReset(left));
}

// Tries three things in turn: a seen neighbour nearer to the entrance, then any seen neighbour,
// then the entrance itself. From a room at distance 3 with a seen neighbour at 4, an obscured one
// at 2 and a seen one at 2, the last is chosen. currentRoom must not be null.
RoomHandler* PlayerLevels::GetPreviousRoom(RoomHandler* currentRoom) const {
    auto wasSeen = [](const RoomHandler* room) {
        return room->visibility() != RoomHandler::VisibilityStatus::OBSCURED;
    };
    // currentRoom is ruled out for the second search, which starts from the corridor: without
    // that, a corridor farther from the entrance could lead straight back into the room he is
    // leaving.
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
    // If nothing nearer to the entrance lies behind the corridor, he is put into the corridor
    // after all.
    RoomHandler* beyond = isCorridor ? findCloser(previous) : nullptr;
    return beyond ? beyond : previous;
}

// Also between two waves: what is still shut isn't won.
static bool MustBeFoughtAgain(const RoomHandler& room) {
    return room.HasActiveEnemies(ActiveEnemyType::RoomClear) || !room.EverHadEnemies || room.IsSealed() ||
           room.CompletelyPreventLeaving;
}

static void EndAllShots() {
    // A copy, since a shot that dies may leave the shared list while it is being walked. An entry
    // may be null by the time its turn comes.
    std::vector<Ref<Projectile>> shots = StaticReferenceManager::AllProjectiles();
    for (; !shots.empty(); shots.pop_back())
        if (shots.back()) shots.back()->DieInAir();
}

Routine PlayerLevels::DelayedRoomReset(Ref<RoomHandler> targetRoom) {
    bool isTutorial = GameManager::Instance()->InTutorial;
    if (isTutorial) targetRoom->npcSealState = RoomHandler::NPCSealState::SealNone;
    // Waits one frame at least, then for as long as he is still in the room: resetting it earlier
    // would rebuild it around him.
    do {
        co_await NextFrame();
    } while (m_player->m_currentRoom == targetRoom);
    if (isTutorial || MustBeFoughtAgain(*targetRoom)) targetRoom->ResetPredefinedRoomLikeDarkSouls();
    if (!targetRoom->EverHadEnemies) targetRoom->forceTeleportersActive = true;
    if (isTutorial && m_player->m_currentRoom) m_player->m_currentRoom->UnsealRoom(true);
    EndAllShots();
}

// Order matters here: he is hidden and made helpless, the escape plays, the screen goes black, he
// is moved, and only then is the old room reset and the picture brought back. For GRASP_MASTER
// with a camera this takes 0.8 + 2.25 + 1 = 4.05 seconds and one frame before he is seen again.
Routine PlayerLevels::HandleResetAndRespawn_CR(Ref<RoomHandler> roomToSpawnIn, Ref<RoomHandler> roomToReset,
                                               bool doFullHeal, EscapeSealedRoomStyle escapeStyle) {
    constexpr float kFade = 1;
    const std::string reason = "escape";  // online the fight goes on around him
    const PlayerScreen screen(*m_player);
    // Lives until the coroutine ends, so he stays helpless through every wait below. The one for
    // his partner stays empty unless there is a full heal and a partner.
    const HelplessWhile escapes(m_player, reason);
    std::optional<HelplessWhile> comesAlong;  // his partner
    healthHaver()->SetIsVulnerable(false, reason);
    if (Gun* gun = m_player->CurrentGun()) gun->CeaseAttack(false);
    PlayerController::IsResetInLastRoom = true;
    if (doFullHeal) {
        HeroLife::GiveBack(*m_player);
        if (PlayerController* partner = m_player->Partner()) {
            // A dead partner isn't healed, but he is held for the length of the escape all the
            // same.
            if (partner->healthHaver()->IsAlive()) HeroLife::GiveBack(*partner);
            comesAlong.emplace(partner, reason);
        }
    }
    screen.Hold();
    m_player->m_handlingQueuedAnimation = true;
    co_await WatchEscape(escapeStyle);
    screen.FadeToBlack(kFade);
    // Keeps the animation going for exactly as long as the fade takes, so the picture doesn't
    // freeze before it is black.
    co_await PlayEscape(EscapeSealedRoomStyle::NONE, kFade);  // at full speed

    m_own.pits.interruptingPitRespawn = true;
    screen.Letterbox(0.5f, 0);
    PlaceInRoom(roomToSpawnIn);
    co_await NextFrame();

    ShowAfterEscape(escapeStyle, true);
    screen.Release();
    m_player->ClearAllInputOverrides();
    m_player->ClearDeadFlags();
    // The player is in his new room by now and the screen is still black, so nobody sees the old
    // room being rebuilt.
    ResetLeftRoom(roomToReset);
    screen.FadeToBlack(kFade, true);
    EndAllShots();
    // Needs the same reason as the call that took his vulnerability away.
    healthHaver()->SetIsVulnerable(true, reason);
    PlayerController::IsResetInLastRoom = false;
}

// Called once with false and once with true. Both calls must get the same style, or the renderer
// hidden for GRASP_MASTER would never be shown again.
void PlayerLevels::ShowAfterEscape(EscapeSealedRoomStyle escapeStyle, bool isShown) {
    m_own.hands.ToggleWithGun(isShown, "death");
    if (escapeStyle == EscapeSealedRoomStyle::GRASP_MASTER) m_player->ToggleRenderer(isShown, "graspmaster");
}

Routine PlayerLevels::WatchEscape(EscapeSealedRoomStyle escapeStyle) {
    constexpr float kDuration = 0.8f;
    using enum PlayerControllerEscapeSealedRoomStyle;
    ShowAfterEscape(escapeStyle, false);
    PlayerScreen(*m_player).Letterbox(0.35f, kDuration);
    if (CameraController* camera = PlayerScreen(*m_player).Camera()) {
        camera->SetManualControl(GameManager::Instance(), true, false);  // who stands still, and gives it back
        const Vector2 start = camera->transform()->Position();
        // For GRASP_MASTER the camera comes to rest 3 units above his centre, otherwise on it.
        const Vector2 end = m_player->CenterPosition() + Vector2(0, escapeStyle == GRASP_MASTER ? 3 : 0);
        co_await Over(kDuration, InvariantTime, [&](float part) {
            // Smoothed so that the camera starts and stops gently: a quarter of the time in, it
            // has covered only about 0.16 of the way, at half time exactly half.
            camera->OverridePosition = Vector2::Lerp(start, end, Mathf::SmoothStep(0, 1, part));
        });
    }
    // Play only chooses the clip. Its frames are moved on by PlayEscape below. Other styles keep
    // the clip that was running.
    if (escapeStyle == DEATH_SEQUENCE) spriteAnimator()->Play(m_player->ArmorClip("death_shot"));
    if (escapeStyle == ESCAPE_SPIN) spriteAnimator()->Play(m_player->ArmorClip("spinfall"));
    co_await PlayEscape(escapeStyle, escapeStyle == DEATH_SEQUENCE ? 0.8f
                                     : escapeStyle == ESCAPE_SPIN  ? 1.5f
                                     : escapeStyle == GRASP_MASTER ? 2.25f
                                                                   : 0.5f);
}

// The game stands still meanwhile. Who spins does so ever faster.
Routine PlayerLevels::PlayEscape(EscapeSealedRoomStyle escapeStyle, float duration) {
    // The animator is driven by hand with the invariant frame time, because the ordinary clock
    // doesn't move it during an escape.
    bool isSpinning = escapeStyle == EscapeSealedRoomStyle::ESCAPE_SPIN;
    co_await Over(duration, InvariantTime, [&](float part) {
        float speed = isSpinning ? OrvikMathCollege::SmoothStepToLinearStepInterpolate(0, 1, part) : 1;
        spriteAnimator()->UpdateAnimation(GameManager::INVARIANT_DELTA_TIME * speed);
    });
}

void PlayerLevels::PlaceInRoom(RoomHandler* room) {
    // Half a cell is added to get from the cell's corner to its middle: cell (10, 4) gives (10.5,
    // 4.5), and the partner stands one cell to the right at (11.5, 4.5). The spot asked for is 3
    // by 3, which leaves room for both.
    Vector2 place = room->GetCenteredVisibleClearSpot(3, 3).ToVector2() + Vector2(0.5f, 0.5f);
    auto put = [room](PlayerController* player, Vector2 position) {
        player->WarpToPoint(position);
        player->ForceChangeRoom(room);
        player->Reinitialize();
    };
    put(m_player, place);
    PlayerController* partner = m_player->Partner();
    if (partner && partner->healthHaver()->IsAlive()) put(partner, place + Vector2(1, 0));
    if (!m_player->IsRemotePlayer()) BossBars::OnFightOver();
    // Set at once and without a glide; the screen is black, so the jump isn't seen.
    if (CameraController* camera = PlayerScreen(*m_player).Camera())
        camera->OverridePosition = m_player->CenterPosition();
}

void PlayerLevels::ResetLeftRoom(RoomHandler* room) const {
    const Dungeon* dungeon = GameManager::Instance()->Dungeon();
    // The entrance is never rebuilt, even if it would count as unfinished.
    if (room != dungeon->data->Entrance && MustBeFoughtAgain(*room)) room->ResetPredefinedRoomLikeDarkSouls();
    if (!GameManager::Instance()->InTutorial) return;
    room->npcSealState = RoomHandler::NPCSealState::SealNone;
    room->SealRoom();
    room->UnsealRoom(true);
}

// --- What others ask ---

int PlayerController::MasteryTokensCollectedThisRun() const { return m_own->levels.masteryTokensCollectedThisRun; }
