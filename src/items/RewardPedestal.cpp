/*
 * Ties RewardPedestal to its base class and its listed fields, and answers which kind of key press
 * the pedestal takes.
 */
#include "items/RewardPedestal.h"

#include "input/InputFunctionInteractKeyType.h"
// Names the fields that set a pedestal up. What changes during play, such as contents, pickedUp
// and m_isMimic, is left out, and a name here has to match its member in the header.
CLASS(RewardPedestal, DungeonPlaceableBehaviour, UsesSpecificItem, SpecificItemId, lootTable, UsesDelayedConfiguration,
      spawnTransform, SpawnsTertiarySet, spawnAnimName, VFX_PreSpawn, VFX_GroundHit, groundHitDelay,
      ReturnCoopPlayerOnLand, IsBossRewardPedestal, MimicGuid, mimicOffset, preMimicIdleAnim, preMimicIdleAnimDelay,
      overrideMimicChance);

RewardPedestal* RewardPedestal::Spawn(RewardPedestal* pedestalPrefab, IntVector2 basePosition) { return NotBuiltYet(); }
RewardPedestal* RewardPedestal::Spawn(RewardPedestal* pedestalPrefab, IntVector2 basePosition, RoomHandler* room) {
    return NotBuiltYet();
}
void RewardPedestal::ConfigureOnPlacement(RoomHandler* room) { NotBuiltYet(); }
void RewardPedestal::ForceConfiguration() { NotBuiltYet(); }
void RewardPedestal::RegisterChestOnMinimap(RoomHandler* room) { NotBuiltYet(); }
void RewardPedestal::MaybeBecomeMimic() { NotBuiltYet(); }
float RewardPedestal::GetDistanceToPoint(Vector2 point) { return NotBuiltYet(); }
void RewardPedestal::OnEnteredRange(PlayerController* interactor) { NotBuiltYet(); }
void RewardPedestal::OnExitRange(PlayerController* interactor) { NotBuiltYet(); }
void RewardPedestal::Interact(PlayerController* interactor) { NotBuiltYet(); }
// The answer is fixed: it depends neither on the contents nor on whether the pedestal is a mimic.
InputFunctionInteractKeyType RewardPedestal::GetInteractKeyType() { return InputFunctionInteractKeyType::Do; }
bool RewardPedestal::IsCanShare(PlayerController* interactor) { return NotBuiltYet(); }
void RewardPedestal::Share(PlayerController* interactor) { NotBuiltYet(); }
