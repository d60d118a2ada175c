#include "run/RunKeeper.h"

#include "actors/AIActor.h"
#include "actors/HealthHaver.h"
#include "bosses/tower/HelicopterDeathController.h"
#include "combat/guns/Gun.h"
#include "combat/guns/GunInventory.h"
#include "combat/shots/Projectile.h"
#include "core/Vector3Extensions.h"
#include "dungeon/Dungeon.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/content/TwinFile.h"
#include "engine/scene/Scene.h"
#include "items/IPlayerInteractable.h"
#include "items/IRemembers.h"
#include "items/PassiveItem.h"
#include "items/active/PlayerItem.h"
#include "items/loot/CachedChestData.h"
#include "items/loot/Chest.h"
#include "items/loot/LootEngine.h"
#include "items/loot/OwedItems.h"
#include "items/loot/RewardPedestal.h"
#include "items/pickups/CarriedPickup.h"
#include "items/pickups/CurrencyPickup.h"
#include "items/pickups/PileOfDarkSoulsPickup.h"
#include "modes/PunchoutController.h"
#include "net/GameNetPortal.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "run/PickupObjectDatabase.h"
#include "run/RunStatic.h"
#include "run/SavedRun.h"
#include "run/StaticReferenceManager.h"
#include "run/ThingMemory.h"
#include "run/WhoPlays.h"
#include "ui/Minimap.h"
#include "world/debris/DebrisObject.h"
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
    if (keeper && keeper->m_wonRoom == &room) return true;
    return !room.IsSealed() && !room.CompletelyPreventLeaving &&
           !room.HasActiveEnemies(RoomHandler::ActiveEnemyType::RoomClear);
}

bool RunKeeper::IsInFight() const {
    if (m_isLastFight || PunchoutController::IsActive) return true;
    return m_hasBegun && std::ranges::any_of(GameManager::Instance()->AllPlayers(), [](const PlayerController* player) {
               return player && player->healthHaver()->IsAlive() && player->CurrentRoom() &&
                      !IsAtPeace(*player->CurrentRoom());
           });
}

// --- What waits on the floor ---

static std::span<const Ref<RoomHandler>> Rooms() {
    const DungeonData* data = GameManager::Instance()->Dungeon()->data;
    return data ? std::span<const Ref<RoomHandler>>(data->rooms) : std::span<const Ref<RoomHandler>>();
}

bool RunKeeper::WasLaidOut(const IUsableOnce* thing) const {
    return std::ranges::any_of(m_things, [thing](const Thing& each) { return each.thing.Get() == thing; });
}

bool RunKeeper::WasLyingThere(const Component* thing) const {
    return std::ranges::any_of(m_lyingThings, [thing](const LyingThing& each) { return each.thing == thing; });
}

// Null for what isn't a pickup, or belongs to somebody.
static PickupObject* FindPickupIn(const GameObject& carrier) {
    auto* pickup = carrier.GetComponentInChildren<PickupObject>(true);
    if (!pickup || pickup->IsDestroyed() || pickup->PreventSaveSerialization ||
        !PickupObjectDatabase::GetById(pickup->PickupObjectId))
        return nullptr;
    if (const auto* coin = As<CurrencyPickup>(pickup); coin && (!coin->IsMetaCurrency || coin->HasBeenPickedUp()))
        return nullptr;  // money is counted by itself
    const auto* gun = As<Gun>(pickup);
    const auto* item = As<PassiveItem>(pickup);
    return (gun && gun->CurrentOwner()) || (item && item->Owner()) ? nullptr : pickup;
}
static PickupObject* FindPickup(const DebrisObject* debris) {
    // What has only just dropped doesn't know yet what it is.
    const bool mayBeOne = debris && (debris->IsPickupObject() || debris->GetComponent<PickupObject>());
    return mayBeOne ? FindPickupIn(*debris->gameObject()) : nullptr;
}

// Also money.
static bool LiesAbout(const DebrisObject* debris) {
    const auto* coin = debris ? debris->GetComponent<CurrencyPickup>() : nullptr;
    return coin ? !coin->HasBeenPickedUp() : FindPickup(debris) != nullptr;
}

