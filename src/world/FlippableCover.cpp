/*
 * Registers the settings of a cover that can be flipped, from animations and outlines to heights
 * for each direction, and answers whether it is broken by asking its breakable part.
 */
#include "world/FlippableCover.h"

#include "input/InputFunctionInteractKeyType.h"
#include "world/MajorBreakable.h"

// The flipped heights are given separately for north, east, south and west, beside one for the
// start.
CLASS(FlippableCover, OrvikBehaviour, flipStyle, shadowSprite, DamageReceivedOnSlide, unflippedBreakAnimation,
      flipAnimation, shadowFlipAnimation, pitfallAnimation, breakAnimation, prebreakFrames, prebreakFramesUnflipped,
      BreaksOnBreakAnimation, flipSubElements, outlineNorth, outlineEast, outlineSouth, outlineWest,
      UsesCustomHeightsOffGround, CustomStartHeightOffGround, CustomNorthFlippedHeightOffGround,
      CustomEastFlippedHeightOffGround, CustomSouthFlippedHeightOffGround, CustomWestFlippedHeightOffGround,
      DelayMoveable, MoveableDelay, VibrationDelay);

// The pointer is tested first, so a cover without a breakable part counts as unbroken and is not
// dereferenced.
bool FlippableCover::IsBroken() const { return m_breakable && m_breakable->IsBroken(); }
// The same kind of key press in every state, even when the cover is flipped or broken.
InputFunctionInteractKeyType FlippableCover::GetInteractKeyType() { return InputFunctionInteractKeyType::Do; }

DungeonDataDirection FlippableCover::GetFlipDirection(SpeculativeRigidbody* flipperRigidbody) const {
    return NotBuiltYet();
}
void FlippableCover::Flip(SpeculativeRigidbody* flipperRigidbody) { NotBuiltYet(); }
void FlippableCover::Flip(DungeonDataDirection flipDirection, bool needSync) { NotBuiltYet(); }
void FlippableCover::Flip_Net(std::optional<int64_t> clientId, DungeonDataDirection flipDirection) { NotBuiltYet(); }
void FlippableCover::ConfigureOnPlacement(RoomHandler* room) { NotBuiltYet(); }
float FlippableCover::GetDistanceToPoint(Vector2 point) { return NotBuiltYet(); }
void FlippableCover::OnEnteredRange(PlayerController* interactor) { NotBuiltYet(); }
void FlippableCover::OnExitRange(PlayerController* interactor) { NotBuiltYet(); }
void FlippableCover::Interact(PlayerController* interactor) { NotBuiltYet(); }
std::string FlippableCover::GetAnimationState(PlayerController* interactor, bool& shouldBeFlipped) {
    return NotBuiltYet();
}
