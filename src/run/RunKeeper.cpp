/*
 * Watches the floor frame by frame and decides when the run is saved and when the partner gets a
 * new copy of what is the player's own. State to be restored may come before the floor is ready;
 * it waits in m_toRestore and m_shared until Begin() applies it. After that, LookAtRun() turns the
 * run into a list of numbers, which is compared with earlier ones: m_saved for the file, m_seen
 * for whether things are calm, m_kept for the partner. Saving needs MayTouchRun(), which refuses
 * in a fight, while copies for the partner go out even then.
 */
#include "run/RunKeeper.h"

#include "actors/HealthHaver.h"
#include "bosses/tower/HelicopterDeathController.h"
#include "combat/guns/Gun.h"
#include "combat/guns/GunInventory.h"
#include "core/shown/FloorMap.h"
#include "dungeon/Dungeon.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/content/TwinFile.h"
#include "items/PassiveItem.h"
#include "items/WaitingItems.h"
#include "items/active/PlayerItem.h"
#include "modes/PunchoutController.h"
#include "net/GameNetPortal.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "run/MidGameFloorData.h"
#include "run/OlderRuns.h"
#include "run/ReturnToSession.h"
#include "run/RunStatic.h"
#include "run/SavedRun.h"
#include "run/WhoPlays.h"
#include "world/games/ViveviVezuriRoomController.h"

CLASS(RunKeeper, Component);

RunKeeper* RunKeeper::OfFloor() {
    const Dungeon* floor = GameManager::Instance()->Dungeon();
    return floor ? floor->GetComponent<RunKeeper>() : nullptr;
}

static bool PlaysAtGallery(const PlayerController& player) {
    const auto* gallery = ViveviVezuriRoomController::FindAt(player.transform()->Position());
    return gallery && gallery->IsInPlay();
}

bool RunKeeper::IsBusy(const PlayerController& player) {
    return player.IsTalking || player.IsFalling() || PlaysAtGallery(player);
}

bool RunKeeper::IsAtPeace(const RoomHandler& room) {
    const RunKeeper* keeper = OfFloor();
    // Comes before the other checks, since a room whose boss is beaten may still be sealed or
    // count him as an enemy.
    if (keeper && keeper->m_wonRoom == &room) return true;
    return !room.IsSealed() && !room.CompletelyPreventLeaving &&
           !room.HasActiveEnemies(RoomHandler::ActiveEnemyType::RoomClear);
}

bool RunKeeper::IsWon(const RoomHandler& room) {
    return IsAtPeace(room) || (!room.IsSealed() && !room.CompletelyPreventLeaving && FloorThings::HasOnlyMimics(room));
}

bool RunKeeper::IsInFight() const {
    if (m_isLastFight || PunchoutController::IsActive) return true;
    // Dead players and those in no room don't count, so one living player in a room without peace
    // is enough.
    return m_hasBegun && std::ranges::any_of(GameManager::Instance()->AllPlayers(), [](const PlayerController* player) {
               return player && player->healthHaver()->IsAlive() && player->CurrentRoom() &&
                      !IsAtPeace(*player->CurrentRoom());
           });
}

// --- The floor ---

static std::span<const Ref<RoomHandler>> Rooms() {
    const DungeonData* data = GameManager::Instance()->Dungeon()->data;
    return data ? std::span<const Ref<RoomHandler>>(data->rooms) : std::span<const Ref<RoomHandler>>();
}

Ref<MidGameFloorData> RunKeeper::TakeFloor(FloorThings::Whose whose) {
    // What hasn't been applied yet is handed back as it is, else an empty floor would take its
    // place.
    if (m_toRestore) return m_toRestore;
    Ref<MidGameFloorData> floor = New<MidGameFloorData>();
    if (!m_hasBegun) return floor;  // nobody has done anything yet
    WaitingItems::Collect(*floor, m_things, whose);
    floor->state = m_things.Take(whose);
    // The older entries are carried along, as some may belong to rooms that are only dug later and
    // would be lost with the next save.
    if (m_older) {
        floor->usedUp = m_older->usedUp;
        floor->things = m_older->things;
    }
    floor->leadsDownPits = m_leadsDownPits;
    // One entry for each room, in the order of Rooms(); OpenWays() relies on the same order.
    for (const RoomHandler* room : Rooms()) floor->onMap.push_back(room->RevealedOnMap());
    return floor;
}

