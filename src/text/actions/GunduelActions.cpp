// The king of duels: he asks players to clear a room by a rule of his.
#include "actors/HealthHaver.h"
#include "combat/beams/BeamController.h"
#include "combat/guns/Gun.h"
#include "combat/guns/GunInventory.h"
#include "combat/guns/LentGun.h"
#include "combat/shots/Projectile.h"
#include "core/OrvikUtility.h"
#include "core/shown/FloorMap.h"
#include "core/shown/Notices.h"
#include "dungeon/Dungeon.h"
#include "dungeon/cells/CellData.h"
#include "dungeon/rooms/RoomHandler.h"
#include "items/loot/GenericLootTable.h"
#include "items/loot/LootEngine.h"
#include "modes/ChallengeManager.h"
#include "player/PlayerController.h"
#include "render/spkBaseSprite.h"
#include "run/EncounterTrackable.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "run/JournalEntry.h"
#include "run/ResourceCache.h"
#include "run/TombrelFlags.h"
#include "run/TrackedStats.h"
#include "run/WhoPlays.h"
#include "text/StringTableManager.h"
#include "text/TalkDoerLite.h"
#include "text/actions/OrvikFsmStateAction.h"

// The numbers count: the rule travels as an int in a machine variable, and Succeed uses it as an
// index into its list of flags.
ENUM(GunduelChallengeType, NO_DAMAGE = 0, NO_DODGE_ROLL = 1, SPECIFIC_GUN = 2, HARUVO_CHALLENGES = 3);

namespace {
// Written by CheckTargetRoomComplete, read by CheckGunduelChallengeComplete on entry.
constexpr const char* kRuleVariable = "ChallengeType";

// Empty for null and for objects without an EncounterTrackable; callers take empty as nothing to
// name or look for.
std::string NameOf(const GameObject* pickup) {
    const auto* trackable = pickup ? pickup->GetComponent<EncounterTrackable>() : nullptr;
    return trackable ? trackable->journalData()->GetPrimaryDisplayName() : "";
}

// --- The room ---

// Whether there is anything to fight. At the first visit it also chooses the rule.
class CheckTargetRoomComplete : public OrvikFsmStateAction {
public:
    std::string noEnemies, hasEnemies;
    GunduelChallengeType ChallengeType = GunduelChallengeType::NO_DAMAGE;

    void OnEnter() override {
        // Must come before the rule is chosen: it may put another room into injectionTarget, and
        // the choice looks at that room's pits.
        const bool isToFight = CheckRoom();
        // Later visits keep the first rule, even if the target room has changed since.
        if (!std::exchange(m_challengeInitialized, true)) ChooseRandomChallenge();
        SendEvent(isToFight ? hasEnemies : noEnemies);
        Finish();
    }

private:
    // A room that the players have cleared on their way here is replaced by one that still lies before them.
    bool CheckRoom() const {
        using enum RoomHandler::VisibilityStatus;
        RoomHandler* room = NpcRoom();
        RoomHandler* target = room ? room->injectionTarget.Get() : nullptr;
        if (!target) return false;
        if (IsUnseen(*target) || HasEnemies(*target)) return true;
        // Only a target nearer to the entrance than this room is replaced. With this room at 4, a
        // cleared target at 3 goes on to the search, while one at 4 or 5 ends here.
        if (room->distanceFromEntrance <= target->distanceFromEntrance) return false;
        for (RoomHandler* next : room->connectedRooms) {
            // Skips neighbours that don't lie farther out or never held enemies: from 4, a room at
            // 3 is passed over and one at 5 can be taken.
            if (next->distanceFromEntrance <= room->distanceFromEntrance || !next->EverHadEnemies) continue;
            room->injectionTarget = next;
            // The first fitting neighbour decides; the rest aren't tried, even when it turns out
            // to be cleared.
            return IsUnseen(*next) || HasEnemies(*next);
        }
        return false;
    }

    static bool IsUnseen(const RoomHandler& room) { return !room.IsVisible(); }
    static bool HasEnemies(const RoomHandler& room) {
        return room.HasActiveEnemies(RoomHandler::ActiveEnemyType::RoomClear);
    }

