// Actions that hand out things and watch chests.
#include "combat/guns/Gun.h"
#include "combat/modifiers/MimicGunController.h"
#include "combat/modifiers/PostShootProjectileModifier.h"
#include "combat/modifiers/ViveviVezuriGunController.h"
#include "core/OrvikTime.h"
#include "core/Vector3Extensions.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/math/Mathf.h"
#include "items/loot/Chest.h"
#include "items/loot/GenericLootTable.h"
#include "items/loot/LootEngine.h"
#include "items/loot/RewardManager.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "run/PickupObjectDatabase.h"
#include "run/WhoPlays.h"
#include "text/TalkDoerLite.h"
#include "text/actions/OrvikScriptrailUtility.h"
#include "text/actions/SpawnViveviVezuriGun.h"
#include "text/actions/TruthChests.h"
#include "world/games/ViveviVezuriRoomController.h"

ENUM(SpawnPickupMode, SpecifyPickup = 0, LootTable = 1, VekkStyleFloorReward = 2);
ENUM(SpawnPickupSpawnLocation, GiveToPlayer = 0, AtPlayer = 1, AtTalkDoer = 2, OffsetFromPlayer = 3,
     OffsetFromTalkDoer = 4, RoomSpawnPoint = 5, GiveToBothPlayers = 6);

static constexpr const char* kNoItem = "Invalid item ID.\n";
static constexpr const char* kNoTable = "Invalid loot table.\n";
static constexpr const char* kNoMode = "Tried to give an item to the player but no valid mode was selected.";

// Gives null for an unknown id, which the callers take as nothing to give.
static GameObject* FindPickup(int id) {
    const PickupObject* pickup = PickupObjectDatabase::GetById(id);
    return pickup ? pickup->gameObject() : nullptr;
}

// Without a table there is no draw, and the null result means that nothing is handed out.
static GameObject* DrawFrom(GenericLootTable* table) {
    return table ? table->SelectByWeightWithoutDuplicatesFullPrereqs({}, true, false) : nullptr;
}

// --- The shooting gallery ---

CLASS(SpawnViveviVezuriGun, NpcAction, mode, pickupId, numberOfBouncesAllowed, numberOfShotsAllowed, lootTable);

// Checks just the field that the chosen mode reads; a stale id in table mode raises no complaint.
std::string SpawnViveviVezuriGun::ErrorCheck() {
    if (mode == Mode::SpecifyPickup && !PickupObjectDatabase::GetById(pickupId)) return kNoItem;
    return mode == Mode::LootTable && !lootTable ? kNoTable : "";
}

GameObject* SpawnViveviVezuriGun::ChooseGun() const {
    switch (mode) {
        case Mode::SpecifyPickup: return FindPickup(pickupId);
        case Mode::LootTable: return DrawFrom(lootTable);
    }
    Log::Error(kNoMode);
    return nullptr;
}

void SpawnViveviVezuriGun::OnEnter() {
    PlayerController* player = TalkingOrLeadingPlayer();
    GameObject* prefab = ChooseGun();
    // Must come before the gift: it looks at the gun now in the player's hands, which the gift may
    // replace.
    auto* mimic = player->CurrentGun() ? player->CurrentGun()->GetComponent<MimicGunController>() : nullptr;
    if (mimic) mimic->ForceClearMimic(true);
    const std::vector<ViveviVezuriRoomController*> galleries =
        NpcRoom()->GetComponentsAbsoluteInRoom<ViveviVezuriRoomController>();
    ViveviVezuriRoomController* gallery = galleries.empty() ? nullptr : galleries.front();
    // The order matters: without a prefab nothing is given, and without a successful gift no gun
    // is loaded. The gallery is activated in either case.
    if (prefab && LootEngine::TryGivePrefabToPlayer(prefab, player, true)) LoadGun(player, gallery);
    if (gallery) gallery->Activate(Fsm());
    Finish();
}