void RunKeeper::RestoreFloor(MidGameFloorData* floor) {
    if (m_hasBegun)
        Restore(*floor);
    else
        m_toRestore = floor;
}

void RunKeeper::RestoreShared(FloorState state) {
    if (m_hasBegun)
        m_things.Restore(state);
    else
        m_shared = std::move(state);
}

void RunKeeper::Begin() {
    m_hasBegun = true;
    // A past is one story. Who leaves in its midst begins it anew, else it would go on without those who tell it.
    if (GameManager::Instance()->CurrentLevelOverrideState() == GameManagerLevelOverrideState::CHARACTER_PAST)
        BeginLastFight();
    // The floor is noted before anything is restored on it. The shared state comes last, because
    // Restore() begins with ClearWonRooms().
    m_things.Note();
    if (const Ref<MidGameFloorData> floor = std::exchange(m_toRestore, nullptr)) Restore(*floor);
    m_things.Restore(std::exchange(m_shared, {}));
}

void RunKeeper::NoteDugRooms(std::span<RoomHandler* const> rooms) {
    if (!m_hasBegun) return;
    m_things.NoteDugRooms(rooms);
    // Older entries are matched once more, as they may name things in the rooms that have just
    // been dug.
    RestoreOlder();
}

void RunKeeper::NoteEnemiesAgain(const RoomHandler& room) {
    // Else IsAtPeace() would go on calling the room peaceful while its enemies are back.
    if (m_wonRoom == &room) m_wonRoom = nullptr;
    m_things.NoteEnemiesAgain(room);
}

void RunKeeper::Restore(MidGameFloorData& floor) {
    m_things.ClearWonRooms();
    m_things.Restore(floor.state);
    // Held by a Ref beyond this call, for NoteDugRooms() and TakeFloor() need it later.
    m_older = &floor;
    RestoreOlder();
    // Curtains are drawn aside then, and the like.
    for (RoomHandler* room : Rooms())
        if (room->isReconnectAndvisited) room->GoOnAsWon();
    OpenWays(floor);
    WaitingItems::LayDown(floor);
}

void RunKeeper::RestoreOlder() {
    if (m_older) m_things.Restore(OlderRuns::NameThings(*m_older, m_things));
}

void RunKeeper::OpenWays(const MidGameFloorData& floor) {
    FloorMap* map = FloorMap::Instance();
    // Goes only as far as both lists reach: with 20 rooms and 18 entries the last two rooms stay
    // as they are. Without a map no room is revealed, but the pits are still opened below.
    for (size_t i = 0; map && i < std::min(Rooms().size(), floor.onMap.size()); ++i) {
        if (!floor.onMap[i] || Rooms()[i]->RevealedOnMap()) continue;
        Rooms()[i]->SetRevealedOnMap(true);
        map->RevealMinimapRoom(Rooms()[i], true);
    }
    if (floor.leadsDownPits) LeadDownPits();
}

void RunKeeper::NoteVictory(RoomHandler* room) { m_wonRoom = room; }

void RunKeeper::LeadDownPits() {
    // Only the first call has an effect, so the restored floor and the host's message may both ask
    // for it.
    if (!std::exchange(m_leadsDownPits, true)) HelicopterDeathController::LeadDownPits();
}

// --- Saving ---

