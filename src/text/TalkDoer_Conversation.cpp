/*
 * Runs a conversation as a chain of coroutines. BeginConversation starts HandleConversationModule,
 * which shows a module's lines in turn, runs its result actions and hands over to GoOn. GoOn
 * starts the next module, offers answers through HandleResponses or ends; an answer may lead back
 * to HandleConversationModule. The routines share speakPoint, whose one text box holds the current
 * line, and talkingPlayer, who has to be set before answers are asked for.
 */
#include "core/OrvikTime.h"
#include "core/shown/Answers.h"
#include "input/AimDevice.h"
#include "input/OrvikInput.h"
#include "player/PlayerController.h"
#include "render/spkSpriteAnimationClip.h"
#include "render/spkSpriteAnimator.h"
#include "run/EncounterTrackable.h"
#include "run/GameStatsManager.h"
#include "text/StringTableManager.h"
#include "text/TalkDoer.h"
#include "text/TextBoxManager.h"

static constexpr const char* kAnswering = "talkDoerResponse";

static std::vector<std::string> SplitAt(const std::string& text, char separator) {
    std::vector<std::string> parts;
    // Empty parts are kept: "a$$b" gives "a", "" and "b". An empty text gives one empty part, so
    // callers may read parts[0] without a check.
    for (size_t start = 0, end = 0; end != std::string::npos; start = end + 1) {
        end = text.find(separator, start);
        parts.push_back(text.substr(start, end - start));
    }
    return parts;
}

// --- Beginning and end ---

void TalkDoer::BeginConversation(PlayerController* player) {
    if (!defaultModule) return;
    talkingPlayer = player;
    m_isTalking = player->IsTalking = true;  // a key that goes on uses no item, either
    if (Answers* answers = Answers::Instance()) answers->InitializeConversationPortrait(player);
    if (numTimesSpokenTo++ == 0 && encounterTrackable())
        GameStatsManager::Instance()->HandleEncounteredObject(encounterTrackable());
    // The routine gets the first-meeting module before defaultModule is switched below, so the
    // switch counts from the next conversation on.
    StartRoutine(HandleConversationModule(defaultModule));
    const std::string& id = defaultModule->moduleID;
    const bool isFirst = id == FirstMeetingSessionModule || id == FirstMeetingEverModule;
    if (isFirst && !RepeatMeetingSessionModule.empty()) defaultModule = GetModuleFromName(RepeatMeetingSessionModule);
}

void TalkDoer::EndConversation() {
    m_isTalking = false;
    if (talkingPlayer) talkingPlayer->IsTalking = false;
    Play(fallbackAnimName);
}

void TalkDoer::ForceEndConversation() {
    TextBoxManager::ClearTextBox(speakPoint);
    // HandleResponses may be stopped in the middle here, so the lines below take back its input
    // override and its waiting flag.
    StopAllRoutines();
    m_uninteractable = m_isDealingWithBetrayal = false;
    if (talkingPlayer) talkingPlayer->ClearInputOverride(kAnswering);
    // Nobody hears the answer any more, but others may ask.
    if (std::exchange(m_isAwaitingAnswer, false) && Answers::Instance())
        Answers::Instance()->SelectConversationResponse();
    if (std::exchange(m_isOpeningTruthChest, false)) OpenTruthChest();
    EndConversation();
}

// --- Lines ---

Routine TalkDoer::HandleConversationModule(Ref<TalkModule> module) {
    co_await NextFrame();
    BeginModuleAnimation(*module);
    Line line;
    const size_t count = module->stringKeys.size();
    for (size_t i = 0; i < count; ++i) {
        if (i > 0) {
            TextBoxManager::ClearTextBox(speakPoint);
            if (module->usesAnimation) Play(module->additionalAnimationName);
        }
        const std::string key = module->stringKeys[i];
        if (key == "$anim") {
            // Shows no text and waits for no press; with neither a duration nor a clip the wait is
            // 0 seconds.
            co_await Seconds(AnimationLength(*module));
        } else {
            const std::string text = module->sequentialStrings ? StringTableManager::GetStringSequential(
                                                                     key, module->sequentialStringLastIndex)
                                                               : StringTableManager::GetString(key);
            // Split also sets off the echoes of a line, so it must run just once for each line
            // shown.
            Line next = Split(text);
            if (text.find('$') == std::string::npos)
                line.text = std::move(next.text);  // answers of an earlier line stay
            else
                line = std::move(next);
            Say(line.text);
            // Answers are offered while the last line is still up: its box stays open, and no
            // press is needed once the text is complete.
            if (i + 1 == count && !module->responses.empty()) {
                co_await WaitForTextRevealed();
                break;
            }
            co_await WaitForPlayer();
        }
        co_await Seconds(0.05f);
    }
    for (size_t i = 0; i < module->moduleResultActions.size(); ++i)
        ProcessResponseAction(module->moduleResultActions[i]);

    // A single response with an empty text is not offered; it only names the module that follows.
    // The loop above didn't wait for a press then, so alwaysWaitsForInput asks for one here.
    const bool isSilent = module->responses.size() == 1 && module->responses[0].response.empty();
    if (isSilent && alwaysWaitsForInput) co_await WaitForPlayer();
    GoOn(module, line);
}

