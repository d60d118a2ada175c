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
#include "playtest/PlaytestPad.h"
#include "render/spkSprite.h"
#include "run/EnemyDatabase.h"
#include "run/GameManager.h"
#include "run/GlobalItemIds.h"
#include "run/PickupObjectDatabase.h"
#include "run/StaticReferenceManager.h"
#include "world/debris/DebrisObject.h"

bool PlaytestArsenal::Try(const PlaytestSight& sight, PlaytestPad& pad) {
    if (m_kits.empty()) CollectKits();
    if (m_plight) {
        Suffer(sight, pad);
        return true;
    }
    if (!FindFight(sight)) return true;
    while (!m_things.empty() && !m_things.back()) PutDown();  // it was the last of it
    if (m_things.empty()) {
        if (!HasRecovered(*sight.hero)) return true;
        if (m_kit == m_kits.size()) return false;
        TakeKit(*sight.hero);
        return true;
    }
    Handle(sight, pad, m_things.back());
    return true;
}

// --- What to try ---

// As few as it takes.
static std::vector<int> PartsOf(const AdvancedSynergyEntry& synergy) {
    std::vector<int> parts = synergy.MandatoryGunIDs;
    parts.insert(parts.end(), synergy.MandatoryItemIDs.begin(), synergy.MandatoryItemIDs.end());
    const std::vector<int>&guns = synergy.OptionalGunIDs, &items = synergy.OptionalItemIDs;
    for (size_t i = 0; i < std::max(guns.size(), items.size()); ++i)
        for (const std::vector<int>* choice : {&guns, &items})
            if (i < choice->size() && std::ssize(parts) < synergy.NumberObjectsRequired) parts.push_back((*choice)[i]);
    return parts;
}

void PlaytestArsenal::CollectKits() {
    std::vector<Kit> all;
    const GameManager& game = *GameManager::Instance();
    for (GenericLootTable* table :
         {game.RewardManager()->GunsLootTable.Get(), game.RewardManager()->ItemsLootTable.Get()})
        for (const WeightedGameObject& entry : table->GetCompiledRawItems()) all.push_back({{entry.pickupId}});
    for (const Ref<AdvancedSynergyEntry>& synergy : game.SynergyManager->synergies) all.push_back({PartsOf(*synergy)});
    m_companions = {all[0].ids[0], all[1].ids[0]};
    for (size_t i = static_cast<size_t>(m_seed % m_parts); i < all.size(); i += static_cast<size_t>(m_parts))
        m_kits.push_back(all[i]);
    if (GameNetPortal::IsMultiplayerMode()) return;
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
    for (size_t i = 0, count = m_kits.size(); i < count; ++i)
        if (m_kits[i].ids.size() == 1 && IsItem(m_kits[i].ids[0]))
            m_kits.push_back({m_kits[i].ids, plight++ % PlaytestPlight::Count()});
}

void PlaytestArsenal::AddPairs() {
    constexpr int kPairs = 3;
    RandomGenerator random(m_seed);
    const auto& items = GameManager::Instance()->RewardManager()->ItemsLootTable->GetCompiledRawItems();
    const auto draw = [&] { return items[random.Next(0, static_cast<int>(items.size()))].pickupId; };
    for (int i = 0; i < kPairs; ++i) {
        const int one = draw(), other = draw();
        m_kits.push_back({{one, other}});
    }
}

