#pragma once
#include "engine/Core.h"

ENUM(SimpleTilesetAnimationSequenceTilesetSequencePlayStyle, SIMPLE_LOOP = 0, DELAYED_LOOP = 1, RANDOM_FRAMES = 2,
     TRIGGERED_ONCE = 3, LOOPCEPTION = 4);

struct SimpleTilesetAnimationSequenceEntry {
    int entryIndex = -1;  // the tile to show
    float frameTime = 0.1f;
};

// How a tile moves.
class SimpleTilesetAnimationSequence : public Object {
public:
    using TilesetSequencePlayStyle = SimpleTilesetAnimationSequenceTilesetSequencePlayStyle;

    TilesetSequencePlayStyle playstyle = TilesetSequencePlayStyle::SIMPLE_LOOP;
    float loopDelayMin = 5;  // between the rounds of a DELAYED_LOOP
    float loopDelayMax = 10;

    // A LOOPCEPTION plays its own frames and those of another tile in turn, each a number of times.
    int loopceptionTarget = -1;  // that tile
    int loopceptionMin = 1;
    int loopceptionMax = 3;
    int coreceptionMin = 1;  // of its own frames
    int coreceptionMax = 1;

    bool randomStartFrame = false;
    std::vector<SimpleTilesetAnimationSequenceEntry> entries;
};
