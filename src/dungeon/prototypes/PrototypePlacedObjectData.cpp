/*
 * Answers questions about one object placed in a room, chiefly its size, its settings and its
 * mirrored copy. Size comes from a named setting if the caller wants those counted, and otherwise
 * from the content. Settings are looked up by name in fieldData, where the first match wins.
 */
#include "dungeon/prototypes/PrototypePlacedObjectData.h"

#include "dungeon/DungeonPlaceableBehaviour.h"
#include "dungeon/prototypes/DungeonPlaceable.h"
#include "dungeon/prototypes/PrototypeDungeonRoom.h"
#include "engine/math/Mathf.h"
#include "run/EnemyDatabase.h"

CLASS(PrototypePlacedObjectData, Object, placeableContents, nonenemyBehaviour, enemyBehaviourGuid, unspecifiedContents,
      contentsBasePosition, layer, xMPxOffset, yMPxOffset, spawnChance, instancePrerequisites, fieldData,
      linkedTriggerAreaIDs, assignedPathIDx, assignedPathStartNode);
RECORD(PrototypePlacedObjectFieldData, fieldType, fieldName, floatValue, boolValue);

int PrototypePlacedObjectData::GetWidth(bool accountForFieldData) const {
    return GetSize("ZavirConfigurableWidth", accountForFieldData).x;
}
int PrototypePlacedObjectData::GetHeight(bool accountForFieldData) const {
    return GetSize("ZavirConfigurableHeight", accountForFieldData).y;
}

// A setting replaces both numbers, of which the caller takes its own.
IntVector2 PrototypePlacedObjectData::GetSize(std::string_view setting, bool accountForFieldData) const {
    // A setting of 3 gives {3, 3}, from which GetWidth takes x. Width and height have separate
    // settings, so one may be set while the other comes from the content.
    if (accountForFieldData && FindField(setting)) {
        int size = Mathf::RoundToInt(GetFieldValueByName(setting));
        return {size, size};
    }
    // The first content that is set decides. With unspecified contents alone, or a guid that the
    // database lacks, the size is one by one.
    if (placeableContents) return {placeableContents->width, placeableContents->height};
    if (nonenemyBehaviour) return {nonenemyBehaviour->placeableWidth, nonenemyBehaviour->placeableHeight};
    const EnemyDatabaseEntry* enemy =
        enemyBehaviourGuid.empty() ? nullptr : EnemyDatabase::GetEntry(enemyBehaviourGuid);
    return enemy ? IntVector2(enemy->placeableWidth, enemy->placeableHeight) : IntVector2::One();
}

const PrototypePlacedObjectFieldData* PrototypePlacedObjectData::FindField(std::string_view name) const {
    auto found = std::ranges::find(fieldData, name, &PrototypePlacedObjectFieldData::fieldName);
    return found != fieldData.end() ? &*found : nullptr;
}
float PrototypePlacedObjectData::GetFieldValueByName(std::string_view name) const {
    const PrototypePlacedObjectFieldData* field = FindField(name);
    // A missing field reads as 1, not 0, so callers that must tell the difference ask FindField
    // first, as GetSize does.
    return field ? field->floatValue : 1;
}
bool PrototypePlacedObjectData::GetBoolFieldValueByName(std::string_view name) const {
    const PrototypePlacedObjectFieldData* field = FindField(name);
    // A missing field reads as false.
    return field && field->boolValue;
}

bool PrototypePlacedObjectData::IsEnemyForReinforcementLayerCheck() const {
    // A placeable passes only if it holds an enemy or something like one. An object with neither
    // placeable nor other behaviour counts as an enemy, even without a guid.
    if (placeableContents && !placeableContents->ContainsEnemy() &&
        !placeableContents->ContainsEnemylikeObjectForReinforcement())
        return false;
    return !nonenemyBehaviour;
}

Ref<PrototypePlacedObjectData> PrototypePlacedObjectData::CreateMirror(IntVector2 roomDimensions) const {
    Ref<PrototypePlacedObjectData> mirror = As<PrototypePlacedObjectData>(CopyOf(this));
    // The left edge of the mirror is where the right edge was, so the width must include the size
    // settings. A 4 wide object at x 1 in a room 10 wide goes to 5.
    mirror->contentsBasePosition.x = roomDimensions.x - (contentsBasePosition.x + GetWidth(true));
    return mirror;
}