void PlaytestArsenal::TakeKit(PlayerController& hero) {
    m_isEmptyHanded = false;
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
    hero.OnUsedPlayerItem.Remove<&PlaytestArsenal::HandleUsed>(this);
    hero.OnUsedPlayerItem.Add<&PlaytestArsenal::HandleUsed>(this);
    if (kit.plight) {
        m_plight.emplace(*kit.plight);
        return;
    }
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
    hero.RemoveAllActiveItems();
    hero.RemoveAllPassiveItems();
    hero.inventory->DestroyAllGuns();
    for (int id : m_companions) {
        Gun* gun = hero.inventory->AddGunToInventory(As<Gun>(PickupObjectDatabase::GetById(id)), true);
        gun->LoseAmmo(gun->CurrentAmmo() / 2);
    }
    for (int id : hero.startingGunIds)
        hero.inventory->AddGunToInventory(As<Gun>(PickupObjectDatabase::GetById(id)), true);
    if (!GameNetPortal::IsMultiplayerMode()) {
        for (DebrisObject* debris : std::vector(StaticReferenceManager::AllDebris))
            if (debris && debris->IsPickupObject()) debris->gameObject()->Destroy();
        if (Chest* chest = ChestIn(*m_room)) chest->gameObject()->Destroy();
    }
    hero.carriedConsumables.SetCurrency(kCoins);
    hero.healthHaver()->ForceSetCurrentHealth(kHurt);
}

// What some items are good for: a locked chest, and ammunition.
void PlaytestArsenal::SetOut(const PlayerController& hero) const {
    if (GameNetPortal::IsViceClient()) return;
    const auto cell = m_room->GetNearestAvailableCell(hero.CenterPosition(), IntVector2(2, 2), CellTypes::FLOOR);
    if (!cell) return;
    if (Chest* chest = GameManager::Instance()->RewardManager()->SpawnRewardChestAt(*cell)) chest->IsLocked = true;
    LootEngine::SpawnItem(PickupObjectDatabase::GetById(GlobalItemIds::AmmoPickup)->gameObject(),
                          hero.transform()->Position(), {}, 0);
}

// --- Against whom ---

bool PlaytestArsenal::FindFight(const PlaytestSight& sight) {
    constexpr size_t kFew = 2;
    if (m_floor != sight.floor) {
        m_floor = sight.floor;
        m_room = nullptr;
        m_enemies.clear();
    }
    for (const bool mayHavePits : {false, true}) {
        size_t most = 0;
        if (m_room) break;
        for (const Ref<RoomHandler>& room : sight.floor->rooms) {
            const auto isPit = [&](IntVector2 cell) { return sight.floor->isPit(cell.x, cell.y); };
            if (room->area->PrototypeRoomCategory != PrototypeDungeonRoomRoomCategory::NORMAL ||
                room->roomCellsWithoutExits.size() <= most ||
                (!mayHavePits && std::ranges::any_of(room->roomCellsWithoutExits, isPit)))
                continue;
            most = room->roomCellsWithoutExits.size();
            m_room = room;
        }
    }
    if (sight.room != m_room) {
        if (const auto cell = m_room->GetRandomAvailableCell(IntVector2(2, 2), CellTypes::FLOOR))
            sight.hero->WarpToPoint(cell->ToCenterVector2());
        return false;
    }
    if (m_enemies.empty())
        for (const AIActor* enemy : sight.enemies) m_enemies.push_back(enemy->EnemyGuid);
    for (size_t i = sight.enemies.size(); i < kFew && !m_enemies.empty(); ++i) {
        const std::string& guid = m_enemies[static_cast<size_t>(Time::FrameCount()) % m_enemies.size()];
        if (const auto cell = m_room->GetRandomAvailableCell(IntVector2(2, 2), CellTypes::FLOOR))
            AIActor::Spawn(EnemyDatabase::GetOrLoadByGuid(guid), *cell, m_room, true);
    }
    return true;
}

// --- How ---

