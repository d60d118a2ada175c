// Actions that ask one question each and send the event for the answer.
#include "core/StringTableManagerTombrelSupportedLanguages.h"
#include "dungeon/Dungeon.h"
#include "dungeon/GlobalDungeonDataValidTilesets.h"
#include "input/AimDevice.h"
#include "input/InputManagerEx.h"
#include "input/OrvikInput.h"
#include "items/Barter.h"
#include "net/GameNetPortal.h"
#include "player/PlayerController.h"
#include "run/EncounterTrackable.h"
#include "run/GameManager.h"
#include "run/GameOptions.h"
#include "run/GameStatsManager.h"
#include "run/HostsChoices.h"
#include "run/TombrelFlags.h"
#include "run/WhoPlays.h"
#include "text/TalkDoerLite.h"
#include "text/actions/OrvikScriptrailUtility.h"
#include "text/actions/TestAction.h"
#include "world/quests/MonsterHunt.h"

namespace {
// Shared by the switches that complain when none of their events is filled in.
constexpr const char* kSendsNothing = "Action sends no events!";

// --- The player's device ---

class ControlMethod : public TestAction {
public:
    std::string keyboardAndMouse, controller;

private:
    // The controller event goes out when UsesFingers holds; every other case sends
    // keyboardAndMouse.
    void Test() override { SendEvent(AimDevice::UsesFingers() ? controller : keyboardAndMouse); }
};
CLASS(ControlMethod, TestAction, keyboardAndMouse, controller);

class IsBtnRoll : public TestAction {
public:
    std::string okEvent, noEvent;

private:
    void Test() override {
        const PlayerController* player = LeadingPlayer();
        // Without a leading player there is no roll setting to ask about, and the answer is
        // okEvent.
        SendEvent(!player || InputManagerEx::RollsByButton(*player) ? okEvent : noEvent);
    }
};
CLASS(IsBtnRoll, TestAction, okEvent, noEvent);

class CheckFireMode : public TestAction {
public:
    std::string ManualFire, NoManualFire;

private:
    void Test() override {
        // Sends neither event while there is no input manager.
        if (InputManagerEx::Instance()) SendEvent(InputManagerEx::IsManualFire() ? ManualFire : NoManualFire);
    }
};
CLASS(CheckFireMode, TestAction, ManualFire, NoManualFire);

class TestControllerAndBlanksRebound : public TestAction {
public:
    std::string isTrue, isFalse;

private:
    void Test() override {
        // Stays null when nobody is here, which leads to isFalse below.
        const OrvikInput* input = IsAnybodyHere() ? OrvikInput::GetInstanceForPlayer(0) : nullptr;
        // Any choice other than both sticks down counts as rebound. It matters only together with
        // a pad: on another device the answer is isFalse whatever this option says.
        const bool isRebound =
            GameManager::Options()->additionalBlankControl != GameOptions::ControllerBlankControl::BOTH_STICKS_DOWN;
        SendEvent(input && AimDevice::IsPad(*input) && isRebound ? isTrue : isFalse);
    }
};
CLASS(TestControllerAndBlanksRebound, TestAction, isTrue, isFalse);

class TestCurrentLanguageEnglish : public TestAction {
public:
    std::string EnglishEvent, OtherEvent;

private:
    void Test() override {
        const bool isEnglish =
            GameManager::Options()->m_currentLanguage == StringTableManagerTombrelSupportedLanguages::ENGLISH;
        SendEvent(isEnglish ? EnglishEvent : OtherEvent);
    }
};
CLASS(TestCurrentLanguageEnglish, TestAction, EnglishEvent, OtherEvent);

// --- Who plays ---

class YesNoTest : public TestAction {
public:
    std::string yesEvent, noEvent;

protected:
    // Subclasses answer the question here and leave the sending to Test, so they inherit both
    // events and need no Test of their own.
    virtual bool IsYes() const = 0;

private:
    void Test() override { SendEvent(IsYes() ? yesEvent : noEvent); }
};
CLASS(YesNoTest, TestAction, yesEvent, noEvent);

// Answers false when there is no game manager or no primary player yet, so the tests built on it
// send noEvent then.
bool IsPrimaryPlayer(PlayableCharacters character) {
    const PlayerController* player = GameManager::HasInstance() ? GameManager::Instance()->PrimaryPlayer() : nullptr;
    return player && player->characterIdentity == character;
}

class IsRodIza : public YesNoTest {
    bool IsYes() const override { return IsPrimaryPlayer(PlayableCharacters::RodIza); }
};
CLASS(IsRodIza, YesNoTest);

class IsTargetCharacter : public YesNoTest {
public:
    // Compared with the primary player, not with whoever is talking.
    PlayableCharacters targetCharacter{};

private:
    bool IsYes() const override { return IsPrimaryPlayer(targetCharacter); }
};
CLASS(IsTargetCharacter, YesNoTest, targetCharacter);

class IsMultiplayer : public YesNoTest {
    bool IsYes() const override { return GameNetPortal::IsMultiplayerMode(); }
};
CLASS(IsMultiplayer, YesNoTest);

// --- The run ---

class TruthTest : public RepeatedTestAction {
public:
    std::string isTrue, isFalse;

protected:
    // Works like IsYes above, but on top of RepeatedTestAction and with events named isTrue and
    // isFalse.
    virtual bool IsTrue() const = 0;

private:
    void Test() override { SendEvent(IsTrue() ? isTrue : isFalse); }
};
CLASS(TruthTest, RepeatedTestAction, isTrue, isFalse);

class BoolTest : public TruthTest {
public:
    ScriptBool boolVariable;

protected:
    // Reads the variable anew at each test, so a change made in between counts.
    bool IsTrue() const override { return boolVariable; }
};
CLASS(BoolTest, TruthTest, boolVariable);

class TestInFoyer : public TruthTest {
    bool IsTrue() const override { return GameManager::Instance()->IsFoyer(); }
};
CLASS(TestInFoyer, TruthTest);

class TestRainbowRun : public TruthTest {
    bool IsTrue() const override { return HostsChoices::HasRainbowRun(); }
};
CLASS(TestRainbowRun, TruthTest);

// Whoever sells guns or items by chance has none.
class AreTreasuresKeptBack : public TruthTest {
    bool IsTrue() const override { return Barter::AreTreasuresKeptBack(); }
};
CLASS(AreTreasuresKeptBack, TruthTest);

class TestTurboMode : public TruthTest {
    bool IsTrue() const override { return HostsChoices::HasTurboMode(); }
};
CLASS(TestTurboMode, TruthTest);

class TestCoopMode : public TruthTest {
    bool IsTrue() const override { return GameManager::IsLocalCoop(); }
};
CLASS(TestCoopMode, TruthTest);

class CurrentGunIsDroppable : public TruthTest {
    bool IsTrue() const override {
        PlayerController* player = TalkingPlayer();
        // Nobody talking counts as isFalse; the same goes for the next test.
        return player && Barter::CanSpareLoadedGun(*player);
    }
};
CLASS(CurrentGunIsDroppable, TruthTest);

class GetsGunsByChance : public TruthTest {
    bool IsTrue() const override { return TalkingPlayer() && TalkingPlayer()->CharacterUsesRandomGuns; }
};
CLASS(GetsGunsByChance, TruthTest);

// Sends the event of the floor, or writes the floor's text into a variable.
class TombrelFloorSwitch : public RepeatedTestAction {
public:
    // Sending an event and writing the variable are separate switches with floor lists of their
    // own, so one action can do either or both.
    bool DoSendEvent = true;
    std::vector<GlobalDungeonDataValidTilesets> compareTo{{}};
    std::vector<std::string> sendEvent{""};  // in step with the floors
    bool ChangeVariable = false;
    std::vector<GlobalDungeonDataValidTilesets> varCompareTo;
    std::vector<ScriptString> targetStrings;  // in step with the floors
    ScriptString targetVariable;

private:
    // The size of the list when it isn't in there.
    static size_t FloorIn(const std::vector<GlobalDungeonDataValidTilesets>& floors) {
        // Gives the place of the first match. If the floor is missing from a list of two, the
        // result is 2, one past its last index.
        return std::ranges::find(floors, GameManager::Instance()->Dungeon()->tileIndices.tilesetId) - floors.begin();
    }

