/*
 * Writes what still waits on a floor into a MidGameFloorData and lays it out again in the entrance
 * room. Collect takes the piles first, because AddLying has to know what they hold, and then loose
 * things, owed items, chests, pedestals and mimics. LayDown returns piles to their own places,
 * while chests, items and gifts get theirs from one shared WaitingPlaces. Saved things come back
 * as new objects made from their ids, to which the saved state is then applied.
 */
#include "items/WaitingItems.h"

#include "combat/guns/Gun.h"
#include "combat/shots/Projectile.h"
#include "core/Vector3Extensions.h"
#include "dungeon/Dungeon.h"
#include "dungeon/rooms/RoomHandler.h"
#include "items/IPlayerInteractable.h"
#include "items/LyingItems.h"
#include "items/PassiveItem.h"
#include "items/active/PlayerItem.h"
#include "items/loot/CachedChestData.h"
#include "items/loot/Chest.h"
#include "items/loot/LooseMimic.h"
#include "items/loot/LootEngine.h"
#include "items/loot/OwedItems.h"
#include "items/loot/RewardPedestal.h"
#include "items/pickups/PileOfDarkSoulsPickup.h"
#include "player/LostThings.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "run/MidGameFloorData.h"
#include "run/PickupObjectDatabase.h"
#include "run/StaticReferenceManager.h"
#include "world/debris/DebrisObject.h"

// --- What is there ---

static void AddLying(MidGameFloorData& floor, const FloorThings& things, FloorThings::Whose whose,
                     const std::vector<PileOfDarkSoulsPickup*>& piles) {
    // Online, what was dropped or offered lies there for the partner as well, who may take it.
    const auto isMeant = [whose](const PickupObject* pickup) {
        // A pickup without a net id counts in either case, one with an id only for Alls.
        return pickup && (whose == FloorThings::Whose::Alls || pickup->NetCustomObjectId.empty());
    };
    const std::vector<Ref<DebrisObject>>& gifts = Chest::RainbowGifts;
    for (const Ref<DebrisObject>& debris : StaticReferenceManager::AllDebris) {
        // What things already has becomes null here, which isMeant turns down.
        PickupObject* pickup = things.Has(debris) ? nullptr : LyingItems::Find(debris);
        // What a pile holds is saved with that pile and would come back twice if it were added
        // here too.
        if (!isMeant(pickup) || std::ranges::any_of(piles, [&](const auto* pile) { return pile->Holds(pickup); }))
            continue;
        // Gifts are kept apart by id, because LayDown must offer them as one choice again and not
        // as separate finds.
        if (std::ranges::find(gifts, debris) != gifts.end())
            floor.rainbowGifts.push_back(pickup->PickupObjectId);
        else
            floor.Add(pickup);
    }
    // One can interact with more than pickups, hence the cast.
    for (const InterfaceRef<IPlayerInteractable>& each : RoomHandler::unassignedInteractableObjects)
        if (auto* pickup = dynamic_cast<PickupObject*>(each.Get());
            LyingItems::LiesByItself(pickup) && !things.Has(pickup) && isMeant(pickup))
            floor.Add(pickup);
    // A thrown thing is looked for inside its projectile. One that has a DebrisObject is left to
    // the loop over the debris.
    for (const Projectile* shot : StaticReferenceManager::AllProjectiles())
        if (PickupObject* thrown =
                shot && !shot->GetComponent<DebrisObject>() ? LyingItems::FindIn(*shot->gameObject()) : nullptr;
            isMeant(thrown))
            floor.Add(thrown);
}

