#pragma once
#include "engine/Core.h"
#include "run/MidGameActiveItemData.h"
#include "run/MidGameGunData.h"
#include "run/MidGamePassiveItemData.h"

class PlayerController;
class StatModifier;
enum class ChallengeModeType : int;
enum class PlayableCharacters : int;

// One player of a saved run.
class MidGamePlayerData : public Object {
public:
    MidGamePlayerData() = default;
    explicit MidGamePlayerData(PlayerController* player);

    PlayableCharacters CharacterIdentity{};
    float CurrentHealth = 1;
    float CurrentArmor = 0;
    int CurrentKeys = 0;
    int CurrentCurrency = 0;
    int CurrentBlanks = 0;
    std::vector<MidGameGunData> guns;
    std::vector<MidGameActiveItemData> activeItems;
    std::vector<MidGamePassiveItemData> passiveItems;
    std::vector<Ref<StatModifier>> ownerlessStatModifiers;
    int CostumeID = 0;
    int MasteryTokensCollected = 0;
    bool CharacterUsesRandomGuns = false;
    ChallengeModeType ChallengeMode{};
    bool HasTakenDamageThisRun = false;
    bool HasFiredNonStartingGun = false;
    bool HasBloodthirst = false;
    bool IsTemporaryZodovForUnlock = false;
};
