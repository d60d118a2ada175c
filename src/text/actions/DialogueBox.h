#pragma once
#include "engine/fsm/ScriptAction.h"

class PlayerController;
class TalkDoerLite;

ENUM(DialogueBoxCondition, All = 0, FirstEncounterThisInstance = 1, FirstEverEncounter = 2, KeyboardAndMouse = 100,
     Controller = 110);
// All entries; or the variants of the first one: in turn, the last one again and again, and then never any more; all at
// once; or for the account in turn, until only the last entry is left.
ENUM(DialogueBoxDialogueSequence, Default = 0, Sequential = 1, SeqThenRepeatLast = 2, SeqThenRemoveState = 3,
     Mutliline = 4, PersistentSequential = 5);

// The character says something, and may await an answer. Entries are keys of the string table, or bound to a variable
// with the text itself. A text may bring its answers with it, "What?$This.$That.", or what the echoes repeat, "Go
// away!&Away!".
class DialogueBox : public ScriptAction {
public:
    using Condition = DialogueBoxCondition;
    using DialogueSequence = DialogueBoxDialogueSequence;

    Condition condition = Condition::All;
    DialogueSequence sequence = DialogueSequence::Default;
    ScriptInt persistentStringsToShow = 1;  // visits until the next entry
    std::vector<ScriptString> dialogue;
    std::vector<ScriptString> responses;
    std::vector<std::string> events;  // by answer
    ScriptBool skipWalkAwayEvent;
    ScriptFloat forceCloseTime;  // seconds after the last line; 0 waits for the player
    ScriptFloat zombieTime;      // that the box stays afterwards
    ScriptBool SuppressDefaultAnims;
    ScriptString OverrideTalkAnim;
    ScriptBool PlayBoxOnInteractingPlayer;
    ScriptBool IsThoughtBubble;
    Ref<TalkDoerLite> AlternativeTalker;  // says it in place of the owner

    std::string TalkAnimName() const;
    // They fall silent with the state that let them speak.
    static void ClearAlternativeTalkers(const ScriptrailFsm& machine);

    void OnEnter() override;
    void OnUpdate() override;
    void OnExit() override;
    std::string ErrorCheck() override;

private:
    enum class DialogueState { ShowNextDialogue, ShowingDialogue, ShowingResponses, WaitingForResponse };

    bool ShouldSkip() const;
    std::string NPCReplacementPostprocessString(std::string text) const;

    void NextDialogue();
    std::string FindText();
    std::string TakeAnswers(std::string text);
    std::string TakeEchoes(std::string text);
    void ShowBox(const std::string& text);
    void MoveOn();
    bool HasNextDialogue() const;

    void UpdateLine();
    bool WasAdvanced() const;
    void FinishLines();
    void ShowResponses();
    void AwaitResponse();
    void WithdrawQuestion();
    void ReleaseAskedPlayer();
    void StopEchoes() const;
    void EndTalkAnimation() const;

    Ref<TalkDoerLite> m_talkDoer;
    Ref<PlayerController> m_askedPlayer;  // until he has answered, or is gone
    DialogueState m_dialogueState = DialogueState::ShowNextDialogue;
    int m_numDialogues = 0;
    int m_textIndex = 0;
    int m_persistentIndex = 0;
    float m_forceCloseTimer = 0;
    std::vector<std::string> m_rawResponses;
    int m_sequentialStringLastIndex = -1;
    std::string m_currentDialogueText;
};
