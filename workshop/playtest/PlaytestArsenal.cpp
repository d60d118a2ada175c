/*
 * Gives the hero one kit of guns and items after the other and has each thing tried. Try takes a
 * small step at each call: it gets him to a room with enemies, works on the last of m_things, and
 * once none is left, strips him, waits until he has recovered and hands him the next kit. A kit
 * with a plight goes through Suffer instead. m_kit is the index of the next kit, so the one in use
 * is at m_kit - 1.
 */
#include "playtest/PlaytestArsenal.h"

#include "actors/AIActor.h"
#include "actors/HealthHaver.h"
#include "combat/guns/Gun.h"
#include "combat/guns/GunInventory.h"
#include "combat/shots/Projectile.h"
#include "dungeon/cells/CellArea.h"
#include "dungeon/cells/DungeonData.h"
#include "dungeon/prototypes/PrototypeDungeonRoomRoomCategory.h"
#include "dungeon/rooms/RoomHandler.h"
#include "items/PassiveItem.h"
#include "items/active/PlayerItem.h"
#include "items/loot/Chest.h"
#include "items/loot/GenericLootTable.h"
#include "items/loot/LootEngine.h"
#include "items/loot/RewardManager.h"
#include "items/synergies/AdvancedSynergyDatabase.h"
#include "items/synergies/AdvancedSynergyEntry.h"
#include "net/GameNetPortal.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "playtest/PlaytestClock.h"
#include "playtest/PlaytestPad.h"
#include "render/spkSprite.h"
#include "run/EnemyDatabase.h"
#include "run/GameManager.h"
#include "run/GlobalItemIds.h"
#include "run/OrvikResources.h"
#include "run/PickupObjectDatabase.h"
#include "run/StaticReferenceManager.h"
#include "world/debris/DebrisObject.h"

bool PlaytestArsenal::Try(const PlaytestSight& sight, PlaytestPad& pad) {
    if (m_kits.empty()) CollectKits();
    // Must be asked first: a kit with a plight leaves m_things empty, so the code below would
    // already move on to the next one.
    if (m_plight) {
        Suffer(sight, pad);
        return true;
    }
    if (!FindFight(sight)) return true;
    while (!m_things.empty() && !m_things.back()) PutDown();  // it was the last of it
    if (m_things.empty()) {
        // Also runs before the first kit, where it takes away what he came with and remembers how
        // he is then.
        if (!HasRecovered(*sight.hero)) return true;
        // Asked only after the recovery, so that the last kit's aftermath is looked at as well.
        // PutDown may have added kits until then.
        if (m_kit == m_kits.size()) return false;
        TakeKit(*sight.hero);
        return true;
    }
    Handle(sight, pad, *m_things.back());
    return true;
}

// --- What to try ---

// As few as it takes.
static std::vector<int> PartsOf(const AdvancedSynergyEntry& synergy) {
    // All mandatory parts, then optional ones by turns, gun, item, gun, item, until there are
    // enough. With one mandatory gun, three needed, two optional guns and one optional item, it
    // takes the mandatory gun, the first optional gun and the item.
    std::vector<int> parts = synergy.MandatoryGunIDs;
    parts.insert(parts.end(), synergy.MandatoryItemIDs.begin(), synergy.MandatoryItemIDs.end());
    const std::vector<int>&guns = synergy.OptionalGunIDs, &items = synergy.OptionalItemIDs;
    for (size_t i = 0; i < std::max(guns.size(), items.size()); ++i)
        for (const std::vector<int>* choice : {&guns, &items})
            if (i < choice->size() && std::ssize(parts) < synergy.NumberObjectsRequired) parts.push_back((*choice)[i]);
    return parts;
}

// Two with which no hero begins, since he couldn't part with his own.
static std::vector<int> FindCompanions(GenericLootTable& guns) {
    constexpr size_t kCompanions = 2;
    std::vector<int> ids;
    for (const WeightedGameObject& entry : guns.GetCompiledRawItems()) {
        const auto* gun = As<Gun>(PickupObjectDatabase::GetById(entry.pickupId));
        // Guns with endless ammunition are left out, as PutAway takes half of it from each
        // companion.
        if (gun && !gun->PreventStartingOwnerFromDropping && !gun->InfiniteAmmo()) ids.push_back(entry.pickupId);
        if (ids.size() == kCompanions) break;
    }
    return ids;
}