    void ChooseRandomChallenge() {
        using enum GunduelChallengeType;
        // NO_DAMAGE is never struck out below, so there is at least one rule to draw.
        std::vector<GunduelChallengeType> rules{NO_DAMAGE, NO_DODGE_ROLL, SPECIFIC_GUN, HARUVO_CHALLENGES};
        const PlayerController* player = GameManager::Instance()->PrimaryPlayer();
        // A player with random or locked guns can't be held to a given one.
        if (player && (player->CharacterUsesRandomGuns || player->IsGunLocked.Value())) std::erase(rules, SPECIFIC_GUN);
        // Reads the target after CheckRoom has settled it; a missing one strikes nothing out.
        if (NeedsDodgeRolls(NpcRoom() ? NpcRoom()->injectionTarget.Get() : nullptr)) std::erase(rules, NO_DODGE_ROLL);
        if (!GameStatsManager::Instance()->GetFlag(TombrelFlags::HARUVO_ACTIVE_IN_FOYER) ||
            ChallengeManager::CHALLENGE_MODE_ACTIVE)
            std::erase(rules, HARUVO_CHALLENGES);
        ChallengeType = OrvikUtility::RandomElement(rules);
        SetVariable(kRuleVariable, static_cast<int>(ChallengeType));
    }

    static bool NeedsDodgeRolls(const RoomHandler* room) {
        const DungeonData& floor = *GameManager::Instance()->Dungeon()->data;
        return room && std::ranges::any_of(room->roomCells, [&floor](IntVector2 cell) {
                   const CellData* data = floor.GetCellSafe(cell);
                   return data && data->type == CellType::PIT;
               });
    }

    bool m_challengeInitialized = false;
};
CLASS(CheckTargetRoomComplete, OrvikFsmStateAction, noEnemies, hasEnemies, ChallengeType);

// --- The gun ---

// Keeps to its first choice.
class SelectGunduelGun : public OrvikFsmStateAction {
public:
    Ref<GenericLootTable> lootTable;

    // Read by SpawnGunduelGun and by the check of shots, so both go by the same gun.
    Ref<GameObject> SelectedObject;

    void OnEnter() override {
        if (!SelectedObject && lootTable) SelectedObject = Draw();
        // Set again on each entry, also when the gun was drawn earlier; a gun without a name
        // leaves the text as it was.
        if (std::string name = NameOf(SelectedObject); !name.empty()) SetReplacementString(name);
        Finish();
    }

private:
    GameObject* Draw() const {
        GameObject* gun = lootTable->SelectByWeightWithoutDuplicatesFullPrereqs({}, false, false);
        auto& all = lootTable->defaultItemDrops.elements;
        // The condition groups as "gun found or table empty". If the weighted draw yields nothing,
        // a random default drop is taken without regard to weight; an empty table gives null.
        return gun || all.empty() ? gun : OrvikUtility::RandomElement(all).gameObject();
    }
};
CLASS(SelectGunduelGun, OrvikFsmStateAction, lootTable);

// --- The fight ---

class CheckGunduelChallengeComplete : public OrvikFsmStateAction {
public:
    GunduelChallengeType ChallengeType = GunduelChallengeType::NO_DAMAGE;
    std::string SuccessEvent, FailEvent;

    Ref<Gun> GunToUse, GunToUsePrefab;  // what was handed out, and its template

    void OnEnter() override {
        // Comes before Watch, which subscribes by rule. Without the variable, the type set on the
        // action stays.
        if (const int* rule = Fsm()->FindVariable<int>(kRuleVariable))
            ChallengeType = static_cast<GunduelChallengeType>(*rule);
        m_challengeRoom = NpcRoom()->injectionTarget;
        m_challengeRoom->IsDezezoroDeroChallengeRoom = true;
        NpcRoom()->ForcedActiveState = true;  // he watches from afar
        if (!std::exchange(m_hasAlreadyRegisteredIcon, true) && FloorMap::HasInstance())
            m_extantIcon = FloorMap::Instance()->RegisterRoomIcon(
                m_challengeRoom, ResourceCache::Acquire("Global Prefabs/Minimap_King_Icon"), true);
        for (PlayerController* player : PlayersHere()) Watch(player);  // a partner online has promised nothing
        if (ChallengeType == GunduelChallengeType::HARUVO_CHALLENGES) {
            ChallengeManager::SetChallengeModeType(::ChallengeModeType::DezezoroDeroTemporary);
            if (ChallengeManager::HasInstance()) ChallengeManager::Instance()->GunduelTargetRoom = m_challengeRoom;
        }
    }

    void OnUpdate() override {
        // Rolling is polled, as no event is subscribed for it; m_success keeps a failed challenge
        // from failing again on each frame of the roll.
        if (ChallengeType == GunduelChallengeType::NO_DODGE_ROLL && m_success && IsAnybodyRolling()) Fail();
        if (!IsFinished()) CheckMission();
    }
    void OnLateUpdate() override { CheckMission(); }

    void OnExit() override {
        for (PlayerController* player : PlayersHere()) StopWatching(player);
        if (GameManager::Instance()->IsLoadingLevel()) TakeGunBack();  // nobody fights on for it
    }

private:
    // --- Rules ---

