#pragma once
#include "engine/Core.h"
#include "engine/core/Value.h"
#include "player/RunScore.h"

class Gun;
class PickupObject;
class PlayerController;
class PlayerItem;
class StatModifier;
enum class ChallengeModeType : int;
enum class PlayableCharacters : int;

// A passive item that a player carries in a saved run, or whatever lies about there.
struct MidGamePassiveItemData {
    int PickupID = -1;
    std::vector<Value> SerializedData;  // what it wrote itself
    std::vector<Value> FamilyData;      // what all such items remember

    MidGamePassiveItemData() = default;
    explicit MidGamePassiveItemData(PickupObject* item);
    bool IsNew() const { return SerializedData.empty() && FamilyData.empty(); }
    void ApplyTo(PickupObject* item) const;
};

// An active item that a player carries in a saved run.
struct MidGameActiveItemData {
    int PickupID = -1;
    bool IsOnCooldown = false;
    float DamageCooldown = 0;
    int RoomCooldown = 0;
    float TimeCooldown = 0;
    int NumberOfUses = 0;
    std::vector<Value> SerializedData;  // what it wrote itself
    std::vector<Value> FamilyData;      // what all such items remember

    MidGameActiveItemData() = default;
    explicit MidGameActiveItemData(PlayerItem* item);
    bool IsNew() const { return false; }
    void ApplyTo(PlayerItem* item) const;
};

// A gun that a player carries in a saved run.
struct MidGameGunData {
    int PickupID = -1;
    int CurrentAmmo = -1;
    std::vector<Value> SerializedData;  // what it wrote itself
    std::vector<int> DuctTapedGunIDs;
    bool WasHadBefore = false;  // by somebody who may have dropped it
    int Forme = 0;              // whose shots are counted

    MidGameGunData() = default;
    explicit MidGameGunData(Gun* gun);
    // Nobody has had it yet.
    bool IsNew() const { return CurrentAmmo < 0; }
    void ApplyTo(Gun* gun) const;
};

// One player of a saved run.
class MidGamePlayerData : public Object {
public:
    MidGamePlayerData() = default;
    explicit MidGamePlayerData(PlayerController* player);

    PlayableCharacters CharacterIdentity{};
    float CurrentHealth = 1;
    float CurrentArmor = 0;
    float CursedHealthMaximum = 0;  // of one who is hollow; 0 is none
    int CurrentKeys = 0;
    int CurrentRatKeys = 0;
    int CurrentCurrency = 0;
    int CurrentBlanks = 0;
    std::vector<MidGameGunData> guns;
    int HeldGunID = -1;
    std::vector<MidGameActiveItemData> activeItems;
    int SelectedItemID = -1;
    std::vector<MidGamePassiveItemData> passiveItems;
    std::vector<MidGamePassiveItemData> questItems;  // keys of cells and the like, which stay on their floor
    std::vector<Ref<StatModifier>> ownerlessStatModifiers;
    int CostumeID = 0;
    int MasteryTokensCollected = 0;
    int NumRoomsCleared = 0;
    float AdditionalChestSpawnChance = 0;  // which grows with each room that gave nothing
    bool CharacterUsesRandomGuns = false;
    ChallengeModeType ChallengeMode{};
    bool HasTakenDamageThisRun = false;
    bool HasFiredNonStartingGun = false;
    bool HasBloodthirst = false;
    int bloodthirstKills = 0, bloodthirstKillsRequired = 0;
    bool HealthAndArmorSwapped = false;
    bool IsTemporaryZodovForUnlock = false;
    Value memory;  // of the PlayerMemory
    RunScore score;
    std::string device;  // of two on one device, as KeptDevices names it
};