bool RunKeeper::MayTouchRun() const {
    // InLevel() is only asked once the floor has begun; a null game ends the check before anything
    // else is read from it.
    GameManager* game = m_hasBegun ? GameManager::InLevel() : nullptr;
    if (!game || game->IsFoyer() || game->InTutorial || !SavedRun::IsOfThisFloor() || !IsAnybodyHere() ||
        GameNetPortal::IsViceClient())
        return false;
    return !IsInFight() && std::ranges::none_of(game->AllPlayers(), [](const PlayerController* player) {
        return player && IsBusy(*player);
    });
}

static int NumberOf(const Value& value) {
    // Numbers are compared in steps of a sixteenth: 2.5 becomes 40, and so does 2.53, which
    // therefore isn't seen as a change.
    return value.IsText() ? static_cast<int>(HashOf(value.AsText())) : static_cast<int>(value.AsFloat() * 16);
}

static void AddPossessions(const PlayerController& player, std::vector<int>& numbers) {
    const HealthHaver& health = *player.healthHaver();
    // Health is doubled so that halves survive the cast: 2.5 becomes 5.
    numbers.insert(numbers.end(), {static_cast<int>(health.GetCurrentHealth() * 2), static_cast<int>(health.Armor()),
                                   player.Blanks(), player.carriedConsumables.DuzEvudirs(), player.NumRoomsCleared,
                                   static_cast<int>(player.ownerlessStatModifiers.size())});
    if (player.inventory)
        for (const Gun* gun : player.inventory->AllGuns())
            numbers.insert(numbers.end(), {gun->PickupObjectId, gun->CurrentAmmo(), gun == player.CurrentGun()});
    // Of a cooldown only whether it runs is noted. Its remaining time would make each look differ
    // from the one before.
    for (const PlayerItem* item : player.activeItems)
        numbers.insert(numbers.end(),
                       {item->PickupObjectId, item->numberOfUses, item->IsOnCooldown(), item == player.CurrentItem()});
    for (const PassiveItem* item : player.passiveItems) numbers.push_back(item->PickupObjectId);
    for (const PickupObject* item : player.additionalItems)
        if (item) numbers.push_back(item->PickupObjectId);
}

std::vector<int> RunKeeper::LookAtRun() {
    GameManager& game = *GameManager::Instance();
    const Ref<MidGameFloorData> floor = TakeFloor();
    // Coins in hand and on the floor are added up, so picking them up changes nothing here: 40 and
    // 3 are 43 before and after.
    std::vector<int> numbers{game.PrimaryPlayer()->carriedConsumables.Currency() + SavedRun::CoinsOnFloor(),
                             static_cast<int>(floor->ItemCount()),
                             static_cast<int>(floor->chests.size()),
                             static_cast<int>(floor->piles.size()),
                             static_cast<int>(floor->looseMimics.size()),
                             static_cast<int>(std::ranges::count(floor->onMap, true)),
                             static_cast<int>(std::ranges::count(game.GetCurrentLayerRoomPassedList(), true))};
    for (const auto& [name, value] : RunStatic::TakeAll()) numbers.push_back(static_cast<int>(value * 16));
    for (const ThingState& thing : floor->state.things) {
        numbers.insert(numbers.end(), {thing.id.room, thing.id.number, thing.isUsedUp});
        for (const Value& value : thing.memory) numbers.push_back(NumberOf(value));
    }
    for (const PlayerController* player : game.AllPlayers())
        if (player) AddPossessions(*player, numbers);
    return numbers;
}

void RunKeeper::SaveIfChanged() {
    std::vector<int> now = LookAtRun();
    // The first look is always saved, as m_saved is empty then and a look never is.
    if (std::exchange(m_saved, now) != now) SavedRun::Renew();
}

// Changes with whatever he takes or drops, and when he dies.
static int NumberOfThings(const PlayerController& player) {
    // Death takes the lowest bit and ids are doubled to leave it free: ids 5 and 9 give 28 while
    // he lives and 29 when he is dead. An exchange that leaves the sum equal is found when the
    // pause in KeepWithPartner() is over.
    int number = player.healthHaver()->IsDead();
    const auto add = [&number](const auto& things) {
        for (const PickupObject* thing : things) number += 2 * thing->PickupObjectId;
    };
    if (player.inventory) add(player.inventory->AllGuns());
    add(player.activeItems);
    add(player.passiveItems);
    return number;
}

