// Actions that ask what the account has reached and how the player is.
#include "actors/HealthHaver.h"
#include "core/GameWindows.h"
#include "net/GameNetPortal.h"
#include "player/PlayerController.h"
#include "run/CharacterSpecificTombrelFlags.h"
#include "run/EncounterDatabase.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "run/TombrelFlags.h"
#include "run/TrackedStats.h"
#include "text/StringTableManager.h"
#include "text/actions/OrvikScriptrailUtility.h"
#include "text/actions/SuccessAction.h"
#include "text/actions/TestAction.h"

ENUM(TestSaveStatSaveType, Stat = 0, EncounteredTrackable = 1, EncounteredRoom = 2);
ENUM(TestSaveStatStatGroup, Global = 0, Character = 1, Session = 2);

namespace {
// --- Flags ---

// All flags must be as the values say. Several tests in one state are a chain: the first that succeeds wins.
class FlagTest : public SuccessAction {
public:
    std::vector<ScriptBool> values;
    // Keeps a failed test open, so that OnUpdate asks again in later frames.
    ScriptBool everyFrame;

    void OnEnter() override {
        if (!Test() && !everyFrame) Finish();
    }
    void OnUpdate() override { Test(); }

    std::string ErrorCheck() override {
        std::string faults;
        for (size_t i = 0; i < FlagCount(); ++i)
            if (IsNone(i)) faults += "Flag Value is NONE. This is a mistake.";
        return faults + SuccessAction::ErrorCheck();
    }

protected:
    virtual size_t FlagCount() const = 0;
    virtual bool IsNone(size_t index) const = 0;
    virtual bool IsSet(size_t index) const = 0;

private:
    // Walks the actions of the state in their order and stops at this one, so later tests have no
    // say. The cast to FlagTest puts both kinds of flag test in one chain: a character test listed
    // after a successful account test gives way to it.
    bool IsDecidedBefore() const {
        for (const ScriptAction* action : State()->actions) {
            if (action == this) return false;
            const auto* test = As<FlagTest>(action);
            if (test && test->Success()) return true;
        }
        return false;
    }

    // Returns true also when an earlier test has won; then it finishes without Succeed, and
    // OnEnter does not finish a second time.
    bool Test() {
        // Starts as true because the loop below looks for a mismatch; with an empty flag list the
        // test therefore succeeds. When an earlier test has won it stays true, so later tests in
        // the chain give way as well.
        m_success = true;
        if (IsDecidedBefore()) {
            Finish();
            return true;
        }
        // Stops at the first mismatch. With two flags and values holding a single true, flag 0
        // must be set, and flag 1 must be unset because 1 is not below the size 1.
        for (size_t i = 0; i < FlagCount() && m_success; ++i)
            m_success = IsSet(i) == (i < values.size() && values[i].Value());
        if (m_success) Succeed();
        return m_success;
    }
};
CLASS(FlagTest, SuccessAction, values, everyFrame);

class TestSaveFlag : public FlagTest {
public:
    std::vector<TombrelFlags> flagValues;

private:
    size_t FlagCount() const override { return flagValues.size(); }
    bool IsNone(size_t index) const override { return flagValues[index] == TombrelFlags::NONE; }
    bool IsSet(size_t index) const override { return GameStatsManager::Instance()->GetFlag(flagValues[index]); }
};
CLASS(TestSaveFlag, FlagTest, flagValues);

class TestCharacterSpecificSaveFlag : public FlagTest {
public:
    std::vector<CharacterSpecificTombrelFlags> flagValues;

private:
    size_t FlagCount() const override { return flagValues.size(); }
    bool IsNone(size_t index) const override { return flagValues[index] == CharacterSpecificTombrelFlags::NONE; }
    bool IsSet(size_t index) const override {
        return GameStatsManager::Instance()->GetCharacterSpecificFlag(flagValues[index]);
    }
};
CLASS(TestCharacterSpecificSaveFlag, FlagTest, flagValues);

// Makes a sentence of those parts whose flags are as the values say.
class CompileStringFromSaveFlags : public ScriptAction {
public:
    ScriptString stringVariable;
    std::vector<ScriptString> stringComponents;  // keys of the string table
    std::vector<TombrelFlags> flagComponents;
    std::vector<ScriptBool> valueComponents;

    void OnEnter() override {
        if (stringVariable.IsBound()) stringVariable = Join(Parts());
        Finish();
    }

private:
    std::vector<std::string> Parts() const {
        std::vector<std::string> parts;
        // The shortest list sets the count, so no index runs past an end: sizes 3, 2 and 3 give
        // two candidates.
        const size_t count = std::min({stringComponents.size(), flagComponents.size(), valueComponents.size()});
        for (size_t i = 0; i < count; ++i) {
            const TombrelFlags flag = flagComponents[i];
            // NONE marks a part that goes in without a condition; its value is not looked at.
            if (flag == TombrelFlags::NONE || GameStatsManager::Instance()->GetFlag(flag) == valueComponents[i])
                parts.push_back(StringTableManager::GetString(stringComponents[i]));
        }
        return parts;
    }