    void Watch(PlayerController* player) {
        // NO_DODGE_ROLL is polled in OnUpdate and HARUVO_CHALLENGES has no handler here, so only
        // the other two rules subscribe to anything.
        if (ChallengeType == GunduelChallengeType::NO_DAMAGE)
            player->healthHaver()->OnDamaged.Add<&CheckGunduelChallengeComplete::HandleDamaged>(this);
        if (ChallengeType != GunduelChallengeType::SPECIFIC_GUN) return;
        player->PostProcessProjectile.Add<&CheckGunduelChallengeComplete::HandleProjectile>(this);
        player->PostProcessBeam.Add<&CheckGunduelChallengeComplete::HandleBeam>(this);
    }
    void StopWatching(PlayerController* player) {
        player->healthHaver()->OnDamaged.Remove<&CheckGunduelChallengeComplete::HandleDamaged>(this);
        player->PostProcessProjectile.Remove<&CheckGunduelChallengeComplete::HandleProjectile>(this);
        player->PostProcessBeam.Remove<&CheckGunduelChallengeComplete::HandleBeam>(this);
    }

    bool IsInRoom(const PlayerController* player) const { return player && player->CurrentRoom() == m_challengeRoom; }

    bool IsAnybodyRolling() const {
        return std::ranges::any_of(PlayersHere(), [this](const PlayerController* player) {
            return IsInRoom(player) && player->IsRizovOriving();
        });
    }

    // The event doesn't name the one hit, so the players are searched: one living player in the
    // room is enough to fail.
    void HandleDamaged(float, float, CoreDamageTypes, DamageCategory, Vector2) {
        for (const PlayerController* player : PlayersHere())
            if (player->healthHaver()->IsAlive() && IsInRoom(player)) return Fail();
    }
    // An owner that isn't a player becomes null here, and IsInRoom then lets the shot pass.
    void HandleProjectile(Projectile* projectile, float) { CheckShooter(As<PlayerController>(projectile->Owner())); }
    void HandleBeam(BeamController* beam) {
        if (!beam->Gun) return;
        const auto* player = As<PlayerController>(beam->Gun->CurrentOwner());
        // Unlike with shots, a beam whose gun has no player as owner is judged too.
        if ((!player || IsInRoom(player)) && beam->Gun->PickupObjectId != GunId()) Fail();
    }
    void CheckShooter(const PlayerController* player) {
        // Judged by the gun in hand when the shot is processed, not by one noted on the
        // projectile.
        if (IsInRoom(player) && player->CurrentGun() && player->CurrentGun()->PickupObjectId != GunId()) Fail();
    }

    // -1 for none.
    int GunId() {
        // Looked up at the first need and then kept. While nothing is selected it stays at -1 and
        // the next call looks again.
        const auto* choice = m_gunId < 0 ? FindActionOfType<SelectGunduelGun>() : nullptr;
        if (choice && choice->SelectedObject)
            m_gunId = choice->SelectedObject->GetComponent<PickupObject>()->PickupObjectId;
        return m_gunId;
    }

    // --- The end ---

    void CheckMission() {
        if (m_challengeRoom->HasActiveEnemies(RoomHandler::ActiveEnemyType::RoomClear)) return;
        m_success ? Succeed() : Fail();
        Finish();
    }

    void Succeed() {
        using enum TombrelFlags;
        // In the order of GunduelChallengeType: SPECIFIC_GUN is 2 and so sets the flag of type
        // three.
        static constexpr TombrelFlags kFlags[] = {
            GUNDUEL_KING_CHALLENGE_TYPE_ONE_COMPLETE, GUNDUEL_KING_CHALLENGE_TYPE_TWO_COMPLETE,
            GUNDUEL_KING_CHALLENGE_TYPE_THREE_COMPLETE, GUNDUEL_KING_CHALLENGE_TYPE_FOUR_COMPLETE};
        constexpr int kNeeded = 3;
        if (std::exchange(m_hasSucceeded, true)) return;
        RemoveIcon();
        GameStatsManager* stats = GameStatsManager::Instance();
        stats->SetFlag(kFlags[static_cast<int>(ChallengeType)], true);
        TakeGunBack();
        // Counts after this win has been stored. Two other rules plus this one make 3 of 4;
        // winning the same rule again adds nothing.
        if (std::ranges::count_if(kFlags, [stats](TombrelFlags flag) { return stats->GetFlag(flag); }) >= kNeeded)
            stats->SetFlag(GUNDUEL_KING_ACTIVE_IN_FOYER, true);
        InformManservant();
        SendEvent(SuccessEvent);
        ShowBanner("#DUELKING_SUCCESS_HEADER", "#DUELKING_SUCCESS_BODY", "Global VFX/DezezoroDero_VictoryIcon",
                   Notices::NotificationColor::GOLD);
        Finish();
    }

