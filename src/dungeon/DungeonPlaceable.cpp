/*
 * Lists the fields of a placeable for the class macro and defines its queries, its choice among
 * variants and its ways to instantiate. Each body is one NotBuiltYet call, and the public and
 * internal methods do not call each other here.
 */
#include "dungeon/DungeonPlaceable.h"

CLASS(DungeonPlaceable, Asset, width, height, isPassable, roomSequential, respectsEncounterableDifferentiator,
      UsePrefabTransformOffset, MarkSpawnedItemsAsRatIgnored, DebugThisPlaceable, IsAnnexTable, variantTiers);

bool DungeonPlaceable::ContainsEnemy() const { return NotBuiltYet(); }
bool DungeonPlaceable::ContainPickUp() const { return NotBuiltYet(); }
bool DungeonPlaceable::ContainsEnemylikeObjectForReinforcement() const { return NotBuiltYet(); }
bool DungeonPlaceable::IsValidMirrorPlaceable() const { return NotBuiltYet(); }
bool DungeonPlaceable::HasValidPlaceable() const { return NotBuiltYet(); }
int DungeonPlaceable::GetMinimumDifficulty() const { return NotBuiltYet(); }
int DungeonPlaceable::GetMaximumDifficulty() const { return NotBuiltYet(); }
GameObject* DungeonPlaceable::InstantiateObject(RoomHandler* targetRoom, IntVector2 location, bool onlyActors,
                                                bool deferConfiguration) {
    return NotBuiltYet();
}
// The variant index is a non-const reference, so it binds only to an int variable. A call with a
// literal or a bool in third place therefore goes to the other overload.
GameObject* DungeonPlaceable::InstantiateObject(RoomHandler* targetRoom, IntVector2 location, int& variantIndex,
                                                int forceVariant, bool onlyActors, bool deferConfiguration) {
    return NotBuiltYet();
}
GameObject* DungeonPlaceable::InstantiateObjectDirectional(RoomHandler* targetRoom, IntVector2 location,
                                                           DungeonDataDirection direction) {
    return NotBuiltYet();
}
DungeonPlaceableVariant* DungeonPlaceable::SelectFromTiersFull() { return NotBuiltYet(); }
// The list is const here, while ModifyWeightsByDifficulty takes it as non-const and so is the one
// whose signature lets it alter the caller's list.
DungeonPlaceableVariant* DungeonPlaceable::SelectVariantByWeighting(const Variants& variants) const {
    return NotBuiltYet();
}
// The position is optional, which keeps having no position distinct from the cell (0, 0).
bool DungeonPlaceable::ProcessVariantPrerequisites(const DungeonPlaceableVariant* variant,
                                                   std::optional<IntVector2> targetPosition,
                                                   const RoomHandler* targetRoom) {
    return NotBuiltYet();
}
void DungeonPlaceable::ModifyWeightsByDifficulty(Variants& validVariants) { NotBuiltYet(); }
GameObject* DungeonPlaceable::InstantiateInternal(DungeonPlaceableVariant* selectedVariant, RoomHandler* targetRoom,
                                                  IntVector2 location, bool deferConfiguration) {
    return NotBuiltYet();
}
GameObject* DungeonPlaceable::InstantiateInternalOnlyActors(DungeonPlaceableVariant* selectedVariant,
                                                            RoomHandler* targetRoom, IntVector2 location,
                                                            bool deferConfiguration) {
    return NotBuiltYet();
}
