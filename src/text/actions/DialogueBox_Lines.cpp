/*
 * Finds, prepares and shows one line per call of NextDialogue. FindText picks the raw text by
 * sequence, answers or echoes are cut off it, placeholders are filled in, and ShowBox places the
 * rest at whoever speaks. MoveOn has to come last, because the steps before it read m_textIndex as
 * the current line. Answers found in the text land in m_rawResponses, which the question uses
 * later.
 */
#include "engine/fsm/ScriptrailFsm.h"
#include "engine/text/TextParts.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "text/StringTableManager.h"
#include "text/TalkDoerLite.h"
#include "text/TextBoxManager.h"
#include "text/actions/DialogueBox.h"
#include "text/actions/OrvikScriptrailUtility.h"

// --- The text ---

static std::vector<std::string> Split(const std::string& text, char separator) {
    // Starts with one part, so parts[0] exists even for an empty text. Empty parts are kept:
    // "a$$b" gives "a", "" and "b".
    std::vector<std::string> parts{""};
    for (char c : text)
        if (c == separator)
            parts.emplace_back();
        else
            parts.back() += c;
    return parts;
}

// Numbered tokens must run from 1 without a gap, since the search stops at the first number that
// doesn't occur. A token whose variable doesn't exist stays in the text.
std::string DialogueBox::NPCReplacementPostprocessString(std::string text) const {
    const auto* replacement = Fsm()->FindVariable<std::string>("npcReplacementString");
    if (replacement && !replacement->empty()) ReplaceAll(text, "%NPCREPLACEMENT", *replacement);
    for (int i = 1;; ++i) {
        const std::string number = std::to_string(i), token = "%NPCNUMBER" + number;
        if (text.find(token) == std::string::npos) return text;
        if (const auto* value = Fsm()->FindVariable<int>("npcNumber" + number))
            ReplaceAll(text, token, std::to_string(*value));
    }
}

std::string DialogueBox::FindText() {
    const bool isInList = m_textIndex < static_cast<int>(dialogue.size());
    // A bound entry holds the text itself unless it starts with '#', which marks a key to be
    // looked up.
    if (isInList && dialogue[m_textIndex].IsBound() && !dialogue[m_textIndex].Value().starts_with('#'))
        return dialogue[m_textIndex];
    switch (sequence) {
        case DialogueSequence::Default: return StringTableManager::GetString(dialogue[m_textIndex]);
        case DialogueSequence::Sequential:
        case DialogueSequence::SeqThenRepeatLast:
            // The index isn't reset in OnEnter, so the next visit goes on with the following
            // variant.
            return StringTableManager::GetStringSequential(dialogue[0], m_sequentialStringLastIndex,
                                                           sequence == DialogueSequence::SeqThenRepeatLast);
        case DialogueSequence::SeqThenRemoveState: {
            bool isLast = false;
            std::string text =
                StringTableManager::GetStringSequential(dialogue[0], m_sequentialStringLastIndex, isLast, false);
            // The last variant is still returned and shown, but the state is cut off from the
            // machine, so it isn't entered again.
            if (isLast) OrvikScriptrailUtility::DisconnectState(State(), Fsm());
            return text;
        }
        case DialogueSequence::Mutliline: return StringTableManager::GetExactString(dialogue[0], m_textIndex);
        case DialogueSequence::PersistentSequential:
            // Entries before the last keep their place through the string table; the last one is
            // an ordinary lookup.
            if (m_textIndex + 1 < static_cast<int>(dialogue.size()))
                return StringTableManager::GetStringPersistentSequential(dialogue[m_textIndex]);
            return StringTableManager::GetString(dialogue.back());
    }
    return "ERROR ERROR";
}

std::string DialogueBox::TakeAnswers(std::string text) {
    std::vector<std::string> parts = Split(text, '$');
    // Fills existing answers only. "What?$This.$That." with a single response sets it to "This."
    // and drops "That.".
    for (size_t i = 1; i < parts.size() && i <= m_rawResponses.size(); ++i) m_rawResponses[i - 1] = parts[i];
    return parts[0];
}

// "Go away!&Away!" leaves "Go away!" for the speaker and gives "Away!" to echo1; a third part
// would go to echo2. Without an echo its part is dropped all the same.
std::string DialogueBox::TakeEchoes(std::string text) {
    constexpr float kDuration = 4;
    std::vector<std::string> parts = Split(text, '&');
    if (m_talkDoer->echo1 && parts.size() > 1)
        m_talkDoer->echo1->ForceTimedSpeech(parts[1], 1, kDuration, TextBoxManager::BoxSlideOrientation::FORCE_RIGHT);
    if (m_talkDoer->echo2 && parts.size() > 2)
        m_talkDoer->echo2->ForceTimedSpeech(parts[2], 2, kDuration, TextBoxManager::BoxSlideOrientation::FORCE_LEFT);
    return parts[0];
}