    void Test() override {
        // When no event is wanted, the index is set past the end so that the check below fails.
        // That check also catches a missing floor, as long as sendEvent is no longer than
        // compareTo.
        const size_t eventIndex = DoSendEvent ? FloorIn(compareTo) : sendEvent.size();
        if (eventIndex < sendEvent.size()) SendEvent(sendEvent[eventIndex]);
        // Leaves without finishing here; only the part that deals with the variable calls Finish
        // itself.
        if (!ChangeVariable) return;
        const size_t textIndex = FloorIn(varCompareTo);
        // An unlisted floor leaves the variable as it was.
        if (textIndex < targetStrings.size()) targetVariable = targetStrings[textIndex].Value();
        Finish();
    }
};
CLASS(TombrelFloorSwitch, RepeatedTestAction, DoSendEvent, compareTo, sendEvent, ChangeVariable, varCompareTo,
      targetStrings, targetVariable);

// --- What was met, what is left ---

class HasBeenEncountered : public TestAction {
public:
    ScriptObject gameObject;  // the owner when there is none
    std::string yes, no;

private:
    void Test() override {
        const GameObject* target = gameObject.Value() ? gameObject.Value().Get() : Owner();
        const auto* trackable = target->GetComponent<EncounterTrackable>();
        // One encounter is enough for yes. A target without a trackable component sends neither
        // event, so the state needs another way on.
        if (trackable) SendEvent(GameStatsManager::Instance()->QueryEncounterable(trackable) >= 1 ? yes : no);
    }
};
CLASS(HasBeenEncountered, TestAction, gameObject, yes, no);

class TestConsumable : public ComparisonAction {
public:
    OrvikScriptrailUtility::ConsumableType consumableType = OrvikScriptrailUtility::ConsumableType::Currency;

