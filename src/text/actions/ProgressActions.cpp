// Actions that change what the account has reached and what the player carries, and those that reckon prices.
#include "dungeon/rooms/RoomHandler.h"
#include "dungeon/rooms/RoomVisits.h"
#include "engine/math/Mathf.h"
#include "items/PickupObject.h"
#include "player/PlayerController.h"
#include "run/CharacterSpecificTombrelFlags.h"
#include "run/EncounterTrackable.h"
#include "run/GameLevelDefinition.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "run/JournalEntry.h"
#include "run/OrvikResources.h"
#include "run/PickupObjectDatabase.h"
#include "run/TombrelFlags.h"
#include "run/TrackedStats.h"
#include "text/actions/NpcAction.h"
#include "text/actions/OrvikScriptrailUtility.h"

namespace {
// Changes stats and flags of the account, moves consumables to and from the player, and works out
// prices and names for dialogue. Each action does its work at once on entering and then finishes.
// The trading ones read a total, change it and write it back through OrvikScriptrailUtility, while
// the pricing and naming ones leave their results in variables of the machine, so they must run
// before the lines that show them.
constexpr const char* kNoFlag = "Target flag is NONE. This is a mistake.";

// --- The account ---

class ChangeSaveStat : public ScriptAction {
public:
    TrackedStats stat{};
    ScriptFloat statChange;

    // Hands over a difference, not a new total.
    void OnEnter() override {
        GameStatsManager::Instance()->RegisterStatChange(stat, statChange);
        Finish();
    }
};
CLASS(ChangeSaveStat, ScriptAction, stat, statChange);

class SetSaveFlag : public ScriptAction {
public:
    TombrelFlags targetFlag = TombrelFlags::NONE;
    ScriptBool value;

    void OnEnter() override {
        GameStatsManager::Instance()->SetFlag(targetFlag, value);
        Finish();
    }
    std::string ErrorCheck() override { return targetFlag == TombrelFlags::NONE ? kNoFlag : ""; }
};
CLASS(SetSaveFlag, ScriptAction, targetFlag, value);

// --- Trade ---

class ConsumableAction : public NpcAction {
public:
    OrvikScriptrailUtility::ConsumableType consumableType = OrvikScriptrailUtility::ConsumableType::Currency;
    ScriptFloat amount;

protected:
    // An amount bound to a variable has no settled value at the time of the check, so only a fixed
    // one is tested; 0 and below are faults.
    std::string CheckAmount(const char* fault) const { return !amount.IsBound() && amount <= 0 ? fault : ""; }
};
CLASS(ConsumableAction, NpcAction, consumableType, amount);

class GiveConsumable : public ConsumableAction {
public:
    void OnEnter() override {
        PlayerController* player = TalkingOrLeadingPlayer();  // a room may give it, too
        const float value = OrvikScriptrailUtility::GetConsumableValue(player, consumableType);
        // The setter rounds the sum and not the amount: 1.5 blanks on top of 2 make 3.5, which is
        // stored as 3.
        OrvikScriptrailUtility::SetConsumableValue(player, consumableType, value + amount);
        if (consumableType == OrvikScriptrailUtility::ConsumableType::Hearts && amount > 0)
            player->PlayEffectOnActor(OrvikResources::Load("Global VFX/VFX_Healing_Sparkles_001"), Vector3());
        Finish();
    }
    std::string ErrorCheck() override { return CheckAmount("Need to give at least some number of consumable.\n"); }
};
CLASS(GiveConsumable, ConsumableAction);

class TakeConsumable : public ConsumableAction {
public:
    std::string success, failure;

    void OnEnter() override {
        PlayerController* player = TalkingPlayer();
        const float value = OrvikScriptrailUtility::GetConsumableValue(player, consumableType);
        // Having exactly the amount is enough and leaves 0. When it falls short, nothing is taken,
        // not even a part.
        const bool canPay = value >= amount;
        if (canPay) OrvikScriptrailUtility::SetConsumableValue(player, consumableType, value - amount);
        SendEvent(canPay ? success : failure);
        Finish();
    }
    std::string ErrorCheck() override { return CheckAmount("Need to take at least some number of consumable.\n"); }
};
CLASS(TakeConsumable, ConsumableAction, success, failure);

// --- Prices and names for the lines that follow ---

// Things cost more on deeper floors, and half of it beside the black market.
class ModifyVariableByInflationRate : public NpcAction {
public:
    // Both input and result: the new price overwrites it, so entering again without setting it
    // anew would raise the raised price.
    ScriptInt TargetVariable;
    ScriptFloat AdditionalMultiplier = 1;

    void OnEnter() override {
        Ref<GameLevelDefinition> level = GameManager::Instance()->GetLastLoadedLevelDefinition();
        // Without a level definition the price keeps its base rate.
        const float rate = level ? level->priceMultiplier : 1;
        TargetVariable = Mathf::RoundToInt(static_cast<float>(TargetVariable) * rate * AdditionalMultiplier);
        // Halves the price already rounded: 100 at a rate of 1.2 becomes 120, then 60.
        if (IsBesideBlackMarket()) TargetVariable = Mathf::RoundToInt(static_cast<float>(TargetVariable) * 0.5f);
        // The cast picks the variable's type too, since SetVariable looks for a variable of the
        // type it is given. If the machine has none, nothing is written.
        SetVariable("costFloat", static_cast<float>(TargetVariable));
        Finish();
    }

private:
    bool IsBesideBlackMarket() const {
        const RoomHandler* room = OwnerRoom();
        // Holds only for a room with a single connection; a second neighbour rules out the
        // discount, even if one of them is the black market. The size is tested before the first
        // entry is read.
        return room && room->connectedRooms.size() == 1 && IsBlackMarket(room->connectedRooms[0]);
    }
};
CLASS(ModifyVariableByInflationRate, NpcAction, TargetVariable, AdditionalMultiplier);

// Nearly all that the player has.
class CalculateTonicMetas : public NpcAction {
public:
    void OnEnter() override {
        const int owned =
            Mathf::RoundToInt(GameStatsManager::Instance()->GetPlayerStatValue(TrackedStats::META_CURRENCY));
        // Whole-number division cuts off twice, giving nine tenths rounded down to a multiple of
        // 50: 1234 becomes 1110, then 22 fifties, so 1100. Below 56 the price is 0. Multiplying by
        // 9 has to come first, as 9 / 10 alone would be 0.
        const int price = owned * 9 / 10 / 50 * 50;
        // The same price goes out twice, as an int and as a float, for users of either variable.
        SetVariable("npcNumber1", price);
        SetVariable("costFloat", static_cast<float>(price));
        Finish();
    }
};
CLASS(CalculateTonicMetas, NpcAction);

class PrepareTakePickup : public NpcAction {
public:
    int TargetPickupIndex = 0;  // a pickup's id

    void OnEnter() override {
        const PickupObject* pickup = PickupObjectDatabase::GetById(TargetPickupIndex);
        // With an unknown id, or a pickup without an EncounterTrackable, the variable keeps the
        // text it had before.
        if (const EncounterTrackable* trackable = pickup ? pickup->encounterTrackable() : nullptr)
            SetVariable("npcReplacementString", trackable->journalData()->GetPrimaryDisplayName());
        Finish();
    }
};
CLASS(PrepareTakePickup, NpcAction, TargetPickupIndex);
}  // namespace
