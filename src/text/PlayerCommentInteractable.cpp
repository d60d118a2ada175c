/*
 * Lets a player use a thing and has the players or a companion remark on it in thought bubbles,
 * one comment after another. Interact marks this thing and its linked ones as used and starts Do,
 * which finds a speaker for each comment, shows the text through Say and waits before the next.
 * IsInReach reads the flags set on the way, so the thing can't be used again while its comments
 * run.
 */
#include "text/PlayerCommentInteractable.h"

#include "actors/AIActor.h"
#include "core/OrvikMathCollege.h"
#include "core/Vector3Extensions.h"
#include "input/InputFunctionInteractKeyType.h"
#include "player/PlayerController.h"
#include "render/spkBaseSprite.h"
#include "run/GameManager.h"
#include "text/StringTableManager.h"
#include "text/TextBoxManager.h"

CLASS(PlayerCommentInteractable, OrvikBehaviour, comments, onlyTriggerOnce, linkedInteractables, keyIsSequential,
      usesOverrideInteractionRegion, overrideRegionOffset, overrideRegionDimensions);
RECORD(CommentModule, stringKey, duration, target, delay);

// Both flags are needed, since IsInReach refuses a used thing only when it may be triggered once.
// Comments that already run go on.
void PlayerCommentInteractable::ForceDisable() {
    onlyTriggerOnce = true;
    m_hasBeenTriggered = true;
}

// --- Being found ---

float PlayerCommentInteractable::GetDistanceToPoint(Vector2 point) {
    if (!usesOverrideInteractionRegion || !IsInReach()) return UsualInteractable::GetDistanceToPoint(point);
    const Vector2 place = XY(transform()->Position());
    // The region is given in pixels, 16 to a unit: dimensions of 32 by 8 become 2 by 0.5.
    return OrvikMathCollege::DistToRectangle(point, place + overrideRegionOffset / 16, overrideRegionDimensions / 16);
}

InputFunctionInteractKeyType PlayerCommentInteractable::GetInteractKeyType() {
    return InputFunctionInteractKeyType::Talk;
}

// --- The comments ---

void PlayerCommentInteractable::Interact(PlayerController*) {
    if (!IsInReach()) return;
    for (PlayerCommentInteractable* linked : linkedInteractables)
        if (linked) linked->m_hasBeenTriggered = true;
    m_hasBeenTriggered = true;
    GameManager::Instance()->StartRoutine(this, Do());  // also when the players leave its room meanwhile
}

GameActor* PlayerCommentInteractable::SpeakerOf(const CommentModule& comment) {
    GameManager* game = GameManager::Instance();
    PlayerController* player = game->PrimaryPlayer();
    switch (comment.target) {
        case CommentModule::CommentTarget::PRIMARY: return player;
        case CommentModule::CommentTarget::SECONDARY: return game->SecondaryPlayer();
        case CommentModule::CommentTarget::DOG: break;
    }
    // Only the primary player's first companion speaks here; without one, Do skips the comment and
    // its delay.
    return player && !player->companions.empty() ? player->companions.front().Get() : nullptr;
}

Routine PlayerCommentInteractable::Do() {
    const Ref self = this;
    m_isDoing = true;
    OnInteractionBegan();
    for (size_t i = 0; i < comments.size(); ++i) {
        const Ref<const GameActor> speaker = SpeakerOf(comments[i]);
        if (!speaker) continue;
        Say(comments[i], *speaker);
        co_await Seconds(comments[i].delay);
        // They stand together, and another one's answer would cover what it answers.
        while (self && speaker && i + 1 < comments.size() && SpeakerOf(comments[i + 1]) != speaker.Get() &&
               TextBoxManager::HasTextBox(speaker->transform()))
            co_await NextFrame();
        // The thing may be gone after a wait, and its members with it, so nothing of it is touched
        // and OnInteractionFinished isn't raised.
        if (!self) co_return;
    }
    OnInteractionFinished();
    m_isDoing = false;
}

// Who stands before what he speaks of doesn't cover it.
Vector3 PlayerCommentInteractable::OverThing(Vector3 place) const {
    constexpr float kBoxReach = 3;
    const Vector2 top = sprite() ? sprite()->WorldTopCenter() : Vector2();
    const bool isBefore =
        sprite() && XY(transform()->Position()).y > place.y - 2 && std::abs(top.x - place.x) < kBoxReach;
    // With the place at (10, 5), the thing at height 4 and its sprite's top at (11, 7), both 4 > 5
    // - 2 and 1 < 3 hold, so the bubble rises to height 7. A top below 5 changes nothing.
    return isBefore ? Vector3(place.x, std::max(place.y, top.y), place.z) : place;
}

void PlayerCommentInteractable::Say(const CommentModule& comment, const GameActor& speaker) {
    const auto* player = As<PlayerController>(&speaker);
    const Vector3 overHead = player ? Vector3(0.5f, 1.5f, 0) : Vector3(0.25f, 1, 0);
    TextBoxManager::ShowThoughtBubble(OverThing(speaker.transform()->Position() + overHead), speaker.transform(),
                                      comment.duration, TextOf(comment), false, false,
                                      player ? player->characterAudioSpeechTag : "");
}

std::string PlayerCommentInteractable::TextOf(const CommentModule& comment) {
    if (!keyIsSequential) return StringTableManager::GetString(comment.stringKey);
    // The call moves m_seqIndex on. When it goes from -1 to 0, the loop below takes linked things
    // that stand at -1 to 0 too, so their next line is the second.
    std::string text = StringTableManager::GetStringSequential(comment.stringKey, m_seqIndex);
    for (PlayerCommentInteractable* linked : linkedInteractables)
        if (linked) ++linked->m_seqIndex;
    return text;
}