void PlaytestArsenal::Handle(const PlaytestSight& sight, PlaytestPad& pad, PickupObject* thing) {
    constexpr float kTurn = 0.05f;  // he walks in circles
    constexpr int kLongest = 1500;
    const float angle = static_cast<float>(Time::FrameCount()) * kTurn;
    pad.Walk({std::cos(angle), std::sin(angle)});
    if (const AIActor* enemy = sight.NearestEnemy())
        pad.Aim((enemy->specRigidbody()->UnitCenter() - sight.feet).Normalized());
    const Chest* chest = m_isUsed || !Is<PlayerItem>(thing) ? nullptr : ChestIn(*m_room);
    if (chest) pad.Walk((chest->sprite()->WorldCenter() - sight.feet).Normalized());  // which he may need
    bool isDone = ++m_allFrames > kLongest;
    if (auto* gun = As<Gun>(thing))
        isDone |= Fire(pad, *sight.hero, *gun);
    else if (auto* item = As<PlayerItem>(thing))
        isDone |= Use(pad, *sight.hero, *item);
    else if (auto* worn = As<PassiveItem>(thing))
        isDone |= Wear(pad, *sight.hero, *worn);
    if (isDone) PutDown();
}

void PlaytestArsenal::PutDown() {
    const PickupObject* thing = m_things.back().operator->();  // also when it is gone
    const bool hasChests = !GameNetPortal::IsViceClient();     // without which some things are useless
    if (!m_isUsed && (Is<Gun>(thing) || (Is<PlayerItem>(thing) && hasChests))) {
        if (m_secondChances-- > 0)
            m_kits.push_back(Kit(m_kits[m_kit - 1]));
        else
            Note(thing->Name() + " was never used");
    }
    ++(Is<Gun>(thing) ? m_guns : m_items);
    m_things.pop_back();
    m_frame = m_allFrames = 0;
    m_isUsed = false;
}

// Held for as long as it may take to charge, tapped and reloaded; alone it is also emptied and thrown, or dropped.
bool PlaytestArsenal::Fire(PlaytestPad& pad, const PlayerController& hero, Gun& gun) {
    constexpr int kHeld = 170, kTapped = 230, kReloaded = 330, kEmptied = 630, kDropped = 680;
    constexpr int kLastShots = 2, kPull = 100, kPause = 10;
    if (gun.CurrentOwner() != &hero) return true;  // it was thrown
    if (hero.CurrentGun() != &gun) {
        pad.Tap(InputControlType::DPadRight);
        return false;
    }
    ++m_frame;
    m_isUsed |= gun.IsFiring() || gun.LastProjectile || gun.CurrentAmmo() < gun.AdjustedMaxAmmo();
    if (m_frame < kHeld)
        pad.Hold(InputControlType::RightBumper);
    else if (m_frame < kTapped)
        pad.Tap(InputControlType::RightBumper);
    else if (m_frame == kTapped)
        pad.Tap(InputControlType::Action3);
    else if (m_frame == kReloaded && !IsAlone())
        return true;
    else if (m_frame == kReloaded && !gun.InfiniteAmmo())
        gun.LoseAmmo(std::max(0, gun.CurrentAmmo() - kLastShots));
    else if (m_frame > kReloaded && m_frame < kEmptied && m_frame % kPull > kPause)
        pad.Hold(InputControlType::RightBumper);
    else if (m_frame >= kEmptied)
        pad.Hold(InputControlType::DPadDown);
    return m_frame > kDropped;
}

static bool IsUnderFire(const PlayerController& hero) {
    constexpr float kNear = 2;
    return std::ranges::any_of(StaticReferenceManager::AllProjectiles(), [&](const Projectile* shot) {
        return shot && shot->Owner() != &hero &&
               Vector2::Distance(shot->transform()->Position(), hero.CenterPosition()) < kNear;
    });
}

