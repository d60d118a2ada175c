/*
 * Gives CLASS the settings of KickableObject for rolling, goop, the break timer and breaking, and
 * holds the definitions of its methods. GetInteractKeyType answers Do whatever state the object is
 * in, while the others go to NotBuiltYet.
 */
#include "world/KickableObject.h"

#include "input/InputFunctionInteractKeyType.h"

// NetObjectId, NetRoom and m_lastDirectionKicked are members of the class too, but aren't named
// here. A new setting has to be added both to the class and to this list.
CLASS(KickableObject, DungeonPlaceableBehaviour, rollSpeed, rollAnimations, impactAnimations, leavesGoopTrail, goopType,
      goopFrequency, goopRadius, triggersBreakTimer, breakTimerLength, timerVFX, RollingDestroysSafely,
      RollingBreakAnim, AllowTopWallTraversal);

void KickableObject::ForceDeregister() { NotBuiltYet(); }
void KickableObject::AttachFirePlace() { NotBuiltYet(); }
void KickableObject::Kick_Net(IntVector2 dir, int quadrant) { NotBuiltYet(); }
void KickableObject::StopRolling_Net(bool bounceBack) { NotBuiltYet(); }
void KickableObject::ConfigureOnPlacement(RoomHandler* room) { NotBuiltYet(); }
float KickableObject::GetDistanceToPoint(Vector2 point) { return NotBuiltYet(); }
void KickableObject::OnEnteredRange(PlayerController* interactor) { NotBuiltYet(); }
void KickableObject::OnExitRange(PlayerController* interactor) { NotBuiltYet(); }
void KickableObject::Interact(PlayerController* interactor) { NotBuiltYet(); }
std::string KickableObject::GetAnimationState(PlayerController* interactor, bool& shouldBeFlipped) {
    return NotBuiltYet();
}
InputFunctionInteractKeyType KickableObject::GetInteractKeyType() { return InputFunctionInteractKeyType::Do; }
