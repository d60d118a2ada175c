/*
 * Closes a talk between a player and a character, either as a step of a state machine or at once
 * by a direct call. Both ways run through End, which first notes whether the player stayed in
 * range, then gives back input, letterbox, map and camera, and only then clears the talking state
 * and closes the character's box. The order matters because the earlier steps still read the
 * talking player that the later ones reset.
 */
#include "text/actions/EndConversation.h"

#include "core/shown/Answers.h"
#include "core/shown/FloorMap.h"
#include "core/shown/Hud.h"
#include "engine/fsm/ScriptrailFsm.h"
#include "guikit/qvScrollPanel.h"
#include "player/PlayerController.h"
#include "render/spkBaseSprite.h"
#include "run/GameManager.h"
#include "text/TalkDoerLite.h"
#include "text/TextBoxManager.h"
#include "text/actions/DialogueBox.h"
#include "view/Pixelator.h"
#include "view/camera/CameraController.h"

CLASS(EndConversation, ScriptAction, killZombieTextBoxes, doNotLerpCamera, suppressReinteractDelay,
      suppressFurtherInteraction);

// Who is still near may leave politely.
static void NoteWhoFinished(TalkDoerLite* talkDoer) {
    PlayerController* player = talkDoer->TalkingPlayer();
    // Needs the talking player and the state as they were during the talk; with either gone it
    // returns early and CompletedTalkingPlayer isn't updated.
    if (!player || !talkDoer->sprite() || talkDoer->State() != TalkDoerLite::TalkingState::Conversation) return;
    const float distance = Vector2::Distance(player->sprite()->WorldCenter(), talkDoer->sprite()->WorldCenter());
    // A distance equal to the radius still counts as near; beyond it, an earlier player is wiped
    // rather than kept.
    talkDoer->CompletedTalkingPlayer = distance <= talkDoer->conversationBreakRadius ? player : nullptr;
}

static void ReleasePlayer(TalkDoerLite* talkDoer, bool freesCamera) {
    constexpr const char* kReason = "conversation";
    constexpr float kNoLetterbox = 0.5f, kLerpTime = 0.25f;
    if (!talkDoer->HasPlayerLocked()) return;
    if (talkDoer->TalkingPlayer()) talkDoer->TalkingPlayer()->ClearInputOverride(kReason);
    talkDoer->SetHasPlayerLocked(false);
    if (Pixelator::HasInstance()) {
        Pixelator::Instance()->LerpToLetterbox(kNoLetterbox, kLerpTime);
        Pixelator::Instance()->DoFinalNonFadedLayer = false;
    }
    Hud::Show(kReason);
    Answers::OnTalk(false);
    if (FloorMap::HasInstance()) FloorMap::Instance()->TemporarilyPreventMinimap.LetGo(talkDoer);
    CameraController* camera = GameManager::Instance()->MainCameraController();
    if (!camera) return;
    // Read before manual control ends and written back after it, so that a camera that isn't freed
    // keeps its place.
    const Vector3 place = camera->OverridePosition;
    camera->SetManualControl(talkDoer, false);
    if (!freesCamera) camera->OverridePosition = place;  // the scene goes on from there
}

static void End(TalkDoerLite* talkDoer, bool freesCamera, bool killsZombieBoxes, const ScriptrailFsm* machine) {
    NoteWhoFinished(talkDoer);
    ReleasePlayer(talkDoer, freesCamera);
    if (talkDoer->TalkingPlayer()) TextBoxManager::ClearTextBox(talkDoer->TalkingPlayer()->transform());
    if (machine) DialogueBox::ClearAlternativeTalkers(*machine);
    talkDoer->SetIsTalking(false);
    talkDoer->SetTalkingPlayer(nullptr);
    talkDoer->CloseTextBox(killsZombieBoxes);
}

void EndConversation::OnEnter() {
    auto* talkDoer = Owner()->GetComponent<TalkDoerLite>();
    if (!talkDoer) return;
    // Raised only while End runs, so that it bears on this one closing and not on later ones.
    if (suppressReinteractDelay) talkDoer->SuppressReinteractDelay = true;
    End(talkDoer, !doNotLerpCamera, killZombieTextBoxes, Fsm());
    if (suppressReinteractDelay) talkDoer->SuppressReinteractDelay = false;
    if (suppressFurtherInteraction) talkDoer->ForceNonInteractable = true;
    Finish();
}

void EndConversation::ForceEndConversation(TalkDoerLite* talkDoer) { End(talkDoer, true, true, nullptr); }
