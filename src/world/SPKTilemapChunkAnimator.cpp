/*
 * Registers SPKTilemapChunkAnimator as a Component and lists no fields for it.
 */
#include "world/SPKTilemapChunkAnimator.h"

CLASS(SPKTilemapChunkAnimator, Component);

void SPKTilemapChunkAnimator::Initialize(const Tiles& tiles, Mesh* refMesh, spkTileMap* refTilemap) { NotBuiltYet(); }
