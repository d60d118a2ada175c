/*
 * Drives one talk as a small state machine. OnEnter resets the counters and gathers the answers;
 * OnUpdate then shows a line, waits until it is advanced or times out, and goes on to the next
 * line, the question or the end. NextDialogue moves m_textIndex on at once, so outside
 * PersistentSequential it already points past the line on screen. A player who is asked has his
 * input overridden until he answers or the question is withdrawn, which OnExit also sees to.
 */
#include "text/actions/DialogueBox.h"

#include "actors/AIAnimator.h"
#include "core/OrvikTime.h"
#include "core/shown/Answers.h"
#include "engine/fsm/ScriptrailFsm.h"
#include "input/AimDevice.h"
#include "input/OrvikInput.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "run/EncounterTrackable.h"
#include "run/GameStatsManager.h"
#include "text/StringTableManager.h"
#include "text/TalkDoerLite.h"
#include "text/TextBoxManager.h"
#include "text/actions/OrvikScriptrailUtility.h"

CLASS(DialogueBox, ScriptAction, condition, sequence, persistentStringsToShow, dialogue, responses, events,
      skipWalkAwayEvent, forceCloseTime, zombieTime, SuppressDefaultAnims, OverrideTalkAnim, PlayBoxOnInteractingPlayer,
      IsThoughtBubble, AlternativeTalker);

using SlideOrientation = TextBoxManager::BoxSlideOrientation;

// --- Beginning and end ---

static const OrvikInput* InputOf(const PlayerController* player) {
    // Without a player, the input of player 0 stands in.
    return OrvikInput::GetInstanceForPlayer(player ? player->PlayerIDX : 0);
}

bool DialogueBox::ShouldSkip() const {
    const EncounterTrackable* trackable = m_talkDoer->encounterTrackable();
    const bool hasKeyboard = !AimDevice::IsPad(*InputOf(m_talkDoer->TalkingPlayer()));
    // A count of 1 still passes and 2 skips; the count of encounters below works alike.
    if (condition == Condition::FirstEncounterThisInstance && m_talkDoer->NumTimesSpokenTo() >= 2) return true;
    // Without a trackable there is no count to ask for, so the box is skipped.
    if (condition == Condition::FirstEverEncounter &&
        (!trackable || GameStatsManager::Instance()->QueryEncounterable(trackable) > 1))
        return true;
    if (condition == Condition::KeyboardAndMouse && !hasKeyboard) return true;
    if (condition == Condition::Controller && hasKeyboard) return true;
    // One box at a time.
    for (const ScriptAction* action : State()->actions) {
        // Only boxes listed before this one can hold it back. Take a KeyboardAndMouse box followed
        // by a Controller box: with a pad the first finishes at once, and the second is shown.
        if (action == this) return false;
        if (Is<DialogueBox>(action) && !action->IsFinished()) return true;
    }
    return false;
}

void DialogueBox::OnEnter() {
    m_talkDoer = Owner()->GetComponent<TalkDoerLite>();
    if (!m_talkDoer || ShouldSkip()) return Finish();
    m_dialogueState = DialogueState::ShowNextDialogue;
    // PersistentSequential keeps its place from one visit to the next; the others start over.
    if (sequence != DialogueSequence::PersistentSequential) m_textIndex = 0;
    m_forceCloseTimer = 0;
    if (skipWalkAwayEvent) m_talkDoer->AllowWalkAways = false;
    // One line per visit, except that Default speaks each entry and Mutliline each string under
    // its key. Mutliline reads dialogue[0], so the list must not be empty.
    m_numDialogues = 1;
    if (sequence == DialogueSequence::Default) m_numDialogues = static_cast<int>(dialogue.size());
    if (sequence == DialogueSequence::Mutliline) m_numDialogues = StringTableManager::GetNumStrings(dialogue[0]);
    // These texts also fix how many answers there are: a line that brings its own can replace them
    // but not add to them.
    m_rawResponses.clear();
    for (const ScriptString& key : responses)
        m_rawResponses.push_back(NPCReplacementPostprocessString(StringTableManager::GetString(key)));
}

