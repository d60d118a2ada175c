// Actions that decide how a machine goes on: by waiting, by its modes, by what others tell it.
#include "core/OrvikTime.h"
#include "core/StringTableManagerTombrelSupportedLanguages.h"
#include "dungeon/rooms/ZavirEventListener.h"
#include "run/GameManager.h"
#include "run/GameOptions.h"
#include "run/GameStatsManager.h"
#include "run/TombrelFlags.h"
#include "run/WhoPlays.h"
#include "text/TalkDoerLite.h"
#include "text/actions/EndConversation.h"
#include "text/actions/OrvikFsmStateAction.h"
#include "text/actions/OrvikScriptrailUtility.h"
#include "text/actions/SuccessAction.h"

// One candidate for MassiveSaveFlagSwitchboard: it applies while RequiredFlag stands at
// RequiredFlagState and CompletedFlag isn't set.
struct MassiveSaveFlagEntry {
    TombrelFlags RequiredFlag = TombrelFlags::NONE;
    bool RequiredFlagState = true;
    TombrelFlags CompletedFlag = TombrelFlags::NONE;
    std::string mode;
};
RECORD(MassiveSaveFlagEntry, RequiredFlag, RequiredFlagState, CompletedFlag, mode);

namespace {
// --- Time and order ---

// The frame in which the state is entered doesn't count.
class Delay : public ScriptAction {
public:
    ScriptFloat time;

    void OnEnter() override {
        // Both are reset here so that a second visit to the state waits the full time again.
        m_timer = 0;
        m_isFirstFrame = true;
        // Zero or less ends the wait on entry, without a frame's delay.
        if (time <= 0) Finish();
    }
    void OnUpdate() override {
        // With time 0.1 and frames of 0.04, the first update is dropped, the next three add up to
        // 0.04, 0.08 and 0.12, and so the fourth update finishes.
        if (std::exchange(m_isFirstFrame, false)) return;
        m_timer += OrvikTime::DeltaTime();
        if (m_timer >= time) Finish();
    }

private:
    float m_timer = 0;
    bool m_isFirstFrame = false;
};
CLASS(Delay, ScriptAction, time);

class SetBoolValue : public ScriptAction {
public:
    ScriptBool boolVariable, boolValue;

    void OnEnter() override {
        boolVariable = boolValue.Value();
        Finish();
    }
};
CLASS(SetBoolValue, ScriptAction, boolVariable, boolValue);

// Sends the event that belongs to the number.
class IntSwitch : public ScriptAction {
public:
    ScriptInt intVariable;
    std::vector<ScriptInt> compareTo;
    std::vector<std::string> sendEvent;

    void OnEnter() override {
        // Comes first so that the action ends on each path: a match returns from inside the loop,
        // and no match sends nothing.
        Finish();
        // The shorter list sets the limit, and the first match wins. With numbers 1, 2, 2 and
        // events A, B, a 2 sends B and the third number is never compared.
        for (size_t i = 0; i < std::min(compareTo.size(), sendEvent.size()); ++i)
            if (compareTo[i].Value() == intVariable.Value()) return SendEvent(sendEvent[i]);
    }
};
CLASS(IntSwitch, ScriptAction, intVariable, compareTo, sendEvent);

// Its state is visited once at most.
class DisconnectState : public ScriptAction {
public:
    void OnEnter() override {
        OrvikScriptrailUtility::DisconnectState(State(), Fsm());
        Finish();
    }
};
CLASS(DisconnectState, ScriptAction);

class RestartWhenFinished : public ScriptAction {
public:
    // Checks at once, so if the others are already done there is no wait for the next update.
    void OnEnter() override { OnUpdate(); }
    void OnUpdate() override {
        if (!OrvikScriptrailUtility::AllOthersAreFinished(this)) return;
        SendEvent(kRestart);
        Finish();
    }
    std::string ErrorCheck() override {
        // Adds the event to the machine when it is absent, so what remains to report is a missing
        // global transition.
        if (!Fsm()->HasEvent(kRestart)) Fsm()->events.push_back(kRestart);
        return OrvikScriptrailUtility::CheckGlobalTransitionExists(Fsm(), kRestart);
    }

private:
    static constexpr const char* kRestart = "RESTART";
};
CLASS(RestartWhenFinished, ScriptAction);

// Marks where others may interrupt again; the state waits for the rest of its actions.
class ResumeGlobalTransitions : public ScriptAction {
public:
    void OnEnter() override { OnUpdate(); }
    void OnUpdate() override {
        if (OrvikScriptrailUtility::AllOthersAreFinished(this)) Finish();
    }
};
CLASS(ResumeGlobalTransitions, ScriptAction);

// --- Modes: what a character says next ---

class SetMode : public NpcAction, public IModeSetter {
public:
    ScriptString mode;
    ScriptBool jumpToMode;

