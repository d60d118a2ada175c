#pragma once
#include "core/IntVector2.h"
#include "dungeon/prototypes/DungeonPrerequisite.h"
#include "engine/Core.h"

class DungeonPlaceable;
class DungeonPlaceableBehaviour;

ENUM(PrototypePlacedObjectFieldDataFieldType, FLOAT = 0, BOOL = 1);

// A value for a field of the components of one placed object.
struct PrototypePlacedObjectFieldData {
    using FieldType = PrototypePlacedObjectFieldDataFieldType;

    FieldType fieldType = FieldType::FLOAT;
    std::string fieldName;
    float floatValue = 0;
    bool boolValue = false;
};

// An object that an authored room has: one of a table, one given by its template, or an enemy.
class PrototypePlacedObjectData : public Object {
public:
    Ref<DungeonPlaceable> placeableContents;
    Ref<DungeonPlaceableBehaviour> nonenemyBehaviour;
    std::string enemyBehaviourGuid;
    Ref<GameObject> unspecifiedContents;  // never made; only tells whether the room can be mirrored

    Vector2 contentsBasePosition;  // the lower left cell, in the room
    int layer = 0;
    int xMPxOffset = 0, yMPxOffset = 0;  // pixels
    float spawnChance = 1;
    std::vector<DungeonPrerequisite> instancePrerequisites;
    std::vector<PrototypePlacedObjectFieldData> fieldData;
    std::vector<int> linkedTriggerAreaIDs;  // the room's trigger areas that set it off

    // The room's path that it follows; -1 for none.
    int assignedPathIDx = -1;
    int assignedPathStartNode = 0;

    // In cells; with accountForFieldData as the object's own settings say.
    int GetWidth(bool accountForFieldData) const;
    int GetHeight(bool accountForFieldData) const;

    // Of the object's settings; 1 and false for those that it hasn't.
    float GetFieldValueByName(std::string_view name) const;
    bool GetBoolFieldValueByName(std::string_view name) const;

    bool IsEnemyForReinforcementLayerCheck() const;
    Ref<PrototypePlacedObjectData> CreateMirror(IntVector2 roomDimensions) const;

private:
    IntVector2 GetSize(std::string_view setting, bool accountForFieldData) const;
    const PrototypePlacedObjectFieldData* FindField(std::string_view name) const;
};