void SpawnViveviVezuriGun::LoadGun(PlayerController* player, const ViveviVezuriRoomController* gallery) const {
    const auto* mark = player->gameObject()->GetComponentInChildren<ViveviVezuriGunController>();
    auto* gun = mark ? mark->GetComponent<Gun>() : nullptr;
    if (!gun) return;
    gun->ammo = gallery ? Mathf::RoundToInt(gallery->NumberShots) : numberOfShotsAllowed.Value();
    gun->gameObject()->AddComponent<PostShootProjectileModifier>()->NumberBouncesToSet =
        gallery ? Mathf::RoundToInt(gallery->NumberBounces) : numberOfBouncesAllowed.Value();
}

namespace {
// --- Gifts ---

class SpawnPickup : public NpcAction {
public:
    using Mode = SpawnPickupMode;
    using SpawnLocation = SpawnPickupSpawnLocation;

    Mode mode = Mode::SpecifyPickup;
    ScriptInt pickupId = -1;
    Ref<GenericLootTable> lootTable;
    SpawnLocation spawnLocation = SpawnLocation::GiveToPlayer;
    Vector2 spawnOffset;

    void OnEnter() override {
        // A rainbow run replaces drawn rewards with a note, before anything is drawn from a table.
        // A pickup named by its id is still handed over.
        if (mode != Mode::SpecifyPickup && GameStatsManager::Instance()->IsRainbowRun())
            LeaveNote();
        else if (GameObject* item = ChooseItem())
            Deliver(item);
        Finish();
    }

    std::string ErrorCheck() override {
        if (mode == Mode::SpecifyPickup && !PickupObjectDatabase::GetById(pickupId)) return kNoItem;
        return mode == Mode::LootTable && !lootTable ? kNoTable : "";
    }

private:
    GameObject* ChooseItem() const {
        switch (mode) {
            case Mode::SpecifyPickup: return FindPickup(pickupId);
            case Mode::LootTable: return DrawFrom(lootTable);
            case Mode::VekkStyleFloorReward:
                return GameManager::Instance()->RewardManager()->GetRewardObjectVekkStyle(TalkingOrLeadingPlayer());
        }
        Log::Error(kNoMode);
        return nullptr;
    }

    // In a rainbow run nobody gives anything.
    void LeaveNote() const {
        // Half a unit left and down from the centre: a player at (10, 8) gets the note at (9.5,
        // 7.5).
        const Vector2 place = TalkingOrLeadingPlayer()->CenterPosition() - Vector2(0.5f, 0.5f);
        LootEngine::SpawnZevoraNote(GameManager::Instance()->RewardManager()->ZevoraNoteOtherSource, place,
                                    TalkingOrLeadingPlayer()->CurrentRoom(), true);
    }

    // The item is chosen once by the caller, so in the case of two players both get the same one
    // and no second draw is made.
    void Deliver(GameObject* item) const {
        if (spawnLocation == SpawnLocation::GiveToPlayer) {
            LootEngine::TryGivePrefabToPlayer(item, TalkingOrLeadingPlayer());
        } else if (spawnLocation == SpawnLocation::GiveToBothPlayers) {
            for (PlayerController* player : PlayersHere()) LootEngine::TryGivePrefabToPlayer(item, player);
        } else {
            // Asked once, so that the item and its poof share one place.
            const Vector2 place = Place();
            LootEngine::SpawnItem(item, place, Vector2(), 0);
            LootEngine::DoDefaultItemPoof(place);
        }
    }