    void OnEnter() override {
        // Stored before the event goes out, so the state that the jump leads to already finds the
        // new mode.
        SetVariable("currentMode", mode.Value());
        if (jumpToMode) SendEvent(mode.Value());
        Finish();
    }
    std::string ErrorCheck() override { return OrvikScriptrailUtility::CheckMode(Fsm(), mode); }
    bool SetsMode(std::string_view name) const override { return mode.Value() == name; }
};
CLASS(SetMode, NpcAction, mode, jumpToMode);

// The counterpart of SetMode: that one stores a name in currentMode, this one sends the stored
// name as an event, so each mode needs an event and a global transition of the same name.
class ModeSwitchboard : public ScriptAction {
public:
    void OnEnter() override {
        SendEvent(Mode());
        Finish();
    }
    std::string ErrorCheck() override {
        OrvikScriptrailUtility::CheckCurrentModeVariable(Fsm());
        return OrvikScriptrailUtility::CheckEventExists(Fsm(), Mode()) +
               OrvikScriptrailUtility::CheckGlobalTransitionExists(Fsm(), Mode());
    }

private:
    std::string Mode() const {
        const auto* mode = Fsm()->FindVariable<std::string>("currentMode");
        return mode ? *mode : "";
    }
};
CLASS(ModeSwitchboard, ScriptAction);

// The first thing that the account has got to, and hasn't finished yet.
class MassiveSaveFlagSwitchboard : public NpcAction {
public:
    // Order is priority, since the search stops at the first entry that is due.
    std::vector<MassiveSaveFlagEntry> entries;

    void OnEnter() override {
        auto found = std::ranges::find_if(entries, IsDue);
        // When nothing is due, currentMode keeps what it had.
        if (found != entries.end()) SetVariable("currentMode", found->mode);
        Finish();
    }

private:
    static bool IsDue(const MassiveSaveFlagEntry& entry) {
        const GameStatsManager* stats = GameStatsManager::Instance();
        const bool isEnglish =
            GameManager::Options()->m_currentLanguage == StringTableManagerTombrelSupportedLanguages::ENGLISH;
        // In languages other than English, an entry that CREST_NPC_EVENT2018 would complete is
        // passed over, and the search goes on to the next.
        return stats->GetFlag(entry.RequiredFlag) == entry.RequiredFlagState && !stats->GetFlag(entry.CompletedFlag) &&
               (isEnglish || entry.CompletedFlag != TombrelFlags::CREST_NPC_EVENT2018);
    }
};
CLASS(MassiveSaveFlagSwitchboard, NpcAction, entries);

// --- Others ---

class LaunchTimedEvent : public ScriptAction {
public:
    TombrelFlags targetFlag{};
    float AllotedTime = 60;

    void OnEnter() override {
        // The flag is copied into the callback, which may run after this action has finished and
        // so doesn't refer back to it. A failed event writes false, also over an earlier true.
        GameManager::Instance()->LaunchTimedEvent(AllotedTime, [flag = targetFlag](bool hasSucceeded) {
            GameStatsManager::Instance()->SetFlag(flag, hasSucceeded);
        });
        Finish();
    }
};
CLASS(LaunchTimedEvent, ScriptAction, targetFlag, AllotedTime);

class BroadcastEventInRoom : public OrvikFsmStateAction {
public:
    ScriptString eventString;

    void OnEnter() override {
        GameManager::BroadcastRoomFsmEvent(eventString, OwnerRoom());
        Finish();
    }
};
CLASS(BroadcastEventInRoom, OrvikFsmStateAction, eventString);

// Whoever talks to this one talks to another.
class PassthroughInteract : public ScriptAction {
public:
    Ref<TalkDoerLite> TargetTalker;

    void OnEnter() override {
        auto* own = Owner()->GetComponent<TalkDoerLite>();
        // Taken before the talk is closed, because ForceEndConversation clears TalkingPlayer. With
        // no one talking, the leading player steps in.
        PlayerController* player = own && own->TalkingPlayer() ? own->TalkingPlayer() : LeadingPlayer();
        // Lets go of the player's input and camera before the other talker begins.
        if (own) EndConversation::ForceEndConversation(own);
        TargetTalker->Interact(player);
        Finish();
    }
};
CLASS(PassthroughInteract, ScriptAction, TargetTalker);

// Hears the numbered events of the room.
class ZavirEventAreaEvent : public ScriptAction, public INonFinishingState {
public:
    std::vector<ScriptInt> eventIndices;
    std::vector<std::string> events;  // in step with the numbers

    void OnEnter() override {
        m_eventListener = Owner()->GetComponent<ZavirEventListener>();
        if (m_eventListener) m_eventListener->OnTrigger.Add<&ZavirEventAreaEvent::HandleTrigger>(this);
    }
    void OnExit() override {
        // Undoes the subscription from OnEnter; otherwise a state that has been left would still
        // send events.
        if (m_eventListener) m_eventListener->OnTrigger.Remove<&ZavirEventAreaEvent::HandleTrigger>(this);
    }

private:
    void HandleTrigger(int index) {
        // Doesn't stop at a match, unlike IntSwitch: an index listed twice sends both events, in
        // list order.
        for (size_t i = 0; i < std::min(eventIndices.size(), events.size()); ++i)
            if (eventIndices[i] == index) SendEvent(events[i]);
    }

    Ref<ZavirEventListener> m_eventListener;
};
CLASS(ZavirEventAreaEvent, ScriptAction, eventIndices, events);
}  // namespace