void WaitingItems::Collect(MidGameFloorData& floor, const FloorThings& things, FloorThings::Whose whose) {
    const std::vector<PileOfDarkSoulsPickup*> piles = PileOfDarkSoulsPickup::All();
    for (const PileOfDarkSoulsPickup* pile : piles) {
        // The entry starts without items, and the next line fills the one just added, so that they
        // come back inside the same pile.
        floor.piles.push_back({XY(pile->transform()->Position()), pile->TargetPlayerID, pile->containedCurrency, {}});
        for (PassiveItem* item : pile->passiveItems) floor.piles.back().items.emplace_back(item);
    }
    AddLying(floor, things, whose, piles);
    // Items owed as a choice join the rainbow gifts, those owed outright are added as new.
    for (const OwedItems* owed : OwedItems::All())
        for (const PickupObject* item : owed->Items())
            if (owed->IsChoice())
                floor.rainbowGifts.push_back(item->PickupObjectId);
            else
                floor.AddNew(item);
    for (const Chest* chest : StaticReferenceManager::AllChests) {
        // Whoever leaves the sheep's box has chosen.
        if (!chest || chest->IsUsedUp() || things.Has(chest) || chest->isBeeBeeChest) continue;
        floor.chests.push_back(CachedChestData(chest).Serialize());
        // Runs in step with chests: LayDown gives flag i to chest i, so both lists must grow
        // together.
        floor.mimics.push_back(chest->IsMimic());
    }
    // The pedestal itself isn't kept, only what it promises, which will lie on the floor by itself
    // later.
    for (RewardPedestal* pedestal : RewardPedestal::All) {
        if (!pedestal || things.Has(pedestal)) continue;
        if (const PickupObject* item = pedestal->PromisedItem()) floor.AddNew(item);
        for (const PickupObject* item : pedestal->PromisedTertiarySet()) floor.AddNew(item);
    }
    LooseMimic::Collect(floor);
    floor.lost = LostThings::Ids();
}

// --- Laying it down again ---

// The rat leaves it alone, as it does what a fallen partner has dropped.
static DebrisObject* LayNew(int id, Vector2 at) {
    // An id that the database doesn't know gives null, and callers have to expect that.
    const PickupObject* original = PickupObjectDatabase::GetById(id);
    if (!original) return nullptr;
    const float fall = Is<Gun>(original) ? 2 : 0.5f;  // as things do that come into the world
    // The thing starts above its place: for (10, 5) a gun appears at (10, 7) and anything else at
    // (10, 5.5).
    const Vector3 place = ToVector3ZisY(at + Vector2(0, fall));
    GameObject* thing = GameObject::Instantiate(original->gameObject(), place);
    if (auto* pickup = thing->GetComponentInChildren<PickupObject>(true))
        pickup->IgnoredByRat = pickup->ClearIgnoredByRatFlagOnPickup = true;
    return LootEngine::SpawnInternal(thing, place, {}, 0);
}

namespace {
// Free places around the players, the nearest first, so that nothing covers another thing.
class WaitingPlaces {
public:
    // The players must already stand where they arrive, because their positions decide which cells
    // are left out and which come first.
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
        // Next reads the front without a check, so the list must not be empty. Without a free
        // cell, things land where the first player stands.
        if (m_cells.empty()) m_cells.push_back(ToIntVector2(arrival));
    }

    Vector2 Next() {
        // Hands out the nearest cell and strikes it out with its eight neighbours: after (4, 4),
        // the cell (5, 5) is gone but (6, 4) is still there.
        const IntVector2 place = m_cells.front();
        // When only neighbours are left, nothing is struck out, so the list stays filled and
        // further things share this place.
        if (std::ranges::all_of(m_cells, [&](IntVector2 cell) { return IsNear(cell, place); })) return Middle(place);
        std::erase_if(m_cells, [&](IntVector2 cell) { return IsNear(cell, place); });
        return Middle(place);
    }

