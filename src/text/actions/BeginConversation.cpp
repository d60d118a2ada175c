/*
 * Opens a conversation between a character and a player. It settles who is talking, clears away
 * text boxes that would compete, and sets the talking state. If the conversation locks the player,
 * it also takes his input, hides the HUD, letterboxes the picture and moves the camera to the
 * speaker. The talking player has to be set first, since the portrait, the lock and the framing
 * all ask for him.
 */
#include "text/actions/BeginConversation.h"

#include "core/shown/Answers.h"
#include "core/shown/FloorMap.h"
#include "core/shown/Hud.h"
#include "engine/math/Mathf.h"
#include "guikit/qvScrollPanel.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "run/StaticReferenceManager.h"
#include "run/WhoPlays.h"
#include "text/TalkDoerLite.h"
#include "text/TextBoxManager.h"
#include "view/Pixelator.h"
#include "view/camera/CameraController.h"

CLASS(BeginConversation, ScriptAction, conversationType, locked, overrideNpcScreenHeight, UsesCustomScreenBuffer,
      CustomScreenBuffer);

void BeginConversation::OnEnter() {
    auto* talkDoer = Owner()->GetComponent<TalkDoerLite>();
    if (!talkDoer->TalkingPlayer()) talkDoer->SetTalkingPlayer(LeadingPlayer());
    const auto isHeard = [](const TalkDoerLite* other) {  // by the partner
        return other->TalkingPlayer() && other->TalkingPlayer()->TalkPartner == other;
    };
    // Characters whose own player is still talking with them keep their boxes, so a second
    // conversation goes on undisturbed.
    for (TalkDoerLite* other : StaticReferenceManager::AllNpcs)
        if (other && other != talkDoer && !isHeard(other)) other->CloseTextBox(true);
    for (const PlayerController* player : PlayersHere()) TextBoxManager::ClearTextBox(player->transform());  // remarks
    if (Answers* answers = Answers::Instance()) answers->InitializeConversationPortrait(talkDoer->TalkingPlayer());
    Hud::OnPictureNeeded();
    const bool isNormal = conversationType == ConversationType::Normal;
    talkDoer->SetState(isNormal ? TalkDoerLite::TalkingState::Conversation : TalkDoerLite::TalkingState::Passive);
    // Default locks a normal conversation but not a passive one. Locked and Unlocked decide it
    // whatever the type.
    const bool locks = locked == LockedConversation::Locked || (locked == LockedConversation::Default && isNormal);
    // A character that already holds the lock doesn't take it a second time.
    if (locks && !talkDoer->HasPlayerLocked()) LockPlayer(talkDoer);
    Finish();
}

void BeginConversation::LockPlayer(TalkDoerLite* talkDoer) const {
    constexpr float LetterBoxAmount = 0.35f, LetterBoxLerpTime = 0.25f;
    constexpr const char* kReason = "conversation";
    talkDoer->SetHasPlayerLocked(true);
    talkDoer->TalkingPlayer()->SetInputOverride(kReason);
    if (Pixelator::HasInstance()) {
        Pixelator::Instance()->LerpToLetterbox(LetterBoxAmount, LetterBoxLerpTime);
        Pixelator::Instance()->DoFinalNonFadedLayer = true;
    }
    Hud::Hide(kReason);
    Answers::OnTalk(true);
    if (FloorMap::HasInstance()) FloorMap::Instance()->TemporarilyPreventMinimap.Hold(talkDoer);
    FrameSpeaker(talkDoer);
}

// Of two who share a picture the other one walks on, and has to see where.
static bool IsPictureNeededElsewhere(const TalkDoerLite& talkDoer) {
    const PlayerController* other =
        GameManager::IsLocalCoop() ? GameManager::Instance()->GetOtherPlayer(talkDoer.TalkingPlayer()) : nullptr;
    return PlaysOn(other) && other->AcceptingAnyInput();
}

// The camera moves no more than it has to.
void BeginConversation::FrameSpeaker(const TalkDoerLite* talkDoer) const {
    constexpr Vector2 NpcScreenBuffer(0.3f, 0.3f);
    CameraController* camera = GameManager::Instance()->MainCameraController();
    if (!camera || !talkDoer->speakPoint || IsPictureNeededElsewhere(*talkDoer)) return;
    const Vector2 margin = UsesCustomScreenBuffer ? CustomScreenBuffer : NpcScreenBuffer;
    Vector2 min = CameraController::CameraToWorld(margin);
    // With the default margin the speaker may stand anywhere between 0.3 and 0.7 of the screen, in
    // both directions.
    Vector2 max = CameraController::CameraToWorld(Vector2(1, 1) - margin);
    // Both bounds become the same height, so the clamp below leaves the speaker no vertical room.
    if (overrideNpcScreenHeight >= 0) min.y = max.y = CameraController::CameraToWorld(0.5f, overrideNpcScreenHeight).y;
    camera->SetManualControl(talkDoer, true);
    const Vector2 speaker = talkDoer->speakPoint->Position();
    const Vector2 nearest(Mathf::Clamp(speaker.x, min.x, max.x), Mathf::Clamp(speaker.y, min.y, max.y));
    // Shifts the camera by as much as the speaker lies outside the bounds. With x at 12 and bounds
    // from 3 to 7, the nearest point is 7 and the camera moves by 5. Inside them the shift is zero
    // and the camera is held where it is.
    camera->OverridePosition = camera->transform()->Position() + Vector3(speaker - nearest);
}
