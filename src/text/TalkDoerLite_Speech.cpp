/*
 * Shows and clears what a character says. ShowText picks the kind of box, while CloseTextBox only
 * starts a countdown that EachFrameLate runs down before it clears the box at speakPoint. A zombie
 * box ignores an ordinary CloseTextBox and goes when the caller overrides it. Forced speech is a
 * routine that talks to TextBoxManager directly; setting IsDoingForcedSpeech to false from outside
 * ends it early.
 */
#include "actors/AIAnimator.h"
#include "core/OrvikTime.h"
#include "engine/fsm/ScriptrailFsm.h"
#include "player/PlayerController.h"
#include "run/DataCenterComponent.h"
#include "run/GameManager.h"
#include "run/WhoPlays.h"
#include "text/TalkDoerLite.h"
#include "text/TextBoxManager.h"
#include "text/actions/DialogueBox.h"
#include "world/ChallengeModeDoorDialogueShow.h"

// Other characters may be made with the room, in place of the templates that its lines name.
void TalkDoerLite::UseReassignedTalkers() {
    auto replacement = [this](const TalkDoerLite* talker) -> TalkDoerLite* {
        // Compares only the beginning of the name, so an object "Guard(Clone)" replaces the
        // template "Guard". The first match that has a TalkDoerLite wins, so the order of the list
        // matters.
        for (const GameObject* object : ReassignTemplateReferences)
            if (object && object->Name().starts_with(talker->Name()))
                if (auto* found = object->GetComponent<TalkDoerLite>()) return found;
        return nullptr;
    };
    if (ReassignTemplateReferences.empty()) return;
    // The actions are changed in place, and a line without a replacement keeps the talker it
    // names.
    for (const ScriptrailFsm* machine : scriptrailFsms())
        for (const ScriptState* state : machine->states)
            for (ScriptAction* action : state->actions)
                if (auto* box = As<DialogueBox>(action); box && box->AlternativeTalker)
                    if (TalkDoerLite* talker = replacement(box->AlternativeTalker)) box->AlternativeTalker = talker;
}

// --- Boxes ---

void TalkDoerLite::ShowText(Vector3 worldPosition, Transform* parent, float duration, const std::string& text,
                            bool instant, TextBoxManagerBoxSlideOrientation slideOrientation, bool showContinueText,
                            bool isThoughtBox, const std::string& overrideSpeechAudioTag) {
    // A new line ends the zombie state and stops a pending countdown, which would otherwise clear
    // the box just shown.
    m_hasZombieTextBox = false;
    m_clearTextFrameCountdown = -1;
    // The challenge door ignores text and duration and shows a label with the difficulty level
    // instead.
    if (npcFlag == NPC_FLAG::ChallengesModeDoor) return ShowDoorLabel(parent);
    const std::string& tag = overrideSpeechAudioTag.empty() ? audioCharacterSpeechTag : overrideSpeechAudioTag;
    if (isThoughtBox)
        TextBoxManager::ShowThoughtBubble(worldPosition, parent, duration, text, instant, showContinueText, tag);
    else
        TextBoxManager::ShowTextBox(worldPosition, parent, duration, text, tag, instant, slideOrientation,
                                    showContinueText, SpeaksGleepGlorpenese);
}

void TalkDoerLite::ShowDoorLabel(Transform* parent) {
    const PlayerController* player = OwnPlayer();
    if (!dialogueShow || !player) return;
    // Going through Vector2 drops the player's own z.
    const Vector3 place = Vector2(player->transform()->Position());
    GameObject* label = GameObject::Instantiate(dialogueShow, place);
    label->transform()->SetParent(parent);
    label->SetActive(true);
    // Kept so that DestroyDoorLabel can remove it after either answer.
    m_doorDialogueShow = label->GetComponent<ChallengeModeDoorDialogueShow>();
    m_doorDialogueShow->SetText("Lv." +
                                std::to_string(DataCenterComponent::Instance()->CurWeekChallengeDifficultyLevel));
}