// Again and again until something comes of it, and once more, since some have to be ended; then it is dropped.
bool PlaytestArsenal::Use(PlaytestPad& pad, const PlayerController& hero, PlayerItem& item) {
    constexpr int kPause = 11, kRollingTime = 120, kOtherGun = 80, kAgain = 150, kUsed = 300, kDropped = 350;
    if (std::ranges::none_of(hero.activeItems, [&](const PlayerItem* held) { return held == &item; })) return true;
    if (hero.CurrentItem() != &item) {
        pad.Tap(InputControlType::DPadUp);
        return false;
    }
    if (!m_isUsed) {  // some help only who holds another gun, or has just rolled through a bullet
        if (m_allFrames % kOtherGun == 0) pad.Tap(InputControlType::DPadRight);
        if (m_allFrames % kPause == 0) pad.Tap(InputControlType::RightTrigger);
        if (m_allFrames / kRollingTime % 2 == 1 && IsUnderFire(hero)) pad.Tap(InputControlType::Action2);
        return false;
    }
    ++m_frame;
    if (m_frame == kOtherGun) pad.Tap(InputControlType::DPadRight);
    if (m_frame == kAgain) {
        item.ClearCooldowns();
        pad.Tap(InputControlType::RightTrigger);
    }
    if (m_frame < kUsed)
        pad.Hold(InputControlType::RightBumper);
    else if (IsAlone())
        pad.Hold(InputControlType::DPadUp);
    return m_frame > kDropped;
}

void PlaytestArsenal::HandleUsed(PlayerController*, PlayerItem* item) {
    m_isUsed |= !m_things.empty() && m_things.back() == item;
}

// Much of it changes shots and rolls.
bool PlaytestArsenal::Wear(PlaytestPad& pad, PlayerController& hero, PassiveItem& item) {
    constexpr int kRoll = 60, kWorn = 150, kDropped = 160;
    if (++m_frame < kWorn) pad.Hold(InputControlType::RightBumper);
    if (m_frame == kRoll) pad.Tap(InputControlType::Action2);
    if (m_frame == kWorn && IsAlone() && item.CanActuallyBeDropped(&hero)) hero.DropPassiveItem(&item);
    return m_frame > kDropped;
}

// --- What else may happen ---

// He uses it before, and wherever he can.
void PlaytestArsenal::Suffer(const PlaytestSight& sight, PlaytestPad& pad) {
    constexpr int kFirst = 45, kPress = 15, kPull = 40, kLongest = 5400;
    const int frame = ++m_allFrames;
    if (PlayerItem* item = sight.hero->CurrentItem(); item && frame % kPress == 0) {
        if (!item->IsActive()) item->ClearCooldowns();
        pad.Tap(InputControlType::RightTrigger);
    }
    if (frame % kPull < kPull / 2) pad.Hold(InputControlType::RightBumper);
    if (frame > kLongest) Note("it never ended");
    if (frame < kFirst || (!m_plight->Endure(sight, pad) && frame <= kLongest)) return;
    m_plight.reset();
    ++m_plights;
    m_allFrames = 0;
}

bool PlaytestArsenal::HasRecovered(PlayerController& hero) {
    constexpr int kLongest = 720;
    if (!std::exchange(m_isEmptyHanded, true)) {
        PutAway(hero);
        if (m_kit == 0) m_poise.Remember(hero);
        m_frame = 0;
        return false;
    }
    const std::string missing = m_poise.Missing(hero);
    if (!missing.empty() && missing != m_missing && ++m_frame < kLongest) return false;
    if (!missing.empty() && missing != m_missing) Note("afterwards " + missing);
    m_missing = missing;
    m_frame = 0;
    return true;
}

// --- What came of it ---

void PlaytestArsenal::Note(const std::string& fault) {
    std::string things;
    const Kit kit = m_kit > 0 ? m_kits[m_kit - 1] : Kit();
    for (int id : kit.ids) {
        const PickupObject* original = PickupObjectDatabase::GetById(id);
        things += (things.empty() ? "" : " + ") + (original ? original->Name() : std::to_string(id));
    }
    if (kit.plight) things += Format(" while {0}", PlaytestPlight(*kit.plight).Name());
    Log::Message("Playtest: {0}: {1}", things, fault);
    if (std::ranges::count(m_faulty, things) == 0) m_faulty.push_back(things);
}

std::string PlaytestArsenal::Summary() const {
    return Format("{0} guns, {1} items, {2} synergies, {3} plights", m_guns, m_items, m_synergies, m_plights);
}