// Also reached when the talk is cut short, so an open question is withdrawn and the player gets
// his input back.
void DialogueBox::OnExit() {
    if (!m_talkDoer) return;
    m_talkDoer->CloseTextBox(false);
    WithdrawQuestion();
    if (skipWalkAwayEvent) m_talkDoer->AllowWalkAways = true;
}

void DialogueBox::OnUpdate() {
    switch (m_dialogueState) {
        case DialogueState::ShowNextDialogue: {
            // The line appears in this update, and a press is looked for from the next one on.
            NextDialogue();
            m_dialogueState = DialogueState::ShowingDialogue;
            const TalkDoerLite* talker = AlternativeTalker ? AlternativeTalker : m_talkDoer;
            if (!SuppressDefaultAnims && talker->aiAnimator()) talker->aiAnimator()->PlayUntilFinished(TalkAnimName());
            break;
        }
        case DialogueState::ShowingDialogue: UpdateLine(); break;
        case DialogueState::ShowingResponses: ShowResponses(); break;
        case DialogueState::WaitingForResponse: AwaitResponse(); break;
    }
}

// --- While a line is shown ---

bool DialogueBox::WasAdvanced() const {
    PlayerController* player = m_talkDoer->TalkingPlayer();
    if (m_talkDoer->State() != TalkDoerLite::TalkingState::Conversation || !player) return false;
    bool wasClick = false;
    const bool wasPressed = InputOf(player)->WasAdvanceDialoguePressed(wasClick);
    if (wasClick) {  // whatever control lay below the finger
        player->SuppressThisClick = true;
        OrvikInput::GetInstanceForPlayer(player->PlayerIDX)->Flush();
    }
    return wasPressed;
}

void DialogueBox::UpdateLine() {
    const bool wasPressed = WasAdvanced(), canAdvance = TextBoxManager::TextBoxCanBeAdvanced(m_talkDoer->speakPoint);
    bool isForced = false;
    // Runs for the last line only, as NextDialogue sets it there. With 0.02 left and a frame of
    // 0.03 it falls to -0.01 and forces the close in that one update.
    if (m_forceCloseTimer > 0) {
        m_forceCloseTimer -= OrvikTime::DeltaTime();
        isForced = m_forceCloseTimer <= 0;
    }
    if (!wasPressed && !isForced) {
        // After the last line the question comes without a press, as soon as the box has nothing
        // more to advance.
        if (!m_rawResponses.empty() && m_textIndex == m_numDialogues && !canAdvance)
            m_dialogueState = DialogueState::ShowingResponses;
        return;
    }
    // A press is spent on the box first while that can still advance. A forced close doesn't wait
    // for this.
    if (canAdvance && !isForced) return TextBoxManager::AdvanceTextBox(m_talkDoer->speakPoint);
    // With three Default entries the index is 1 after the first line, so another follows; after
    // the third it is 3, and the question or the end comes.
    if (m_textIndex < m_numDialogues && sequence != DialogueSequence::PersistentSequential) {
        StopEchoes();
        m_dialogueState = DialogueState::ShowNextDialogue;
    } else if (m_rawResponses.empty()) {
        FinishLines();
    } else {
        m_dialogueState = DialogueState::ShowingResponses;
    }
}

void DialogueBox::FinishLines() {
    if (forceCloseTime != 0 && zombieTime != 0) {
        const float toRead =
            TextBoxManager::GetEstimatedReadingTime(m_currentDialogueText) * TextBoxManager::ZombieBoxMultiplier() +
            0.5f;
        // The box stays long enough to be read, counting the time already given. With
        // forceCloseTime 2, zombieTime 3 and 6 seconds to read, it stays max(5, 6) - 2 = 4 more
        // seconds.
        const float time = std::max(forceCloseTime + zombieTime, toRead) - forceCloseTime;
        m_talkDoer->SetZombieBoxTimer(std::max(time, 0.1f), TalkAnimName());
    } else {
        EndTalkAnimation();
    }
    Finish();
}

void DialogueBox::StopEchoes() const {
    for (TalkDoerLite* echo : {m_talkDoer->echo1.Get(), m_talkDoer->echo2.Get()})
        if (echo) echo->IsDoingForcedSpeech = false;
}

