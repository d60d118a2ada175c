#include "dungeon/RoomHandler.h"

#include "dungeon/SPKInteriorDecoratorWallExpanse.h"

DungeonMaterial* RoomHandler::RoomMaterial() const { return NotBuiltYet(); }

void RoomHandler::AssignRoomVisualType(int type, bool respectPrototypeRooms) { NotBuiltYet(); }

void RoomHandler::WriteRoomData(DungeonData* data) { NotBuiltYet(); }

void RoomHandler::PostGenerationCleanup() { NotBuiltYet(); }

void RoomHandler::BuildSecretRoomCover() { NotBuiltYet(); }

void RoomHandler::ForceConfigure(GameObject* instantiated) { NotBuiltYet(); }

void RoomHandler::StampCell(CellData* cell, bool isSecretConnection) { NotBuiltYet(); }

void RoomHandler::StampCellAsExit(int ix, int iy, DungeonDataDirection exitDirection, RoomHandler* connectedRoom,
                                  bool isSecretConnection) {
    NotBuiltYet();
}

bool RoomHandler::RuntimeStampCellComplex(int ix, int iy, CellType type, DiagonalWallType diagonal) {
    return NotBuiltYet();
}

void RoomHandler::UpdateCellVisualData(int ix, int iy) { NotBuiltYet(); }

void RoomHandler::ProcessFeatures() { NotBuiltYet(); }

void RoomHandler::PostProcessFeatures() { NotBuiltYet(); }

void RoomHandler::AddProceduralTeleporterToRoom() { NotBuiltYet(); }

void RoomHandler::EnsureUpstreamLocksUnlocked() { NotBuiltYet(); }

void RoomHandler::AttachDoorControllerToAllConnectedExitCells(DungeonDoorController* controller,
                                                              IntVector2 exitCellPosition) {
    NotBuiltYet();
}

void RoomHandler::RegisterExternalReinforcementLayer(PrototypeDungeonRoom* source, int layerIndex) { NotBuiltYet(); }

std::vector<SPKInteriorDecoratorWallExpanse> RoomHandler::GatherExpanses(DungeonDataDirection dir, bool breakAfterFirst,
                                                                         bool debugMe, bool disallowPits) const {
    return NotBuiltYet();
}

std::vector<IntVector2> RoomHandler::GatherOptimalLightPositions(const TilemapDecoSettings& decoSettings) const {
    return NotBuiltYet();
}

std::vector<IntVector2> RoomHandler::GatherPitLighting(const TilemapDecoSettings& decoSettings,
                                                       const std::vector<IntVector2>& existingLights) const {
    return NotBuiltYet();
}

std::vector<IntVector2> RoomHandler::GatherManualLightPositions() const { return NotBuiltYet(); }

void RoomHandler::MakePredefinedRoom() { NotBuiltYet(); }

void RoomHandler::StampAdditionalAppearanceData() { NotBuiltYet(); }

void RoomHandler::MakeCustomProceduralRoom() { NotBuiltYet(); }

bool RoomHandler::StampCellComplex(int ix, int iy, CellType type, DiagonalWallType diagonal, bool breakable) {
    return NotBuiltYet();
}

void RoomHandler::HandleStampedCellVisualData(int ix, int iy) { NotBuiltYet(); }

void RoomHandler::HandleCellDungeonMaterialOverride(int ix, int iy, int overrideMaterialIndex) { NotBuiltYet(); }

void RoomHandler::CleanupPrototypeRoomLayers() { NotBuiltYet(); }

void RoomHandler::DefineRoomBorderCells() { NotBuiltYet(); }

void RoomHandler::DefineEpicenter(const HashSet<IntVector2>& startingBorder) { NotBuiltYet(); }

void RoomHandler::HandleProceduralLocking() { NotBuiltYet(); }

void RoomHandler::ProcessTeleporterTiles(const std::function<bool(const CellData*)>& canContainTeleporter) {
    NotBuiltYet();
}

std::vector<IntVector2> RoomHandler::GatherLightPositionForDirection(const TilemapDecoSettings& decoSettings,
                                                                     DungeonDataDirection dir) const {
    return NotBuiltYet();
}

std::vector<GameObject*> RoomHandler::PlaceObjectsFromLayer(const LayerPlacement& placement) { return NotBuiltYet(); }

void RoomHandler::HandleFields(const PrototypePlacedObjectData* objectData, GameObject* instantiated) { NotBuiltYet(); }
