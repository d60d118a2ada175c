/*
 * Takes over a room prototype's values once, on construction. The lists themselves are copied, so
 * adding to or removing from them leaves the prototype's own lists as they were.
 */
#include "dungeon/rooms/RuntimePrototypeRoomData.h"

#include "dungeon/prototypes/PrototypeDungeonRoom.h"
#include "dungeon/prototypes/PrototypePlacedObjectData.h"
#include "dungeon/prototypes/PrototypeRoomObjectLayer.h"
#include "dungeon/prototypes/SerializedPath.h"

// The source is read at once and must not be null. Additional layers set at run time replace the
// authored ones entirely, even by an empty list, since value_or asks only whether a value is
// there.
RuntimePrototypeRoomData::RuntimePrototypeRoomData(const PrototypeDungeonRoom* source)
    : RoomId(source->RoomId),
      GUID(source->GUID),
      rewardChestSpawnPosition(source->rewardChestSpawnPosition),
      associatedMinimapIcon(source->associatedMinimapIcon),
      placedObjects(source->placedObjects),
      placedObjectPositions(source->placedObjectPositions),
      additionalObjectLayers(source->runtimeAdditionalObjectLayers.value_or(source->additionalObjectLayers)),
      paths(source->paths),
      roomEvents(source->roomEvents),
      allowsPedestalMimics(source->allowsPedestalMimics),
      usesCustomAmbient(source->usesCustomAmbientLight),
      customAmbient(source->customAmbientLight),
      usesDifferentCustomAmbientLowQuality(source->usesCustomAmbientLight),
      UsesCustomMusicState(source->UseCustomMusicState),
      CustomMusicState(source->OverrideMusicState),
      UsesCustomMusic(source->UseCustomMusic),
      CustomMusicEvent(source->CustomMusicEvent),
      UsesCustomSwitch(source->UseCustomMusicSwitch),
      CustomMusicSwitch(source->CustomMusicSwitch) {
    // Low quality gets a lighter colour, and nothing here caps it: a channel of 0.8 becomes 1.15.
    if (usesDifferentCustomAmbientLowQuality)
        customAmbientLowQuality = Color(customAmbient.r + 0.35f, customAmbient.g + 0.35f, customAmbient.b + 0.35f, 1);
}