std::string DialogueBox::TalkAnimName() const {
    return SuppressDefaultAnims || OverrideTalkAnim.Value().empty() ? "talk" : OverrideTalkAnim.Value();
}

void DialogueBox::EndTalkAnimation() const {
    const TalkDoerLite* talker = AlternativeTalker ? AlternativeTalker : m_talkDoer;
    if (!SuppressDefaultAnims && talker->aiAnimator()) talker->aiAnimator()->EndAnimationIf(TalkAnimName());
}

// --- Answers ---

void DialogueBox::ShowResponses() {
    StopEchoes();
    PlayerController* player = m_talkDoer->TalkingPlayer();
    if (!m_rawResponses.empty() && player && Answers::Instance()) {
        // The other player may be choosing elsewhere.
        if (!Answers::Instance()->DisplayPlayerConversationOptions(player, m_rawResponses)) return;
        m_askedPlayer = player;
        m_askedPlayer->SetInputOverride("dialogueResponse");
    }
    m_dialogueState = DialogueState::WaitingForResponse;
}

void DialogueBox::ReleaseAskedPlayer() {
    if (m_askedPlayer) m_askedPlayer->ClearInputOverride("dialogueResponse");
    m_askedPlayer = nullptr;
}

// Acts on Answers only when this box has a question open, so one that belongs to another talk is
// left alone. The check must precede the release, which sets m_askedPlayer to null.
void DialogueBox::WithdrawQuestion() {
    if (m_askedPlayer && Answers::Instance()) Answers::Instance()->SelectConversationResponse();
    ReleaseAskedPlayer();
}

void DialogueBox::AwaitResponse() {
    int response = 0;
    // A talk that was broken off takes its question along. What the hud is told next answers somebody else.
    if (!m_askedPlayer || m_talkDoer->TalkingPlayer() != m_askedPlayer) {
        WithdrawQuestion();
        Finish();
        return SendEvent("playerWalkedAway");
    }
    if (!Answers::Instance() || !Answers::Instance()->GetPlayerConversationResponse(response)) return;
    // Released first, so that leaving the state finds no open question to withdraw. The event
    // comes last because it may lead out of this state.
    ReleaseAskedPlayer();
    m_talkDoer->CloseTextBox(true);
    Finish();
    EndTalkAnimation();
    // An answer without an event just finishes: with two events, the third answer has index 2 and
    // sends nothing.
    if (response >= 0 && response < static_cast<int>(events.size())) SendEvent(events[response]);
}

// --- Faults of content ---

std::string DialogueBox::ErrorCheck() {
    std::string faults;
    const auto* animator = Owner()->GetComponent<AIAnimator>();
    if (!SuppressDefaultAnims && !animator)
        faults += "Owner must have an AIAnimator to manage animations to use default animations.";
    if (!SuppressDefaultAnims && animator) {
        if (!animator->HasDefaultAnimation())
            faults += "AIAnimator must have a default (base or idle) animation to use default animations.";
        if (!animator->HasDirectionalAnimation("talk"))
            faults += "AIAnimator must have a talk animation to use default animations.";
    }
    // These sequences read dialogue[0] alone, so further entries would never be spoken.
    auto demandOne = [&](DialogueSequence kind, const char* name) {
        if (sequence == kind && dialogue.size() != 1)
            faults += std::string(name) + " only supports a single dialogue string.\n";
    };
    demandOne(DialogueSequence::Mutliline, "Multiline");
    demandOne(DialogueSequence::Sequential, "Sequential");
    demandOne(DialogueSequence::SeqThenRepeatLast, "SeqThenRepeatLast");
    demandOne(DialogueSequence::SeqThenRemoveState, "SeqThenRemoveState");
    // The last entry is the stopper, so at least one more must come before it.
    if (sequence == DialogueSequence::PersistentSequential && dialogue.size() <= 1)
        faults += "PersistentSequential needs at least one sequential dialogue string and one stopper string.\n";
    if (dialogue.empty()) faults += "Dialogue strings must contain at least one line of dialogue.\n";
    if (forceCloseTime > 0 && !responses.empty())
        faults += "Force Close Timer will be ignored if there are dialogue responses.\n";
    return faults;
}