void PlaytestArsenal::CollectKits() {
    std::vector<Kit> all;
    const GameManager& game = *GameManager::Instance();
    for (GenericLootTable* table :
         {game.RewardManager()->GunsLootTable.Get(), game.RewardManager()->ItemsLootTable.Get()})
        for (const WeightedGameObject& entry : table->GetCompiledRawItems()) all.push_back({{entry.pickupId}});
    for (const Ref<AdvancedSynergyEntry>& synergy : game.SynergyManager->synergies) all.push_back({PartsOf(*synergy)});
    m_companions = FindCompanions(*game.RewardManager()->GunsLootTable);
    // Deals the kits out like cards: of 4 parts, seed 6 gets the kits 2, 6, 10 and so on, just as
    // seed 2 does. The two differ in AddPlights and AddPairs, which use the whole seed.
    for (size_t i = static_cast<size_t>(m_seed % m_parts); i < all.size(); i += static_cast<size_t>(m_parts))
        m_kits.push_back(all[i]);
    // Comes after the dealing, since it builds on the kits of this part alone.
    AddPlights();
    AddPairs();
}

static bool IsItem(int id) {
    const PickupObject* thing = PickupObjectDatabase::GetById(id);
    return thing && !Is<Gun>(thing);
}

// One for each item, another one with each round of the seeds.
void PlaytestArsenal::AddPlights() {
    int plight = m_seed;
    // The count is taken before the loop because the loop itself adds kits of one item. If it
    // looked at the growing size, it would find those too and never end.
    for (size_t i = 0, count = m_kits.size(); i < count; ++i)
        if (m_kits[i].ids.size() == 1 && IsItem(m_kits[i].ids[0]))
            m_kits.push_back({m_kits[i].ids, plight++ % PlaytestPlight::Count()});
}

void PlaytestArsenal::AddPairs() {
    constexpr int kPairs = 3;
    // Seeded, so that the same seed draws the same pairs again and a fault can be repeated.
    RandomGenerator random(m_seed);
    const auto& items = GameManager::Instance()->RewardManager()->ItemsLootTable->GetCompiledRawItems();
    const auto draw = [&] { return items[random.Next(0, static_cast<int>(items.size()))].pickupId; };
    for (int i = 0; i < kPairs; ++i) {
        const int one = draw(), other = draw();
        m_kits.push_back({{one, other}});
    }
}

void PlaytestArsenal::TakeKit(PlayerController& hero) {
    // Makes the next HasRecovered strip him again.
    m_isEmptyHanded = false;
    // Moves on before anything is given, since Note names the kit at m_kit - 1 and may be called
    // in the loop below.
    const Kit kit = m_kits[m_kit++];
    if (kit.ids.size() > 1) ++m_synergies;
    for (int id : kit.ids) {
        const PickupObject* original = PickupObjectDatabase::GetById(id);
        if (original)
            LootEngine::TryGivePrefabToPlayer(original->gameObject(), &hero, true);
        else
            Note("doesn't exist");
    }
    if (!hero.activeItems.empty()) SetOut(hero);
    // Returns before m_things is filled: here the things aren't tried one by one, but Suffer uses
    // them while the plight lasts.
    if (kit.plight) {
        m_plight.emplace(*kit.plight);
        return;
    }
    // Collects what he really holds and not what was given, and only what belongs to the kit, so
    // his companions and own guns aren't tried with it. As the last is tried first, guns come
    // before active items, and passive ones come at the end.
    auto take = [&](PickupObject* thing) {
        if (thing && std::ranges::count(kit.ids, thing->PickupObjectId) > 0) m_things.emplace_back(thing);
    };
    for (PassiveItem* item : hero.passiveItems) take(item);
    for (PlayerItem* item : hero.activeItems) take(item);
    for (Gun* gun : hero.inventory->AllGuns()) take(gun);
}

static Chest* ChestIn(const RoomHandler& room) {
    for (Chest* chest : StaticReferenceManager::AllChests)
        if (chest && chest->GetAbsoluteParentRoom() == &room) return chest;
    return nullptr;
}

