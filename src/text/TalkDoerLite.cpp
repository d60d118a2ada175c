#include "text/TalkDoerLite.h"

#include "core/StaticReferenceManager.h"
#include "dungeon/RoomHandler.h"
#include "input/InputFunctionInteractKeyType.h"

CLASS(TalkDoerLite, DungeonPlaceableBehaviour, npcFlag, firstMark, dialogueShow, DisableOnShortcutRun,
      OptionalMinimapIcon, usesOverrideInteractionRegion, overrideRegionOffset, overrideRegionDimensions,
      overrideInteractionRadius, PreventInteraction, PreventCoopInteraction, ForceNonInteractable, ForcePlayerLookAt,
      AllowPlayerToPassEventually, playerApproachRadius, conversationBreakRadius, speakPoint, SpeaksGleepGlorpenese,
      audioCharacterSpeechTag, echo1, echo2, ReassignTemplateReferences, IsPaletteSwapped, PaletteTexture, shadow,
      OutlineDepth, OutlineLuminanceCutoff, OverheadUIElementDelay, OverheadUIElementOnPreInteract,
      OptionalCustomNotificationSprite, teleportInSettings, teleportOutSettings, itemsToLeaveBehind, MovementSpeed,
      PathableTiles);
RECORD(TalkDoerLiteTeleportSettings, anim, animDelay, vfx, vfxDelay, timing, vfxAnchor);

void TalkDoerLite::ClearPerLevelData() { StaticReferenceManager::AllNpcs.clear(); }
std::string TalkDoerLite::GetAnimationState(PlayerController* interactor, bool& shouldBeFlipped) {
    shouldBeFlipped = false;
    return {};
}
InputFunctionInteractKeyType TalkDoerLite::GetInteractKeyType() { return InputFunctionInteractKeyType::Talk; }

void TalkDoerLite::SetState(TalkingState state) { NotBuiltYet(); }
void TalkDoerLite::SetTalkingPlayer(PlayerController* player) { NotBuiltYet(); }
void TalkDoerLite::ForceEndConversation() { NotBuiltYet(); }
void TalkDoerLite::ConversationOKEnd() { NotBuiltYet(); }
void TalkDoerLite::ConversationNOEnd() { NotBuiltYet(); }
void TalkDoerLite::SetIsInteractable(bool value) { NotBuiltYet(); }
void TalkDoerLite::SetShowOutlines(bool value) { NotBuiltYet(); }
void TalkDoerLite::SetHasPlayerLocked(bool value) { NotBuiltYet(); }
void TalkDoerLite::ShowText(Vector3 worldPosition, Transform* parent, float duration, const std::string& text,
                            bool instant, TextBoxManagerBoxSlideOrientation slideOrientation, bool showContinueText,
                            bool isThoughtBox, const std::string& overrideSpeechAudioTag) {
    NotBuiltYet();
}
void TalkDoerLite::CloseTextBox(bool overrideZombieBoxes) { NotBuiltYet(); }
void TalkDoerLite::SetZombieBoxTimer(float timer, const std::string& talkAnim) { NotBuiltYet(); }
bool TalkDoerLite::IsPlayingZombieAnimation() const { return NotBuiltYet(); }
void TalkDoerLite::ForceTimedSpeech(const std::string& words, float initialDelay, float duration,
                                    TextBoxManagerBoxSlideOrientation slideOrientation) {
    NotBuiltYet();
}
RoomHandler* TalkDoerLite::ParentRoom() {
    if (!m_parentRoom) m_parentRoom = GetAbsoluteParentRoom();
    return m_parentRoom;
}
void TalkDoerLite::ConvertToGhost() { NotBuiltYet(); }
IntVector2 TalkDoerLite::PathTile() const { return NotBuiltYet(); }
IntVector2 TalkDoerLite::Clearance() { return NotBuiltYet(); }
void TalkDoerLite::PathfindToPosition(Vector2 targetPosition, std::optional<Vector2> overridePathEnd,
                                      const std::function<bool(IntVector2 cell)>& cellValidator) {
    NotBuiltYet();
}
Vector2 TalkDoerLite::GetPathVelocityContribution(Vector2 lastPosition, int distanceThresholdPixels) {
    return NotBuiltYet();
}
float TalkDoerLite::GetDistanceToPoint(Vector2 point) { return NotBuiltYet(); }
void TalkDoerLite::OnEnteredRange(PlayerController* interactor) { NotBuiltYet(); }
void TalkDoerLite::OnExitRange(PlayerController* interactor) { NotBuiltYet(); }
void TalkDoerLite::Interact(PlayerController* interactor) { NotBuiltYet(); }
void TalkDoerLite::ModeChange() { NotBuiltYet(); }