// What was placed on the floor, or thrown and has rolled there, is no debris.
static bool LiesByItself(const PickupObject* pickup) {
    if (!pickup || pickup->GetComponent<DebrisObject>()) return false;
    if (const auto* item = As<PlayerItem>(pickup)) return item->ForceAsExtant && !item->PickedUp();
    const auto* carried = As<CarriedPickup>(pickup);
    return carried && !carried->PickedUp();
}
static bool IsThere(const Component* thing) {
    return LiesAbout(As<DebrisObject>(thing)) || LiesByItself(As<PickupObject>(thing));
}

// Whoever leaves a mimic alive finds what was in its chest, but not the mimic.
static bool HoldsChest(const AIActor& enemy) {
    return enemy.IsMimicEnemy() && !GameStatsManager::Instance()->IsRainbowRun();
}

Ref<MidGameFloorData> RunKeeper::LookAtFloor() {
    if (m_resumed) return m_resumed;
    Ref<MidGameFloorData> floor = New<MidGameFloorData>();
    if (!m_hasBegun) return floor;  // nobody has done anything yet
    const std::vector<Ref<DebrisObject>>& gifts = Chest::RainbowGifts;
    const std::vector<PileOfDarkSoulsPickup*> piles = PileOfDarkSoulsPickup::All();
    for (const PileOfDarkSoulsPickup* pile : piles) {
        floor->piles.push_back({XY(pile->transform()->Position()), pile->TargetPlayerID, pile->containedCurrency, {}});
        for (PassiveItem* item : pile->passiveItems) floor->piles.back().items.emplace_back(item);
    }
    for (const Ref<DebrisObject>& debris : StaticReferenceManager::AllDebris) {
        PickupObject* pickup = WasLyingThere(debris) ? nullptr : FindPickup(debris);
        if (std::ranges::any_of(piles, [&](const auto* pile) { return pile->Holds(pickup); })) continue;
        if (pickup && std::ranges::find(gifts, debris) != gifts.end())
            floor->rainbowGifts.push_back(pickup->PickupObjectId);
        else if (pickup)
            floor->Add(pickup);
    }
    for (const InterfaceRef<IPlayerInteractable>& each : RoomHandler::unassignedInteractableObjects)
        if (auto* pickup = dynamic_cast<PickupObject*>(each.Get()); LiesByItself(pickup) && !WasLyingThere(pickup))
            floor->Add(pickup);
    for (const Projectile* shot : StaticReferenceManager::AllProjectiles())
        if (PickupObject* thrown =
                shot && !shot->GetComponent<DebrisObject>() ? FindPickupIn(*shot->gameObject()) : nullptr)
            floor->Add(thrown);
    for (const OwedItems* owed : OwedItems::All())
        for (const PickupObject* item : owed->Items())
            if (owed->IsChoice())
                floor->rainbowGifts.push_back(item->PickupObjectId);
            else
                floor->AddNew(item);
    for (const Chest* chest : StaticReferenceManager::AllChests) {
        // Whoever leaves the sheep's box has chosen.
        if (!chest || chest->IsUsedUp() || WasLaidOut(chest) || chest->isBeeBeeChest) continue;
        floor->chests.push_back(CachedChestData(chest).Serialize());
        floor->mimics.push_back(chest->IsMimic());
    }
    for (RewardPedestal* pedestal : RewardPedestal::All) {
        if (!pedestal || WasLaidOut(pedestal)) continue;
        if (const PickupObject* item = pedestal->PromisedItem()) floor->AddNew(item);
        for (const PickupObject* item : pedestal->PromisedTertiarySet()) floor->AddNew(item);
    }
    for (const AIActor* enemy : StaticReferenceManager::AllEnemies)
        if (enemy && !enemy->healthHaver()->IsDead() && HoldsChest(*enemy))
            for (const PickupObject* item : enemy->AdditionalSafeItemDrops) floor->AddNew(item);
    for (const auto& [thing, place] : m_things)
        if (!thing || thing->IsUsedUp()) floor->usedUp.push_back(place);
    for (const auto& [thing, place] : m_lyingThings)
        if (!IsThere(thing)) floor->usedUp.push_back(place);
    for (const auto& [thing, kind, place, number, atFirst] : m_rememberingThings) {
        std::vector<Value> memory = thing ? ThingMemory::Take(*thing) : atFirst;
        if (!thing || memory != atFirst) floor->things.push_back({kind, place, number, !thing, std::move(memory)});
    }
    std::ranges::copy(m_usedUpBelow, std::back_inserter(floor->usedUp));
    std::ranges::copy(m_thingsBelow, std::back_inserter(floor->things));
    // Where only others are left, who have come since, the fight begins anew with the first ones. A mimic comes to
    // rooms that are won already.
    const auto isReplaced = [this](const RoomHandler* room) {
        return room &&
               std::ranges::any_of(room->GetActiveEnemies(RoomHandler::ActiveEnemyType::RoomClear),
                                   [](const AIActor* enemy) { return enemy && !enemy->IsMimicEnemy(); }) &&
               std::ranges::none_of(m_enemies,
                                    [room](const Enemy& each) { return each.room == room && !each.IsBeaten(); });
    };
    for (const Enemy& each : m_enemies)
        if (each.IsBeaten() && !isReplaced(each.room)) floor->beaten.push_back(each.place);
    floor->leadsDownPits = m_leadsDownPits;
    for (const RoomHandler* room : Rooms()) floor->onMap.push_back(room->RevealedOnMap());
    return floor;
}

