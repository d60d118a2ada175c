/*
 * Registers a tileset animation and its entries, each with an index and a frame time.
 */
#include "render/SimpleTilesetAnimationSequence.h"

RECORD(SimpleTilesetAnimationSequenceEntry, entryIndex, frameTime);
CLASS(SimpleTilesetAnimationSequence, Object, playstyle, loopDelayMin, loopDelayMax, loopceptionTarget, loopceptionMin,
      loopceptionMax, coreceptionMin, coreceptionMax, randomStartFrame, entries);