    IntVector2 NextForChest() {
        constexpr IntVector2 kSize(3, 2);
        // Next gives only the place to start from, and uses it up even if the room chooses
        // another.
        const IntVector2 place = m_room->GetBestRewardLocation(kSize, Next(), true);
        // Goes through the 3 by 2 cells row by row: i = 4 is the offset (1, 1). The cells in
        // m_cells were picked before this mark was set, so KeepAwayFrom has to remove them
        // separately.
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
            // Takes away the chest's cells and a ring of one around them: for a chest at (10, 10),
            // x from 9 to 13 and y from 9 to 12.
            return way.x >= -1 && way.y >= -1 && way.x <= size.x && way.y <= size.y;
        });
        // Keeps the list filled for Next, at the price of laying things at the chest.
        if (m_cells.empty()) m_cells.push_back(chest);
    }
    // What he touches he has.
    static bool IsNearAnybody(Vector2 place) {
        constexpr float kDistance = 2;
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

template <class Item, class Saved>
PickupObject* LaySaved(const Saved& saved, Vector2 at) {
    // Item is the component that the saved state fits. What was saved as new keeps the state of
    // its prefab, and the result is null if the id or the component isn't found.
    const DebrisObject* debris = LayNew(saved.PickupID, at);
    auto* item = debris ? debris->gameObject()->GetComponentInChildren<Item>(true) : nullptr;
    if (item && !saved.IsNew()) saved.ApplyTo(item);
    return item;
}

template <class Item, class Saved>
void LayEach(const std::vector<Saved>& items, const std::vector<int>& lost, WaitingPlaces& places) {
    for (const Saved& saved : items) {
        // The place is used up even if the id is no longer known.
        PickupObject* item = LaySaved<Item>(saved, places.Next());
        // The things are new objects, so those that were lost can be told only by their id.
        if (item && std::ranges::count(lost, saved.PickupID) > 0) LostThings::Note(item);
    }
}
}  // namespace

PickupObject* WaitingItems::LayOne(const MidGameFloorData& kept, Vector2 at) {
    // Takes the first entry it finds, guns before active items before others, and looks at nothing
    // else in the record.
    if (!kept.guns.empty()) return LaySaved<Gun>(kept.guns.front(), at);
    if (!kept.activeItems.empty()) return LaySaved<PlayerItem>(kept.activeItems.front(), at);
    return kept.otherItems.empty() ? nullptr : LaySaved<PickupObject>(kept.otherItems.front(), at);
}

static void LeavePiles(const MidGameFloorData& floor) {
    for (const auto& [place, playerIndex, currency, items] : floor.piles) {
        auto* pile = PileOfDarkSoulsPickup::LeaveAt(place, playerIndex, currency);
        for (const MidGamePassiveItemData& saved : items) {
            DebrisObject* debris = LayNew(saved.PickupID, place);
            if (!debris) continue;
            // ApplyTo goes to the pile's last item, so Swallow must have put it there first.
            pile->Swallow(debris);
            saved.ApplyTo(pile->passiveItems.back());
        }
    }
}

void WaitingItems::LayDown(const MidGameFloorData& floor) {
    LeavePiles(floor);
    for (const MidGameMimicData& mimic : floor.looseMimics) LooseMimic::PutBack(mimic);
    // Chests take their places first, since each needs six cells and a free ring; laid later, they
    // could cover things that already lie there.
    WaitingPlaces places;
    for (size_t i = 0; i < floor.chests.size(); ++i) {
        Chest* chest = CachedChestData(floor.chests[i]).SpawnChest(places.NextForChest());
        // A record may have fewer flags than chests; a chest without one stays as it was spawned.
        if (chest && i < floor.mimics.size()) chest->SetIsMimic(floor.mimics[i]);
    }
    LayEach<Gun>(floor.guns, floor.lost, places);
    LayEach<PlayerItem>(floor.activeItems, floor.lost, places);
    LayEach<PickupObject>(floor.otherItems, floor.lost, places);
    std::vector<Ref<DebrisObject>> gifts;
    for (int id : floor.rainbowGifts)
        if (DebrisObject* gift = LayNew(id, places.Next())) gifts.emplace_back(gift);
    // One routine gets all the gifts, so that together they remain a single choice.
    if (!gifts.empty()) GameManager::Instance()->Dungeon()->StartRoutine(Chest::LetTakeOne(nullptr, std::move(gifts)));
}
