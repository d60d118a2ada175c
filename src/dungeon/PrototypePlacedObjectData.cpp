/*
 * Names the fields of a placed object for the CLASS macro and reads the values that its author set
 * by field name. Both readers search fieldData from the front, so the first entry of a name
 * counts, and each has its own answer for a name that isn't there.
 */
#include "dungeon/PrototypePlacedObjectData.h"

#include "dungeon/PrototypeDungeonRoom.h"

CLASS(PrototypePlacedObjectData, Object, placeableContents, nonenemyBehaviour, enemyBehaviourGuid, unspecifiedContents,
      contentsBasePosition, layer, xMPxOffset, yMPxOffset, spawnChance, instancePrerequisites, fieldData,
      linkedTriggerAreaIDs, assignedPathIDx, assignedPathStartNode);

int PrototypePlacedObjectData::GetWidth(bool accountForFieldData) const { return NotBuiltYet(); }
int PrototypePlacedObjectData::GetHeight(bool accountForFieldData) const { return NotBuiltYet(); }
// A missing name gives 1, not 0, so callers can't tell it from an entry that holds 1. The
// fieldType isn't consulted: an entry that only had its boolValue set gives the floatValue it
// started with, 0.
float PrototypePlacedObjectData::GetFieldValueByName(std::string_view name) const {
    auto found = std::ranges::find(fieldData, name, &PrototypePlacedObjectFieldData::fieldName);
    return found != fieldData.end() ? found->floatValue : 1;
}
// A missing name counts as false. The order of the test matters: found may be read only after it
// was compared with end().
bool PrototypePlacedObjectData::GetBoolFieldValueByName(std::string_view name) const {
    auto found = std::ranges::find(fieldData, name, &PrototypePlacedObjectFieldData::fieldName);
    return found != fieldData.end() && found->boolValue;
}