// Real answers come first, then the module that follows, which takes over the open box. Only the
// end of the conversation clears the box here.
void TalkDoer::GoOn(Ref<TalkModule> module, Line line) {
    const auto& responses = module->responses;
    const bool isSilent = responses.size() == 1 && responses[0].response.empty();
    if (!responses.empty() && !isSilent) {
        StartRoutine(HandleResponses(module, line));
        return;
    }
    TalkModule* next = GetModuleFromName(isSilent ? responses[0].followupModuleID : module->noResponseFollowupModule);
    if (next) {
        StartRoutine(HandleConversationModule(next));
        return;
    }
    TextBoxManager::ClearTextBox(speakPoint);
    EndConversation();
}

// A line may bring answers and what is said to them, or parts for others to repeat.
TalkDoer::Line TalkDoer::Split(const std::string& text) {
    constexpr float kEchoTime = 4;
    using enum TextBoxManager::BoxSlideOrientation;
    Line line;
    // A text with '$' isn't split at '&', so it sets off no echo.
    if (text.find('$') != std::string::npos) {
        const std::vector<std::string> parts = SplitAt(text, '$');
        line.text = parts[0];
        for (size_t i = 0; i < 2 && i + 1 < parts.size(); ++i) line.answers[i] = parts[i + 1];
        // With "A$B$C$D$E" the text is A, the answers are B and C, and their follow-up keys are
        // "#D" and "#E". With four parts both answers lead to "#D"; with fewer there are no keys.
        if (parts.size() >= 4) {
            line.followupKeys[0] = "#" + parts[3];
            line.followupKeys[1] = "#" + parts[parts.size() >= 5 ? 4 : 3];
        }
        return line;
    }
    const std::vector<std::string> parts = SplitAt(text, '&');
    line.text = parts[0];
    // With "A&B&C" the speaker says A, echo1 says B after 1 second and echo2 says C after 2, each
    // for 4 seconds.
    if (echo1 && parts.size() > 1) echo1->ForceTimedSpeech(parts[1], 1, kEchoTime, FORCE_RIGHT);
    if (echo2 && parts.size() > 2) echo2->ForceTimedSpeech(parts[2], 2, kEchoTime, FORCE_LEFT);
    return line;
}

void TalkDoer::Say(const std::string& text) {
    // The duration of -1 keeps the box open until it is cleared. Without a speech tag the text is
    // complete at once, so the first press already goes on.
    TextBoxManager::ShowTextBox(speakPoint->Position() + Vector3(0, 0, -5), speakPoint, -1, text,
                                audioCharacterSpeechTag, audioCharacterSpeechTag.empty());
}

// Asked in each frame in which a press would go on. Whoever does so by a click doesn't shoot at his partner with it.
bool TalkDoer::WasSelectPressed() const {
    const OrvikInput& input = *OrvikInput::GetInstanceForPlayer(talkingPlayer ? talkingPlayer->PlayerIDX : 0);
    if (talkingPlayer && !AimDevice::IsPad(input)) talkingPlayer->SuppressThisClick = true;
    return input.WasAdvanceDialoguePressed();
}

Routine TalkDoer::WaitForPlayer() {
    while (true) {
        // The frame passes first, so the press that ended the previous wait isn't taken for this
        // one too.
        co_await NextFrame();
        if (!WasSelectPressed()) continue;
        // The first press completes a text that is still appearing, the second goes on. If the box
        // is gone, a single press is enough.
        if (!TextBoxManager::TextBoxCanBeAdvanced(speakPoint)) co_return;
        TextBoxManager::AdvanceTextBox(speakPoint);
    }
}

Routine TalkDoer::WaitForTextRevealed() {
    while (TextBoxManager::TextBoxCanBeAdvanced(speakPoint)) {
        if (WasSelectPressed()) TextBoxManager::AdvanceTextBox(speakPoint);
        co_await NextFrame();
    }
}

// --- Answers ---

