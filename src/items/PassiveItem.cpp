#include "items/PassiveItem.h"

#include "dungeon/RoomHandler.h"
#include "input/InputFunctionInteractKeyType.h"
#include "player/PlayerController.h"
#include "world/DebrisObject.h"

CLASS(PassiveItem, PickupObject, suppressPickupVFX, passiveStatModifiers, ArmorToGainOnInitialPickup, minimapIcon);

void PassiveItem::Pickup(PlayerController* player) { NotBuiltYet(); }
DebrisObject* PassiveItem::Drop(PlayerController* player) { return NotBuiltYet(); }
DebrisObject* PassiveItem::DropInstance(PlayerController* player) { return NotBuiltYet(); }
void PassiveItem::DisableEffect(PlayerController* disablingPlayer) { NotBuiltYet(); }
void PassiveItem::MidGameDeserialize(const std::vector<Value>& data) { NotBuiltYet(); }
void PassiveItem::RegisterMinimapIcon() { NotBuiltYet(); }
void PassiveItem::GetRidOfMinimapIcon() { NotBuiltYet(); }
void PassiveItem::IncrementFlag(PlayerController* player, const ClassInfo& itemClass) { NotBuiltYet(); }
void PassiveItem::DecrementFlag(PlayerController* player, const ClassInfo& itemClass) { NotBuiltYet(); }
bool PassiveItem::IsFlagSetForCharacter(const PlayerController* player, const ClassInfo& itemClass) {
    return NotBuiltYet();
}
bool PassiveItem::IsFlagSetAtAll(const ClassInfo& itemClass) { return NotBuiltYet(); }
float PassiveItem::GetDistanceToPoint(Vector2 point) { return NotBuiltYet(); }
void PassiveItem::OnEnteredRange(PlayerController* interactor) { NotBuiltYet(); }
void PassiveItem::OnExitRange(PlayerController* interactor) { NotBuiltYet(); }
void PassiveItem::Interact(PlayerController* interactor) { NotBuiltYet(); }
std::string PassiveItem::GetAnimationState(PlayerController* interactor, bool& shouldBeFlipped) {
    return NotBuiltYet();
}
float PassiveItem::GetOverrideMaxDistance() { return NotBuiltYet(); }
InputFunctionInteractKeyType PassiveItem::GetInteractKeyType() { return NotBuiltYet(); }
bool PassiveItem::IsCanShare(PlayerController* interactor) { return NotBuiltYet(); }
void PassiveItem::Share(PlayerController* interactor) { NotBuiltYet(); }
void PassiveItem::WhenStarted() { NotBuiltYet(); }
void PassiveItem::EachFrame() { NotBuiltYet(); }
void PassiveItem::WhenDestroyed() { NotBuiltYet(); }