    // It compares only once, whatever everyFrame says.
    void OnUpdate() override {}

private:
    // Supplies just the number; the comparison and its events come from ComparisonAction.
    float Amount(PlayerController* player) const override {
        return OrvikScriptrailUtility::GetConsumableValue(player, consumableType);
    }
};
CLASS(TestConsumable, ComparisonAction, consumableType);

class TestFoyerShopStockDepleted : public TestAction {
public:
    std::string CurrentStockDepleted, AllStockDepleted, NotDepleted;

    std::string ErrorCheck() override {
        // One filled event is enough to pass, since a shop may care about a single outcome.
        const bool sendsNothing = CurrentStockDepleted.empty() && AllStockDepleted.empty() && NotDepleted.empty();
        return sendsNothing ? kSendsNothing : "";
    }

private:
    void Test() override {
        // The status has three values: Complete means that all stock is sold, Ready that the
        // current stock is, and whatever remains sends NotDepleted.
        const Tribool status = Npc()->ShopStockStatus;
        if (status == Tribool::Complete()) return SendEvent(AllStockDepleted);
        SendEvent(status == Tribool::Ready() ? CurrentStockDepleted : NotDepleted);
    }
};
CLASS(TestFoyerShopStockDepleted, TestAction, CurrentStockDepleted, AllStockDepleted, NotDepleted);

class MonsterHuntSwitch : public TestAction {
public:
    std::string NeedsNewHunt, HuntIncomplete, HuntComplete;

    std::string ErrorCheck() override {
        return NeedsNewHunt.empty() && HuntIncomplete.empty() && HuntComplete.empty() ? kSendsNothing : "";
    }

private:
    void Test() override {
        const GameStatsManager* stats = GameStatsManager::Instance();
        const MonsterHuntProgress* hunt = stats->huntProgress;
        // A hunt counts as active only with progress data, an ID of 0 or more and a quest. If one
        // of them is missing, the flags below decide.
        if (hunt && hunt->CurrentActiveMonsterHuntID >= 0 && hunt->ActiveQuest) {
            // Reaching the number is enough: with 10 kills required, 9 is incomplete and 10 is
            // complete.
            const bool isComplete = hunt->CurrentActiveMonsterHuntProgress >= hunt->ActiveQuest->NumberKillsRequired;
            return SendEvent(isComplete ? HuntComplete : HuntIncomplete);
        }
        // With no active hunt, a player who has done the core hunts but lacks the reward is sent
        // to HuntComplete. Once the reward's flag is set, the same player gets NeedsNewHunt.
        const bool awaitsReward = stats->GetFlag(TombrelFlags::DOZAZA_CORE_HUNTS_COMPLETE) &&
                                  !stats->GetFlag(TombrelFlags::DOZAZA_REWARD_GREY_VAZIDER);
        SendEvent(awaitsReward ? HuntComplete : NeedsNewHunt);
    }
};
CLASS(MonsterHuntSwitch, TestAction, NeedsNewHunt, HuntIncomplete, HuntComplete);
}  // namespace