// --- Going on ---

bool RunKeeper::Enemy::IsBeaten() const { return !enemy || enemy->healthHaver()->IsDead(); }

void RunKeeper::Begin() {
    m_hasBegun = true;
    // A past is one story. Who leaves in its midst begins it anew, else it would go on without those who tell it.
    if (GameManager::Instance()->CurrentLevelOverrideState() == GameManagerLevelOverrideState::CHARACTER_PAST)
        BeginLastFight();
    NoteThings({});
    for (const Ref<DebrisObject>& debris : StaticReferenceManager::AllDebris)
        if (LiesAbout(debris)) m_lyingThings.push_back({debris, XY(debris->transform()->Position())});
    for (PickupObject* pickup : FindAll<PickupObject>(true))
        if (LiesByItself(pickup)) m_lyingThings.push_back({pickup, XY(pickup->transform()->Position())});
    for (RoomHandler* room : Rooms())
        for (AIActor* enemy : room->GetActiveEnemies(RoomHandler::ActiveEnemyType::All))
            if (enemy) m_enemies.push_back({enemy, room, XY(enemy->transform()->Position())});
    if (const Ref<MidGameFloorData> resumed = std::exchange(m_resumed, nullptr)) Resume(*resumed);
}

// Those in these rooms, or all.
void RunKeeper::NoteThings(std::span<RoomHandler* const> rooms) {
    const auto isMeant = [rooms](Vector2 place) {
        return rooms.empty() || std::ranges::any_of(rooms, [place](const RoomHandler* room) {
                   return room->ContainsPosition(ToIntVector2(place, VectorConversions::Floor));
               });
    };
    for (IUsableOnce* thing : FindAll<IUsableOnce>(true)) {
        const Vector2 place = XY(dynamic_cast<const Component*>(thing)->transform()->Position());
        if (isMeant(place) && !thing->IsUsedUp()) m_things.push_back({thing, place});
    }
    for (Component* thing : FindAll<Component>(true)) {
        const Vector2 place = XY(thing->transform()->Position());
        if (!ThingMemory::HasAny(*thing) || !isMeant(place)) continue;
        const std::string kind = thing->GetClass().name;
        auto isLikeIt = [&](const RememberingThing& each) { return each.kind == kind && each.place == place; };
        const auto number = static_cast<int>(std::ranges::count_if(m_rememberingThings, isLikeIt));
        m_rememberingThings.push_back({thing, kind, place, number, ThingMemory::Take(*thing)});
    }
}

void RunKeeper::Include(std::span<RoomHandler* const> rooms) {
    if (!m_hasBegun) return;
    NoteThings(rooms);
    UseUpAgain(std::exchange(m_usedUpBelow, {}));
    RemindThings(std::exchange(m_thingsBelow, {}));
}

namespace {
// Free places around the players, the nearest first, so that nothing covers another thing.
class WaitingPlaces {
public:
    WaitingPlaces() {
        const Dungeon& floor = *GameManager::Instance()->Dungeon();
        const Vector2 arrival = GameManager::Instance()->PrimaryPlayer()->CenterPosition();
        m_room = floor.data->Entrance;
        for (IntVector2 cell : m_room->roomCellsWithoutExits) {
            const CellData* data = (*floor.data)[cell];
            const bool isFree = data && data->type == CellType::FLOOR && !data->isOccupied && !data->PreventRewardSpawn;
            if (isFree && !IsNearAnybody(cell.ToCenterVector2())) m_cells.push_back(cell);
        }
        std::ranges::stable_sort(
            m_cells, {}, [arrival](IntVector2 cell) { return Vector2::Distance(cell.ToCenterVector2(), arrival); });
        if (m_cells.empty()) m_cells.push_back(ToIntVector2(arrival));
    }

