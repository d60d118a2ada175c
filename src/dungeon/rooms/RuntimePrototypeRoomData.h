#pragma once
#include "core/IntVector2.h"
#include "dungeon/prototypes/RoomEventDefinition.h"
#include "run/DungeonFloorMusicControllerDungeonMusicState.h"

class PrototypeDungeonRoom;
class PrototypePlacedObjectData;
class PrototypeRoomObjectLayer;
class SerializedPath;

// What a placed room still needs of its prototype while it is played. The objects, layers and paths are the
// prototype's own, and not to be changed.
class RuntimePrototypeRoomData : public Object {
public:
    explicit RuntimePrototypeRoomData(const PrototypeDungeonRoom* source);

    int RoomId = -1;
    std::string GUID;
    IntVector2 rewardChestSpawnPosition;  // (-1, -1) for none
    Ref<GameObject> associatedMinimapIcon;

    std::vector<Ref<PrototypePlacedObjectData>> placedObjects;
    std::vector<Vector2> placedObjectPositions;
    std::vector<Ref<PrototypeRoomObjectLayer>> additionalObjectLayers;
    std::vector<Ref<SerializedPath>> paths;
    std::vector<RoomEventDefinition> roomEvents;
    bool allowsPedestalMimics = true;

    bool usesCustomAmbient = false;
    Color customAmbient;
    bool usesDifferentCustomAmbientLowQuality = false;
    Color customAmbientLowQuality;

    bool UsesCustomMusicState = false;
    DungeonFloorMusicControllerDungeonMusicState CustomMusicState{};
    bool UsesCustomMusic = false;
    std::string CustomMusicEvent;
    bool UsesCustomSwitch = false;
    std::string CustomMusicSwitch;

    bool DoesUnsealOnClear() const { return RoomEventDefinition::DoesUnsealOnClear(roomEvents); }
};