    static std::string Join(const std::vector<std::string>& parts) {
        // Gives an empty text rather than a lone full stop, and guards the parts[0] below.
        if (parts.empty()) return {};
        std::string sentence = parts[0];
        // Raises a plain Latin letter alone: 'a' is 97 and becomes 65. Bytes of other scripts lie
        // outside the range and stay as they are.
        if (!sentence.empty() && sentence[0] >= 'a' && sentence[0] <= 'z') sentence[0] += 'A' - 'a';
        const bool isChinese =
            StringTableManager::CurrentLanguage() == StringTableManagerTombrelSupportedLanguages::CHINESE;
        const char *space = isChinese ? "" : " ", *comma = isChinese ? "、" : ", ";
        for (size_t i = 1; i < parts.size(); ++i) {
            const bool isLast = i + 1 == parts.size();
            // Three English parts x, y, z with the table's word W give "X, y, W z.", and two give
            // "X W y.". In Chinese the last part follows W directly, with no gap before or after
            // it.
            sentence += isLast && (isChinese || parts.size() == 2) ? space : comma;  // Chinese: no comma before "and"
            if (isLast) sentence += StringTableManager::GetString("#AND") + space;
            sentence += parts[i];
        }
        return sentence + (isChinese ? "。" : ".");
    }
};
CLASS(CompileStringFromSaveFlags, ScriptAction, stringVariable, stringComponents, flagComponents, valueComponents);

// --- Numbers ---

// Whether something has happened often enough.
class TestSaveStat : public ScriptAction {
public:
    using SaveType = TestSaveStatSaveType;
    using StatGroup = TestSaveStatStatGroup;

    SaveType saveType = SaveType::Stat;
    TrackedStats stat{};
    StatGroup statGroup = StatGroup::Global;
    ScriptFloat minValue;
    ScriptString encounterId;    // of a room
    ScriptString encounterGuid;  // of anything else
    std::string Event;

    void OnEnter() override {
        // Reaching the minimum is enough: 3 against a minimum of 3 sends the event. A lower value
        // sends nothing, and the action just finishes.
        if (Value() >= minValue) SendEvent(Event);
        Finish();
    }

    std::string ErrorCheck() override {
        switch (saveType) {
            // A minimum of 0 would be met by a count that has not begun.
            case SaveType::Stat: return minValue > 0 ? "" : "Min Value must be greater than 0.\n";
            case SaveType::EncounteredTrackable:
                return EncounterDatabase::GetEntry(encounterGuid.Value()) ? "" : "Invalid encounter ID.\n";
            case SaveType::EncounteredRoom: return encounterId.Value().empty() ? "Invalid room ID.\n" : "";
        }
        return {};
    }

private:
    float Value() const {
        const GameStatsManager* stats = GameStatsManager::Instance();
        if (saveType == SaveType::EncounteredRoom)
            return static_cast<float>(stats->QueryRoomEncountered(encounterId.Value()));
        if (saveType == SaveType::EncounteredTrackable)
            return static_cast<float>(stats->QueryEncounterable(encounterGuid.Value()));
        switch (statGroup) {
            case StatGroup::Global: return stats->GetPlayerStatValue(stat);
            case StatGroup::Character: return stats->GetCharacterStatValue(stat);
            case StatGroup::Session: return stats->GetSessionStatValue(stat);
        }
        // Reached when statGroup holds none of the three values; -1 lies below the positive
        // minimum that ErrorCheck asks for, so no event is sent.
        return -1;
    }
};
CLASS(TestSaveStat, ScriptAction, saveType, stat, statGroup, minValue, encounterId, encounterGuid, Event);

class TestPlayerHealth : public ComparisonAction {
public:
    ScriptBool UsePercentage;

private:
    // Supplies the number to compare: points of health, or the share of the maximum. The maximum
    // is tested first, because a share of 0 has no meaning.
    float Amount(PlayerController* player) const override {
        const HealthHaver* health = player->healthHaver();
        if (!UsePercentage) return health->GetCurrentHealth();
        return health->GetMaxHealth() > 0 ? health->GetCurrentHealthPercentage() : 1;  // who has only armour is whole
    }
};
CLASS(TestPlayerHealth, ComparisonAction, UsePercentage);

// --- The character ---

class CharacterClassSwitch : public RepeatedTestAction {
public:
    std::vector<PlayableCharacters> compareTo{PlayableCharacters::Pilot};
    std::vector<std::string> sendEvent{""};  // in step with the characters
    bool IsForHostOnly = true;

private:
    void Test() override {
        if (IsForHostOnly && GameNetPortal::IsMultiplayerMode() && GameNetPortal::IsViceClient()) {
            GameWindows::ShowNotice("#T_NEW_FLY_TIPS_3");
            // The first event is sent whatever the character is, so that the machine still hears
            // something; the return keeps a second event from following.
            if (!sendEvent.empty()) SendEvent(sendEvent[0]);
            return;
        }
        const PlayerController* player = TalkingOrLeadingPlayer();
        if (!player) return;
        // A character not in the list yields compareTo.size(), which the bound below rejects. With
        // three characters and two events, the third character sends nothing; of duplicates the
        // first counts.
        const size_t index = std::ranges::find(compareTo, player->characterIdentity) - compareTo.begin();
        if (index < std::min(compareTo.size(), sendEvent.size())) SendEvent(sendEvent[index]);
    }
};
CLASS(CharacterClassSwitch, RepeatedTestAction, compareTo, sendEvent, IsForHostOnly);
}  // namespace