    Vector2 Next() {
        const IntVector2 place = m_cells.front();
        if (std::ranges::all_of(m_cells, [&](IntVector2 cell) { return IsNear(cell, place); })) return Middle(place);
        std::erase_if(m_cells, [&](IntVector2 cell) { return IsNear(cell, place); });
        return Middle(place);
    }

    IntVector2 NextForChest() {
        constexpr IntVector2 kSize(3, 2);
        const IntVector2 place = m_room->GetBestRewardLocation(kSize, Next(), true);
        for (int i = 0; i < kSize.x * kSize.y; ++i)
            if (CellData* covered =
                    (*GameManager::Instance()->Dungeon()->data)[place + IntVector2(i % kSize.x, i / kSize.x)])
                covered->isOccupied = true;
        KeepAwayFrom(place, kSize);
        return place;
    }

private:
    // Its lid would hide what lies there.
    void KeepAwayFrom(IntVector2 chest, IntVector2 size) {
        std::erase_if(m_cells, [=](IntVector2 cell) {
            const IntVector2 way = cell - chest;
            return way.x >= -1 && way.y >= -1 && way.x <= size.x && way.y <= size.y;
        });
        if (m_cells.empty()) m_cells.push_back(chest);
    }
    // What he touches he has.
    static bool IsNearAnybody(Vector2 place) {
        constexpr float kDistance = 1.5f;
        return std::ranges::any_of(GameManager::Instance()->AllPlayers(), [place](const PlayerController* player) {
            return player && Vector2::Distance(place, player->CenterPosition()) < kDistance;
        });
    }
    static Vector2 Middle(IntVector2 cell) { return cell.ToCenterVector2(); }
    static bool IsNear(IntVector2 cell, IntVector2 place) {
        return std::abs(cell.x - place.x) < 2 && std::abs(cell.y - place.y) < 2;
    }

    Ref<RoomHandler> m_room;
    std::vector<IntVector2> m_cells;
};

// Null for what there is no more. The rat leaves it alone, as it does what a fallen partner has dropped.
DebrisObject* LayDown(int id, Vector2 at) {
    const PickupObject* original = PickupObjectDatabase::GetById(id);
    if (!original) return nullptr;
    const Vector3 place = ToVector3ZisY(at);
    GameObject* thing = GameObject::Instantiate(original->gameObject(), place);
    if (auto* pickup = thing->GetComponentInChildren<PickupObject>(true))
        pickup->IgnoredByRat = pickup->ClearIgnoredByRatFlagOnPickup = true;
    return LootEngine::SpawnInternal(thing, place, {}, 0);
}

template <class Item, class Saved>
void LayDown(const std::vector<Saved>& items, WaitingPlaces& places) {
    for (const Saved& saved : items) {
        const DebrisObject* debris = LayDown(saved.PickupID, places.Next());
        auto* item = debris ? debris->gameObject()->GetComponentInChildren<Item>(true) : nullptr;
        if (item && !saved.IsNew()) saved.ApplyTo(item);
    }
}
}  // namespace

// What stood nearest to the place when the players came. Null when it isn't there.
template <class Thing>
static Thing* FindAt(std::vector<Thing>& things, Vector2 place, auto isMeant) {
    constexpr float kSamePlace = 1;
    Thing* nearest = nullptr;
    float least = kSamePlace;
    for (Thing& each : things) {
        const float distance = Vector2::Distance(each.place, place);
        if (distance > least || (nearest && distance == least) || !isMeant(each)) continue;
        nearest = &each;
        least = distance;
    }
    return nearest;
}

void RunKeeper::Resume(const MidGameFloorData& floor) {
    TakeAwayTheBeaten(floor);
    UseUpAgain(floor.usedUp);
    RemindThings(floor.things);
    // Curtains are drawn aside then, and the like.
    for (RoomHandler* room : Rooms())
        if (room->isReconnectAndvisited) room->GoOnAsWon();
    OpenWays(floor);
    LeavePiles(floor);
    WaitingPlaces places;
    for (size_t i = 0; i < floor.chests.size(); ++i) {
        Chest* chest = CachedChestData(floor.chests[i]).SpawnChest(places.NextForChest());
        if (chest && i < floor.mimics.size()) chest->SetIsMimic(floor.mimics[i]);
    }
    LayDown<Gun>(floor.guns, places);
    LayDown<PlayerItem>(floor.activeItems, places);
    LayDown<PickupObject>(floor.otherItems, places);
    std::vector<Ref<DebrisObject>> gifts;
    for (int id : floor.rainbowGifts)
        if (DebrisObject* gift = LayDown(id, places.Next())) gifts.emplace_back(gift);
    if (!gifts.empty()) StartRoutine(Chest::LetTakeOne(nullptr, std::move(gifts)));
}