// --- A line ---

void DialogueBox::NextDialogue() {
    const int last = static_cast<int>(dialogue.size()) - 1;
    const bool isStopper = sequence == DialogueSequence::PersistentSequential && m_textIndex >= last;
    // Worked out before MoveOn changes the index; it decides whether the close timer starts.
    const bool isLastLine = m_numDialogues == m_textIndex + 1 || isStopper;
    std::string text = FindText();
    // Answers take precedence: a text with '$' isn't searched for echoes.
    text = text.find('$') != std::string::npos ? TakeAnswers(text) : TakeEchoes(text);
    m_currentDialogueText = NPCReplacementPostprocessString(text);
    ClearAlternativeTalkers(*Fsm());
    ShowBox(m_currentDialogueText);
    if (isLastLine && forceCloseTime > 0) m_forceCloseTimer = forceCloseTime;
    MoveOn();
}

// A box on an alternative talker is kept by SuppressClear, so it has to be released here once its
// state is over. When a state follows itself, nothing is cleared.
void DialogueBox::ClearAlternativeTalkers(const ScriptrailFsm& machine) {
    const ScriptState* previous = machine.PreviousActiveState();
    if (!previous || previous == machine.ActiveState()) return;
    for (const ScriptAction* action : previous->actions) {
        const auto* box = As<DialogueBox>(action);
        TalkDoerLite* talker = box ? box->AlternativeTalker.Get() : nullptr;
        if (!talker) continue;
        talker->SuppressClear = false;
        TextBoxManager::ClearTextBox(talker->speakPoint);
    }
}

void DialogueBox::ShowBox(const std::string& text) {
    constexpr Vector3 kInFront(0, 0, -5);
    PlayerController* player = m_talkDoer->TalkingPlayer();
    Transform *listener = player ? player->transform() : nullptr, *speaker = m_talkDoer->speakPoint;
    Vector3 place = speaker ? speaker->Position() : m_talkDoer->transform()->Position();
    std::string tag;
    // Each branch clears the boxes of those who don't speak now. An alternative talker must have a
    // speakPoint, while the owner falls back on its own position.
    if (AlternativeTalker) {
        AlternativeTalker->SuppressClear = true;
        TextBoxManager::ClearTextBox(speaker);
        TextBoxManager::ClearTextBox(listener);
        speaker = AlternativeTalker->speakPoint;
        place = speaker->Position();
        tag = AlternativeTalker->audioCharacterSpeechTag;
    } else if (PlayBoxOnInteractingPlayer && player) {
        TextBoxManager::ClearTextBox(speaker);
        speaker = listener;
        place = player->CenterPosition() + Vector2(0, 1);
        tag = player->characterAudioSpeechTag;
    } else {
        TextBoxManager::ClearTextBox(listener);
    }
    // The hint that more follows is given only in a real conversation, where a press can advance
    // the line.
    const bool showsMore = HasNextDialogue() && m_talkDoer->State() == TalkDoerLite::TalkingState::Conversation;
    m_talkDoer->ShowText(place + kInFront, speaker, -1, text, false, TextBoxManager::BoxSlideOrientation::NO_ADJUSTMENT,
                         showsMore, IsThoughtBubble, tag);
}

void DialogueBox::MoveOn() {
    if (sequence != DialogueSequence::PersistentSequential) {
        ++m_textIndex;
    } else if (++m_persistentIndex >= persistentStringsToShow) {
        m_persistentIndex = 0;
        m_textIndex = std::min(m_textIndex + 1, static_cast<int>(dialogue.size()) - 1);
    }
}

bool DialogueBox::HasNextDialogue() const {
    if (sequence == DialogueSequence::PersistentSequential) return false;
    if (m_textIndex < m_numDialogues - 1) return true;
    // After the last line, a transition to a state with another DialogueBox counts as more to
    // come, whether or not it will be taken.
    return std::ranges::any_of(State()->transitions, [this](const ScriptTransition& transition) {
        const ScriptState* next = transition.state.empty() ? nullptr : Fsm()->FindState(transition.state);
        return next && next->FindAction<DialogueBox>();
    });
}