// The box stays until the end of the next frame, so that another line may take its place.
void TalkDoerLite::CloseTextBox(bool overrideZombieBoxes) {
    if (overrideZombieBoxes) {
        if (m_hasZombieTextBox && aiAnimator()) aiAnimator()->EndAnimationIf(m_zombieBoxTalkAnim);
        m_hasZombieTextBox = false;
    }
    // Set before this frame's EachFrameLate, 2 becomes 1 in this frame and 0 in the next, which
    // clears the box. A zombie box that wasn't overridden starts no countdown.
    if (!m_hasZombieTextBox) m_clearTextFrameCountdown = 2;
}

void TalkDoerLite::SetZombieBoxTimer(float timer, const std::string& talkAnim) {
    // Has to come after ShowText, which resets this flag.
    m_hasZombieTextBox = true;
    m_zombieBoxTimer = timer;
    m_zombieBoxTalkAnim = talkAnim;
}

bool TalkDoerLite::IsPlayingZombieAnimation() const {
    return m_hasZombieTextBox && m_zombieBoxTimer > 0 && aiAnimator() && aiAnimator()->IsPlaying(m_zombieBoxTalkAnim);
}

void TalkDoerLite::EachFrameLate() {
    // The collision flag holds for one frame, so a single frame without contact sets the timer
    // back to 0.
    if (!std::exchange(m_collidedWithPlayerLastFrame, false)) m_collidedWithPlayerTimer = 0;
    // SuppressClear halts the countdown without losing it; it goes on once the flag falls. Values
    // of 0 or below mean that nothing is pending.
    if (!SuppressClear && m_clearTextFrameCountdown > 0 && --m_clearTextFrameCountdown == 0)
        TextBoxManager::ClearTextBox(speakPoint);
}

void TalkDoerLite::ClearBoxAtOnce() { TextBoxManager::ClearTextBoxImmediate(speakPoint); }

// --- Speech in between ---

void TalkDoerLite::ForceTimedSpeech(const std::string& words, float initialDelay, float duration,
                                    TextBoxManagerBoxSlideOrientation slideOrientation) {
    Log::Message("starting forced timed speech: {0}", words);
    StartRoutine(HandleForcedTimedSpeech(words, initialDelay, duration, slideOrientation));
}

// The words are taken by value because the routine lives on after ForceTimedSpeech has returned
// and its reference may be gone.
Routine TalkDoerLite::HandleForcedTimedSpeech(std::string words, float initialDelay, float duration,
                                              TextBoxManagerBoxSlideOrientation slideOrientation) {
    constexpr Vector3 kInFront(0, 0, -4);
    IsDoingForcedSpeech = true;
    for (; initialDelay > 0; initialDelay -= OrvikTime::DeltaTime()) {
        co_await NextFrame();
        // If the flag fell during the wait, no box or animation has been started yet, so there is
        // nothing to clean up.
        if (IsDoingForcedSpeech) continue;
        Log::Message("breaking forced timed speech: {0}", words);
        co_return;
    }
    TextBoxManager::ClearTextBox(speakPoint);
    if (aiAnimator()) aiAnimator()->PlayUntilCancelled("talk");
    // The box gets -1 instead of the duration, since the loop below keeps the time and the box is
    // cleared after it. Without a speech tag the text appears at once.
    TextBoxManager::ShowTextBox(speakPoint->Position() + kInFront, speakPoint, -1, words, audioCharacterSpeechTag,
                                audioCharacterSpeechTag.empty(), slideOrientation);
    // Must be settled before the countdown changes duration. A duration of 2 ends after about two
    // seconds, while 0 or -1 lasts until the flag falls.
    const bool isTimed = duration > 0;
    while (IsDoingForcedSpeech && (!isTimed || duration > 0)) {
        duration -= OrvikTime::DeltaTime();
        co_await NextFrame();
    }
    Log::Message("ending forced timed speech: {0}", words);
    TextBoxManager::ClearTextBox(speakPoint);
    if (aiAnimator()) aiAnimator()->EndAnimation();
    IsDoingForcedSpeech = false;
}