void RunKeeper::LeavePiles(const MidGameFloorData& floor) {
    for (const auto& [place, playerIndex, currency, items] : floor.piles) {
        auto* pile = PileOfDarkSoulsPickup::LeaveAt(place, playerIndex, currency);
        for (const MidGamePassiveItemData& saved : items) {
            DebrisObject* debris = LayDown(saved.PickupID, place);
            if (!debris) continue;
            pile->Swallow(debris);
            saved.ApplyTo(pile->passiveItems.back());
        }
    }
}

void RunKeeper::MeetAgain(const RoomHandler& room) {
    if (m_wonRoom == &room) m_wonRoom = nullptr;
    for (AIActor* enemy : room.GetActiveEnemies(RoomHandler::ActiveEnemyType::All)) {
        auto isMeant = [&](const Enemy& each) { return each.room.Get() == &room && each.IsBeaten(); };
        if (Enemy* former = enemy ? FindAt(m_enemies, XY(enemy->transform()->Position()), isMeant) : nullptr)
            former->enemy = enemy;
    }
}

void RunKeeper::TakeAwayTheBeaten(const MidGameFloorData& floor) {
    auto takeAway = [](Enemy& beaten) {
        const Ref<AIActor> enemy = std::exchange(beaten.enemy, nullptr);
        beaten.room->DeregisterEnemy(enemy, true);
        if (auto* leadsOn = enemy->GetComponent<IRemembers>())
            leadsOn->GoOnAsRemembered();
        else
            enemy->gameObject()->Destroy();
    };
    for (Vector2 place : floor.beaten)
        if (Enemy* beaten = FindAt(m_enemies, place, [](const Enemy& each) { return each.enemy; })) takeAway(*beaten);
    // Also whoever wasn't there before, as in older runs.
    for (Enemy& each : m_enemies)
        if (each.enemy && each.room->isReconnectAndvisited && !each.enemy->IgnoreForRoomClear) takeAway(each);
}

void RunKeeper::UseUpAgain(const std::vector<Vector2>& places) {
    for (Vector2 place : places) {
        auto isThere = [](const Thing& each) { return each.thing && !each.thing->IsUsedUp(); };
        if (const Thing* found = FindAt(m_things, place, isThere))
            found->thing->UseUp();
        else if (LyingThing* taken = FindAt(m_lyingThings, place, [](const LyingThing& each) { return each.thing; }))
            std::exchange(taken->thing, nullptr)->gameObject()->Destroy();
        else
            m_usedUpBelow.push_back(place);
    }
}

void RunKeeper::RemindThings(const std::vector<MidGameThingData>& things) {
    for (const MidGameThingData& thing : things) {
        const auto& [kind, place, number, isGone, memory] = thing;
        auto isMeant = [&](const RememberingThing& each) {
            return each.thing && each.kind == kind && each.number == number;
        };
        const RememberingThing* found = FindAt(m_rememberingThings, place, isMeant);
        if (!found)
            m_thingsBelow.push_back(thing);
        else if (isGone)
            found->thing->gameObject()->Destroy();
        else
            ThingMemory::GiveBack(*found->thing, memory);
    }
}

void RunKeeper::OpenWays(const MidGameFloorData& floor) {
    Minimap* map = Minimap::Instance();
    for (size_t i = 0; map && i < std::min(Rooms().size(), floor.onMap.size()); ++i) {
        if (!floor.onMap[i] || Rooms()[i]->RevealedOnMap()) continue;
        Rooms()[i]->SetRevealedOnMap(true);
        map->RevealMinimapRoom(Rooms()[i], true);
    }
    if (floor.leadsDownPits) LeadDownPits();
}

void RunKeeper::NoteVictory(RoomHandler* room) { m_wonRoom = room; }

void RunKeeper::LeadDownPits() {
    m_leadsDownPits = true;
    HelicopterDeathController::LeadDownPits();
}

// --- Saving ---