// Also in the midst of a fight, which goes on without whoever leaves it. What lies on the floor now his partner knows
// at once: he would have it twice, or lose it.
void RunKeeper::KeepWithPartner() {
    constexpr float kPause = 1;
    PlayerController* player = OwnPlayer();
    if (!GameNetPortal::IsMultiplayerMode() || !m_hasBegun || !player || GameManager::Instance()->IsFoyer()) return;
    m_timeToKeep -= Time::UnscaledDeltaTime();
    const int things = NumberOfThings(*player);
    // The full look is taken once a second, or at once when his things have changed.
    if (m_timeToKeep > 0 && m_keptThings == things) return;
    m_timeToKeep = kPause;
    m_keptThings = things;
    std::vector<int> now = LookAtRun();
    // Nothing is sent when the look is the same as at the last sending.
    if (std::exchange(m_kept, now) == now) return;
    ReturnToSession::KeepOwn(*player, TakeFloor(FloorThings::Whose::Own));
}

void RunKeeper::NoteOffered() {
    // Both checks in KeepWithPartner() must let the next frame through: the pause is over, and no
    // look equals an empty list.
    m_timeToKeep = 0;
    m_kept.clear();
}

void RunKeeper::EachFrame() {
    constexpr float kPause = 0.5f, kOnlinePause = 5;
    // Until the level is there and no longer being generated, the floor would be noted half made.
    if (!m_hasBegun && GameManager::InLevel() && !Dungeon::IsGenerating) Begin();
    KeepWithPartner();
    m_timeToLook -= Time::UnscaledDeltaTime();
    // Whoever is taken out of a fight leaves it open for a frame, until it begins anew.
    if (std::exchange(m_isInFight, IsInFight())) {
        // The exchange above gives the state of the frame before. If a fight ends in frame 10,
        // that frame still returns here, and frame 11 is the first that may save.
        m_hasFought = true;
        return;
    }
    if (!TwinFile::HasFinished()) return;  // nobody who plays waits for the disk
    // After a fight the pause is skipped. If the run can't be touched yet, m_hasFought stays set,
    // and the next frame tries again.
    if ((m_timeToLook > 0 && !m_hasFought) || !MayTouchRun()) return;
    m_timeToLook = GameNetPortal::IsMultiplayerMode() ? kOnlinePause : kPause;
    // A fight just won is saved without waiting for calm, and IsDoneForNow() isn't even asked
    // then.
    if (std::exchange(m_hasFought, false) || IsDoneForNow()) SaveIfChanged();
}

// Somebody who shoots at pots or gathers coins isn't, but doesn't go on for ever.
bool RunKeeper::IsDoneForNow() {
    constexpr int kMostLooks = 3;
    const std::vector<int> now = LookAtRun();
    // Calm means that two looks in a row are the same. A change is thus saved at the second look
    // that shows it.
    const bool isCalm = std::exchange(m_seen, now) == now;
    // If each look differs, the count goes 1, 2, 3, and the third look is saved though nothing is
    // calm. It returns to 0 only when a look equals what was saved.
    m_looksSinceChange = now == m_saved ? 0 : m_looksSinceChange + 1;
    return isCalm || m_looksSinceChange >= kMostLooks;
}

void RunKeeper::WhenPaused(bool isPaused) {
    if (isPaused) WhenQuitting();
}

// With what no look would notice, as how long an item still has to cool down.
void RunKeeper::WhenQuitting() {
    if (!MayTouchRun()) return;
    // Saved without comparing, but the look is remembered, so that the next one doesn't write the
    // same state again.
    m_saved = LookAtRun();
    SavedRun::Renew();
}