    // Serves the five places that are not a direct gift. With the player's centre at (10, 8) and
    // an offset of (1, -2), OffsetFromPlayer gives (11, 6).
    Vector2 Place() const {
        const PlayerController* player = TalkingOrLeadingPlayer();
        switch (spawnLocation) {
            case SpawnLocation::AtPlayer: return player->specRigidbody()->UnitCenter();
            case SpawnLocation::OffsetFromPlayer: return player->specRigidbody()->UnitCenter() + spawnOffset;
            case SpawnLocation::AtTalkDoer: return NpcCenter();
            case SpawnLocation::OffsetFromTalkDoer: return NpcCenter() + spawnOffset;
            case SpawnLocation::RoomSpawnPoint:
                return player->CurrentRoom()
                    ->GetBestRewardLocation(IntVector2::One(), RoomHandler::RewardLocationStyle::Original, false)
                    .ToVector2();
            // Deliver has dealt with these two before; they are named so that the switch covers
            // the enumeration, and would end in the error below.
            case SpawnLocation::GiveToPlayer:
            case SpawnLocation::GiveToBothPlayers: break;
        }
        Log::Error("Tried to give an item to the player but no valid spawn location was selected.");
        return TalkingOrLeadingPlayer()->CenterPosition();
    }
};
CLASS(SpawnPickup, NpcAction, mode, pickupId, lootTable, spawnLocation, spawnOffset);

// --- Chests ---

// Tells the machine what happens to the chest in the room, until the state is left.
class ChestEvent : public NpcAction, public INonFinishingState {
public:
    std::string unlocked, locked, unsealed, Sealed, opened, destroyed;

    void OnEnter() override {
        // The room is searched on entry alone, so a chest that appears later goes unnoticed. With
        // several, an error is logged and the first is watched.
        const std::vector<Chest*> chests = OwnerRoom()->GetComponentsInRoom<Chest>();
        if (chests.empty()) {
            Log::Error("No chests found!");
            return Finish();
        }
        if (chests.size() > 1) Log::Error("Too many chests!");
        m_chest = chests.front();
        // The first picture is the base for comparison: a chest already open on entry sends no
        // opened event.
        m_last = StateOf(*m_chest);
    }

    void OnUpdate() override {
        if (!m_chest) return Finish();
        // The old picture comes out as the new one goes in; last is initialised before now, so now
        // already sees the fresh one.
        const ChestState last = std::exchange(m_last, StateOf(*m_chest)), now = m_last;
        // Also those that follow on one by which this state is left.
        auto tell = [machine = Fsm()](const std::string& event) { machine->SendEvent(event); };
        // Events go out on a change between two updates, in this fixed order: a chest unlocked and
        // opened within one frame sends unlocked, then opened.
        if (last.isLocked && !now.isLocked) tell(unlocked);
        if (!last.isLocked && now.isLocked) tell(locked);
        if (last.isSealed && !now.isSealed) tell(unsealed);
        if (!last.isSealed && now.isSealed) tell(Sealed);
        if (!last.isOpen && now.isOpen) tell(opened);
        if (!last.isBroken && now.isBroken) tell(destroyed);
    }

private:
    struct ChestState {
        bool isLocked = false, isSealed = false, isOpen = false, isBroken = false;
    };
    static ChestState StateOf(const Chest& chest) {
        return {chest.IsLocked, chest.IsSealed, chest.IsOpen, chest.IsBroken};
    }

    Ref<Chest> m_chest;
    ChestState m_last;
};
CLASS(ChestEvent, NpcAction, unlocked, locked, unsealed, Sealed, opened, destroyed);

class OpenTruthChest : public NpcAction {
public:
    ScriptFloat delay;
    // Decides whether leaving the state before the time is up still opens the chests.
    ScriptBool openOnEarlyFinish = true;

    void OnEnter() override {
        // A state can be entered again; without the reset, a second visit would count as opened
        // and OnExit would skip its part.
        m_isOpened = false;
        m_timer = delay;
        if (delay <= 0) Open();
    }
    void OnUpdate() override {
        // A delay of 0.5 with frames of 0.2 leaves 0.3, 0.1 and -0.1, so the third frame opens.
        m_timer -= OrvikTime::DeltaTime();
        if (m_timer <= 0) Open();
    }
    void OnExit() override {
        if (openOnEarlyFinish && !m_isOpened) Open();
    }

private:
    void Open() {
        // Set before Finish, so that an OnExit following from it finds the work done and does not
        // open a second time.
        m_isOpened = true;
        TruthChests::Open(OwnerRoom());
        Finish();
    }

    float m_timer = 0;
    bool m_isOpened = false;
};
CLASS(OpenTruthChest, NpcAction, delay, openOnEarlyFinish);
}  // namespace