// But for the gun with which he came, and two more for what needs them. Nothing stays on the floor either.
void PlaytestArsenal::PutAway(PlayerController& hero) const {
    constexpr int kCoins = 200;
    constexpr float kHurt = 1;  // else many things refuse to help
    // Needs m_room, which FindFight has set by the time Try gets here.
    hero.RemoveAllActiveItems();
    hero.RemoveAllPassiveItems();
    hero.inventory->DestroyAllGuns();
    for (int id : m_companions) {
        Gun* gun = hero.inventory->AddGunToInventory(As<Gun>(PickupObjectDatabase::GetById(id)), true);
        // Leaves room for the ammunition that SetOut lays at his feet.
        gun->LoseAmmo(gun->CurrentAmmo() / 2);
    }
    for (int id : hero.startingGunIds)
        hero.inventory->AddGunToInventory(As<Gun>(PickupObjectDatabase::GetById(id)), true);
    // Goes through a copy, since destroying debris may change the list itself.
    for (DebrisObject* debris : std::vector(StaticReferenceManager::AllDebris))
        if (debris && debris->IsPickupObject()) debris->gameObject()->Destroy();
    if (Chest* chest = ChestIn(*m_room)) chest->gameObject()->Destroy();
    hero.carriedConsumables.SetCurrency(kCoins);
    hero.healthHaver()->ForceSetCurrentHealth(kHurt);
}

// What some items are good for: a locked chest, ammunition, and powder some steps away.
void PlaytestArsenal::SetOut(const PlayerController& hero) const {
    const auto cell = m_room->GetNearestAvailableCell(hero.CenterPosition(), IntVector2(2, 2), CellTypes::FLOOR);
    // Without room for the chest, the ammunition and the powder are left out as well.
    if (!cell) return;
    if (Chest* chest = GameManager::Instance()->RewardManager()->SpawnRewardChestAt(*cell)) chest->IsLocked = true;
    LootEngine::SpawnItem(PickupObjectDatabase::GetById(GlobalItemIds::AmmoPickup)->gameObject(),
                          hero.transform()->Position(), {}, 0);
    constexpr Vector2 kAway(6, 0);
    if (const auto far =
            m_room->GetNearestAvailableCell(hero.CenterPosition() + kAway, IntVector2(1, 1), CellTypes::FLOOR))
        GameObject::Instantiate(OrvikResources::Load("Props/PowderBarrel"), far->ToVector2());
}

// --- Against whom ---

bool PlaytestArsenal::FindFight(const PlaytestSight& sight) {
    constexpr size_t kFew = 2;
    // Room and enemies belong to one floor, so a new floor has both chosen anew.
    if (m_floor != sight.floor) {
        m_floor = sight.floor;
        m_room = nullptr;
        m_enemies.clear();
    }
    // Looks for the largest normal room without pits, and takes one with pits only if the first
    // pass finds none. Of two equal rooms the earlier one stays. A room already chosen ends the
    // search at once.
    for (const bool mayHavePits : {false, true}) {
        size_t most = 0;
        if (m_room) break;
        for (const Ref<RoomHandler>& room : sight.floor->rooms) {
            const auto isPit = [&](IntVector2 cell) { return sight.floor->isPit(cell.x, cell.y); };
            if (room->area->IsProceduralRoom ||  // in a passage a chest would be in the way
                room->area->PrototypeRoomCategory != PrototypeDungeonRoomRoomCategory::NORMAL ||
                room->roomCellsWithoutExits.size() <= most ||
                (!mayHavePits && std::ranges::any_of(room->roomCellsWithoutExits, isPit)))
                continue;
            most = room->roomCellsWithoutExits.size();
            m_room = room;
        }
    }
    // After the warp he counts as on his way; only a later call, with a new sight, finds him in
    // the room.
    if (sight.room != m_room) {
        if (const auto cell = m_room->GetRandomAvailableCell(IntVector2(2, 2), CellTypes::FLOOR))
            sight.hero->WarpToPoint(cell->ToCenterVector2());
        return false;
    }
    // Remembers the kinds of enemies when they are first seen. As long as there were none, nobody
    // is sent in below either.
    if (m_enemies.empty())
        for (const AIActor* enemy : sight.enemies) m_enemies.push_back(enemy->EnemyGuid);
    // Fills up to two: with one enemy left, one more comes. The clock picks the kind, so it
    // changes as time passes.
    for (size_t i = sight.enemies.size(); i < kFew && !m_enemies.empty(); ++i) {
        const std::string& guid = m_enemies[static_cast<size_t>(PlaytestClock::Now()) % m_enemies.size()];
        if (const auto cell = m_room->GetRandomAvailableCell(IntVector2(2, 2), CellTypes::FLOOR))
            AIActor::Spawn(EnemyDatabase::GetOrLoadByGuid(guid), *cell, m_room, true);
    }
    return true;
}

// --- How ---

void PlaytestArsenal::Handle(const PlaytestSight& sight, PlaytestPad& pad, PickupObject& thing) {
    // Begins the trial only at the first call for a thing; PutDown clears the mark for the next
    // one.
    if (!std::exchange(m_isTrying, true)) m_trial->Begin(*sight.hero, thing, IsAlone());
    if (m_trial->GoOn(sight, pad)) PutDown();
}

