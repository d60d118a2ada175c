/*
 * Passes the constructor and both animation triggers to NotBuiltYet(), so none of the arguments is
 * read here and no field is set from them.
 */
#include "world/TilemapAnimatorTileManager.h"

TilemapAnimatorTileManager::TilemapAnimatorTileManager(spkSpriteCollectionData* sourceCollection, int sourceSpriteId,
                                                       TilesetIndexMetadata* metadata, int uvStart, int numUV,
                                                       spkTileMap* tilemap) {
    NotBuiltYet();
}
void TilemapAnimatorTileManager::TriggerAnimationSequence() { NotBuiltYet(); }
void TilemapAnimatorTileManager::UntriggerAnimationSequence() { NotBuiltYet(); }