Routine TalkDoer::HandleResponses(Ref<TalkModule> module, Line line) {
    Answers* answers = Answers::Instance();
    // The other player may be choosing elsewhere.
    while (!answers->DisplayPlayerConversationOptions(talkingPlayer, module, line.answers[0], line.answers[1]))
        co_await NextFrame();
    talkingPlayer->SetInputOverride(kAnswering);
    // Tells ForceEndConversation that Answers has to be released, as long as this routine waits
    // for a choice.
    m_isAwaitingAnswer = true;
    int chosen = -1;
    while (!answers->GetPlayerConversationResponse(chosen)) co_await NextFrame();
    m_isAwaitingAnswer = false;
    talkingPlayer->ClearInputOverride(kAnswering);
    TextBoxManager::ClearTextBox(speakPoint);

    // GoOn starts this routine only with responses, so the size less 1 can't wrap. A choice past
    // the end gets the last one: with two responses, 4 becomes 1. The copy stays as it is,
    // whatever the actions do to the module.
    const TalkResponse response = module->responses[std::min<size_t>(chosen, module->responses.size() - 1)];
    for (const TalkResult& result : response.resultActions) ProcessResponseAction(result);
    // A key from the line goes before the response's followupModuleID. The copied module has the
    // same responses, which are offered again after the reply; if the reply brings no keys, that
    // second choice goes by followupModuleID.
    if (chosen < 2 && !line.followupKeys[chosen].empty()) {
        auto followup = New<TalkModule>();
        followup->CopyFrom(module);
        followup->stringKeys = {line.followupKeys[chosen]};
        StartRoutine(HandleConversationModule(followup));
    } else if (TalkModule* next = GetModuleFromName(response.followupModuleID)) {
        StartRoutine(HandleConversationModule(next));
    } else {
        EndConversation();
    }
}

// --- Animations ---

void TalkDoer::Play(const std::string& animation) {
    if (!animation.empty() && spriteAnimator() && spriteAnimator()->GetClipByName(animation))
        spriteAnimator()->Play(animation);
}

void TalkDoer::BeginModuleAnimation(const TalkModule& module) {
    if (!module.usesAnimation || !spriteAnimator()) return;
    const std::string& name = module.animationName.empty() ? defaultSpeechAnimName : module.animationName;
    if (module.animationDuration > 0)
        spriteAnimator()->PlayForDuration(name, module.animationDuration, fallbackAnimName);
    else
        Play(name);
}

float TalkDoer::AnimationLength(const TalkModule& module) const {
    if (module.animationDuration > 0) return module.animationDuration;
    const auto* clip = spriteAnimator() ? spriteAnimator()->GetClipByName(module.animationName) : nullptr;
    return clip ? clip->BaseClipLength() : 0;
}

// --- Speech in between ---

void TalkDoer::ForceTimedSpeech(const std::string& words, float initialDelay, float duration,
                                TextBoxManagerBoxSlideOrientation slideOrientation) {
    Log::Message("starting forced timed speech: {0}", words);
    StartRoutine(HandleForcedTimedSpeech(words, initialDelay, duration, slideOrientation));
}

// The words are taken by value because the routine outlives the call: Split passes a part of a
// vector that is gone when Split returns.
Routine TalkDoer::HandleForcedTimedSpeech(std::string words, float initialDelay, float duration,
                                          TextBoxManagerBoxSlideOrientation slideOrientation) {
    m_isDoingForcedSpeech = true;
    while (initialDelay > 0) {
        initialDelay -= OrvikTime::DeltaTime();
        if (!m_isDoingForcedSpeech) {
            Log::Message("breaking forced timed speech: {0}", words);
            co_return;
        }
        co_await NextFrame();
    }
    TextBoxManager::ClearTextBox(speakPoint);
    Play(defaultSpeechAnimName);
    TextBoxManager::ShowTextBox(speakPoint->Position() + Vector3(0, 0, -4), speakPoint, -1, words,
                                audioCharacterSpeechTag, audioCharacterSpeechTag.empty(), slideOrientation);
    // Kept apart because duration counts down: a speech of 4 seconds ends when it reaches 0, while
    // one that starts at 0 or less runs until m_isDoingForcedSpeech is cleared.
    const bool isTimed = duration > 0;
    while (m_isDoingForcedSpeech && (!isTimed || duration > 0)) {
        duration -= OrvikTime::DeltaTime();
        co_await NextFrame();
    }
    Log::Message("ending forced timed speech: {0}", words);
    TextBoxManager::ClearTextBox(speakPoint);
    Play(fallbackAnimName);
    m_isDoingForcedSpeech = false;
}