void PlaytestArsenal::PutDown() {
    const PickupObject* thing = m_things.back().operator->();  // also when it is gone
    // What vanished before its trial began counts as unused, too. Passive items are left out,
    // since wearing them is all there is to do.
    if (!(m_isTrying && m_trial->IsUsed()) && !Is<PassiveItem>(thing)) {
        // The chances are shared by all kits, not given to each. While some are left, the whole
        // kit is added at the end once more; after that, the lack of use is noted.
        if (m_secondChances-- > 0)
            m_kits.push_back(Kit(m_kits[m_kit - 1]));
        else
            Note(thing->Name() + " was never used");
    }
    ++(Is<Gun>(thing) ? m_guns : m_items);
    m_things.pop_back();
    m_isTrying = false;
}

// --- What else may happen ---

// He uses it before, and wherever he can.
void PlaytestArsenal::Suffer(const PlaytestSight& sight, PlaytestPad& pad) {
    // All counted in calls: he presses at every 15th, holds the trigger for 20 of each 40, has 45
    // to himself before the plight begins, and is released after 5400 at the latest.
    constexpr int kFirst = 45, kPress = 15, kPull = 40, kLongest = 5400;
    const int frame = ++m_frame;
    if (PlayerItem* item = sight.hero->CurrentItem(); item && frame % kPress == 0) {
        // Without this most presses would fall into the cooldown. An item that is still at work is
        // left alone.
        if (!item->IsActive()) item->ClearCooldowns();
        pad.Tap(InputControlType::RightTrigger);
    }
    if (frame % kPull < kPull / 2) pad.Hold(InputControlType::RightBumper);
    if (frame > kLongest) Note("it never ended");
    // Endure is first called at 45 and then each time until it says that it is over. At 5401 its
    // answer no longer counts, and the plight ends after the note above.
    if (frame < kFirst || (!m_plight->Endure(sight, pad) && frame <= kLongest)) return;
    m_plight.reset();
    ++m_plights;
    // HasRecovered counts with the same field, so it must not find the plight's count there.
    m_frame = 0;
}

// Whoever is hit again and again can't recover.
static void GiveRest(const PlayerController& hero) {
    if (!hero.CurrentRoom()) return;
    // A copy again, as erasing an enemy may take it out of the room's list.
    for (AIActor* enemy : std::vector(hero.CurrentRoom()->ActiveEnemies()))
        if (enemy && enemy->IsNormalEnemy) enemy->EraseFromExistence(false, true);
}

bool PlaytestArsenal::HasRecovered(PlayerController& hero) {
    constexpr int kLongest = 720;
    // The first call after a kit only strips him; the waiting begins with the next.
    if (!std::exchange(m_isEmptyHanded, true)) {
        PutAway(hero);
        // Only before the first kit, so every later recovery is measured against the same state
        // and small losses can't add up unseen.
        if (m_kit == 0) m_poise.Remember(hero);
        m_frame = 0;
        return false;
    }
    const std::string missing = m_poise.Missing(hero);
    // Halfway, after 360 calls of waiting, the enemies are removed in case they are what keeps him
    // from recovering.
    if (m_frame == kLongest / 2) GiveRest(hero);
    // Waits only for something newly missing. What was already missing after the kit before is let
    // pass, so one lasting fault isn't noted again for each kit that follows.
    if (!missing.empty() && missing != m_missing && ++m_frame < kLongest) return false;
    if (!missing.empty() && missing != m_missing) Note("afterwards " + missing);
    m_missing = missing;
    m_frame = 0;
    return true;
}

// --- What came of it ---

void PlaytestArsenal::Note(const std::string& fault) {
    std::string things;
    // Before the first kit there is none to name, and the fault is noted without things.
    const Kit kit = m_kit > 0 ? m_kits[m_kit - 1] : Kit();
    for (int id : kit.ids) {
        const PickupObject* original = PickupObjectDatabase::GetById(id);
        // Gives a text like "A + B"; an id without an object appears as its number.
        things += (things.empty() ? "" : " + ") + (original ? original->Name() : std::to_string(id));
    }
    if (kit.plight) things += Format(" while {0}", PlaytestPlight(*kit.plight).Name());
    NoteFor(things, fault);
}

std::string PlaytestArsenal::Summary() const {
    return Format("{0} guns, {1} items, {2} synergies, {3} plights", m_guns, m_items, m_synergies, m_plights);
}
