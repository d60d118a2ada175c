#pragma once
#include "core/IntVector2.h"
#include "engine/core/Class.h"

class SPKTilemapChunkAnimator;
class TilesetIndexMetadata;
class spkSpriteCollectionData;
class spkTileMap;

// An animated tile: which of the texture coordinates of its chunk are its own, and which frame they show.
class TilemapAnimatorTileManager : public Object {
public:
    TilemapAnimatorTileManager() = default;
    TilemapAnimatorTileManager(spkSpriteCollectionData* sourceCollection, int sourceSpriteId,
                               TilesetIndexMetadata* metadata, int uvStart, int numUV, spkTileMap* tilemap);

    IntVector2 worldPosition;
    std::vector<Ref<TilemapAnimatorTileManager>> linkedManagers;  // they show the same frame
    Ref<SPKTilemapChunkAnimator> animator;

    // For tiles that move only when they are stepped on.
    void TriggerAnimationSequence();
    void UntriggerAnimationSequence();
};