bool RunKeeper::MayTouchRun() const {
    GameManager* game = m_hasBegun ? GameManager::InLevel() : nullptr;
    if (!game || game->IsFoyer() || game->InTutorial || !SavedRun::IsOfThisFloor() || !IsAnybodyHere() ||
        GameNetPortal::IsViceClient())
        return false;
    return !IsInFight() && std::ranges::none_of(game->AllPlayers(), [](const PlayerController* player) {
        return player && IsBusy(*player);
    });
}

static int NumberOf(const Value& value) {
    return value.IsText() ? static_cast<int>(HashOf(value.AsText())) : static_cast<int>(value.AsFloat() * 16);
}

static void AddPossessions(const PlayerController& player, std::vector<int>& numbers) {
    const HealthHaver& health = *player.healthHaver();
    numbers.insert(numbers.end(), {static_cast<int>(health.GetCurrentHealth() * 2), static_cast<int>(health.Armor()),
                                   player.Blanks(), player.carriedConsumables.DuzEvudirs(), player.NumRoomsCleared,
                                   static_cast<int>(player.ownerlessStatModifiers.size())});
    if (player.inventory)
        for (const Gun* gun : player.inventory->AllGuns())
            numbers.insert(numbers.end(), {gun->PickupObjectId, gun->CurrentAmmo(), gun == player.CurrentGun()});
    for (const PlayerItem* item : player.activeItems)
        numbers.insert(numbers.end(),
                       {item->PickupObjectId, item->numberOfUses, item->IsOnCooldown(), item == player.CurrentItem()});
    for (const PassiveItem* item : player.passiveItems) numbers.push_back(item->PickupObjectId);
    for (const PickupObject* item : player.additionalItems)
        if (item) numbers.push_back(item->PickupObjectId);
}

std::vector<int> RunKeeper::LookAtRun() {
    GameManager& game = *GameManager::Instance();
    const Ref<MidGameFloorData> floor = LookAtFloor();
    std::vector<int> numbers{game.PrimaryPlayer()->carriedConsumables.Currency() + SavedRun::CoinsOnFloor(),
                             static_cast<int>(floor->ItemCount()),
                             static_cast<int>(floor->chests.size()),
                             static_cast<int>(floor->usedUp.size()),
                             static_cast<int>(floor->beaten.size()),
                             static_cast<int>(floor->piles.size()),
                             static_cast<int>(std::ranges::count(floor->onMap, true)),
                             static_cast<int>(std::ranges::count(game.GetCurrentLayerRoomPassedList(), true))};
    for (const auto& [name, value] : RunStatic::TakeAll()) numbers.push_back(static_cast<int>(value * 16));
    for (const MidGameThingData& thing : floor->things)
        for (const Value& value : thing.memory) numbers.push_back(NumberOf(value));
    for (const PlayerController* player : game.AllPlayers())
        if (player) AddPossessions(*player, numbers);
    return numbers;
}

void RunKeeper::SaveIfChanged() {
    std::vector<int> now = LookAtRun();
    if (std::exchange(m_saved, now) != now) SavedRun::Renew();
}

void RunKeeper::EachFrame() {
    constexpr float kPause = 0.5f, kOnlinePause = 5;
    if (!m_hasBegun && GameManager::InLevel() && !Dungeon::IsGenerating) Begin();
    m_timeToLook -= Time::UnscaledDeltaTime();
    if (!TwinFile::HasFinished()) return;  // nobody who plays waits for the disk
    const bool wasInFight = std::exchange(m_isInFight, IsInFight());
    if ((m_timeToLook > 0 && !wasInFight) || !MayTouchRun()) return;
    m_timeToLook = GameNetPortal::IsMultiplayerMode() ? kOnlinePause : kPause;
    if (wasInFight || IsDoneForNow()) SaveIfChanged();
}

// Somebody who shoots at pots or gathers coins isn't, but doesn't go on for ever.
bool RunKeeper::IsDoneForNow() {
    constexpr int kMostLooks = 10;
    const std::vector<int> now = LookAtRun();
    const bool isCalm = std::exchange(m_seen, now) == now;
    m_looksSinceChange = now == m_saved ? 0 : m_looksSinceChange + 1;
    return isCalm || m_looksSinceChange >= kMostLooks;
}

void RunKeeper::WhenPaused(bool isPaused) {
    if (isPaused && MayTouchRun()) SaveIfChanged();
}

void RunKeeper::WhenQuitting() {
    if (MayTouchRun()) SaveIfChanged();
}