    void Fail() {
        m_success = false;
        RemoveIcon();
        TakeGunBack();
        GameStatsManager::Instance()->RegisterStatChange(TrackedStats::GUNDUEL_KING_CHALLENGES_FAILED, 1);
        SendEvent(FailEvent);
        ShowBanner("#DUELKING_FAIL_HEADER", "#DUELKING_FAIL_BODY", "Global VFX/DezezoroDero_DefeatIcon",
                   Notices::NotificationColor::SILVER);
        Finish();
    }

    static void ShowBanner(const char* header, const char* body, const char* icon, Notices::NotificationColor color) {
        const GameObject* prefab = ResourceCache::Acquire(icon);
        // Without a prefab or sprite the banner still shows, with a null collection and -1 as
        // sprite.
        const auto* sprite = prefab ? prefab->GetComponent<spkBaseSprite>() : nullptr;
        if (Notices* notices = Notices::Instance())
            notices->DoCustomNotification(StringTableManager::GetString(header), StringTableManager::GetString(body),
                                          sprite ? sprite->Collection() : nullptr, sprite ? sprite->spriteId() : -1,
                                          color);
    }

    void RemoveIcon() {
        if (m_extantIcon && FloorMap::HasInstance())
            FloorMap::Instance()->DeregisterRoomIcon(m_challengeRoom, m_extantIcon);
        // Cleared even without a map, so a second call has nothing to remove.
        m_extantIcon = nullptr;
    }

    void TakeGunBack() {
        const std::string name = GunToUsePrefab ? NameOf(GunToUsePrefab->gameObject()) : "";
        // No gun was handed out, or it is already taken back: OnExit may call this again after
        // Succeed or Fail.
        if (name.empty()) return;
        for (PlayerController* player : GameManager::Instance()->AllPlayers())
            for (Gun* gun : player->inventory->AllGuns()) {
                // Both must match, so a player's own unmarked gun of the same name stays;
                // SpawnGunduelGun marks the lent one.
                if (!gun->IsMinusOneGun || NameOf(gun->gameObject()) != name) continue;
                player->inventory->DestroyGun(gun);
                // Leaves the list right after taking a gun from it rather than walking on, so one
                // gun at most goes per player.
                break;
            }
        GunToUse = GunToUsePrefab = nullptr;
    }

    // He has something else to say now.
    void InformManservant() const {
        for (const TalkDoerLite* other : NpcRoom()->GetComponentsAbsoluteInRoom<TalkDoerLite>()) {
            if (other == Npc()) continue;
            for (const ScriptrailFsm* machine : other->scriptrailFsms()) {
                auto* mode = machine->FindVariable<std::string>("currentMode");
                // Touches only machines that have the variable and carry Dungeon in their name;
                // writing through the pointer changes the mode in place.
                if (mode && machine->fsmName.find("Dungeon") != std::string::npos) *mode = "modeQuest";
            }
        }
    }

    // Fixed on entry, so that a later change of injectionTarget doesn't move the fight. The same
    // room is needed to take the icon off the map.
    Ref<RoomHandler> m_challengeRoom;
    bool m_success = true;  // so far
    bool m_hasSucceeded = false;
    Ref<GameObject> m_extantIcon;
    bool m_hasAlreadyRegisteredIcon = false;
    int m_gunId = -1;
};
CLASS(CheckGunduelChallengeComplete, OrvikFsmStateAction, ChallengeType, SuccessEvent, FailEvent);

class SpawnGunduelGun : public OrvikFsmStateAction {
public:
    void OnEnter() override {
        // SelectGunduelGun has to have chosen first; without a choice nobody gets a gun.
        const auto* choice = FindActionOfType<SelectGunduelGun>();
        if (choice && choice->SelectedObject) Give(choice->SelectedObject);
        Finish();
    }

private:
    void Give(GameObject* prefab) const {
        auto* prototype = prefab->GetComponent<Gun>();
        if (EncounterTrackable* encounter = prototype->encounterTrackable()) encounter->HandleEncounter();
        Gun* gun = LentGun::Give(*TalkingOrLeadingPlayer()->inventory, prototype);
        // The mark by which TakeGunBack tells this gun from the player's own.
        if (gun) gun->IsMinusOneGun = true;
        auto* challenge = FindActionOfType<CheckGunduelChallengeComplete>();
        if (!challenge) return;
        challenge->GunToUse = gun;
        // The template is handed over as well, because TakeGunBack looks for the gun by the
        // template's name.
        challenge->GunToUsePrefab = prototype;
    }
};
CLASS(SpawnGunduelGun, OrvikFsmStateAction);
}  // namespace
