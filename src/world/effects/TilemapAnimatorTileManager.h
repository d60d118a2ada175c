#pragma once
#include "core/IntVector2.h"

class SPKTilemapChunkAnimator;
class SimpleTilesetAnimationSequence;
class TilesetIndexMetadata;
class spkSpriteCollectionData;

// One animated tile: a rectangle in the mesh of its chunk, whose texture coordinates change.
class TilemapAnimatorTileManager : public Object {
public:
    // uvStart is the place of its first corner in the mesh, collection the one that the tile map draws with.
    TilemapAnimatorTileManager(spkSpriteCollectionData* collection, int spriteId, TilesetIndexMetadata* metadata,
                               int uvStart, int uvCount);

    Ref<spkSpriteCollectionData> associatedCollection;
    int associatedSpriteId;
    Ref<TilesetIndexMetadata> associatedMetadata;
    IntVector2 worldPosition;
    Ref<SPKTilemapChunkAnimator> animator;
    // Neighbours that show the same place of their own sequences.
    std::vector<Ref<TilemapAnimatorTileManager>> linkedManagers;

    // The place in the sequence that is shown.
    int CurrentFrame() const { return m_lastTargetEntry; }
    // True when it changed the coordinates.
    bool UpdateRelevantSection(std::vector<Vector2>& uvs, float deltaTime);

    // For tiles that play once: from the start, unless it is triggered; and back to the first picture.
    void TriggerAnimationSequence();
    void UntriggerAnimationSequence();

private:
    bool IsIdle() const;
    // False when the tile rests until the next round.
    bool WrapElapsed();
    void WrapLoopception();
    int FindTargetEntry() const;
    void Show(std::vector<Vector2>& uvs, int targetEntry);
    const SimpleTilesetAnimationSequence* CurrentSequence() const;

    Ref<SimpleTilesetAnimationSequence> m_sequence;
    Ref<SimpleTilesetAnimationSequence> m_loopceptionSequence;
    float m_sequenceLength;
    float m_loopceptionLength = 0;
    int m_uvStart, m_uvCount;

    float m_elapsed = 0;
    float m_delayRemaining = 0;
    int m_lastTargetEntry = 0;
    bool m_isLoopcepting = false;
    int m_loopsRemaining = 0;
    bool m_isTriggered = false;
    bool m_forceNextUpdate = false;
};
