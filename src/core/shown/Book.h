#pragma once
#include "core/Question.h"
#include "engine/Core.h"

class spkSpriteCollectionData;

// What the game asks of the encyclopedia, in which players read of all that they have met, and how a run has ended.
struct Book {
    static inline bool lastOpenIsVictory = false;
    static inline bool LastKilledPlayerPrimary = true;

    static inline constinit Question<void()> Prepare{[] {}};  // for the floor
    static inline constinit Question<void()> Forget{[] {}};
    static inline constinit Question<bool()> IsMoving{[] { return false; }};  // it opens or closes
    static inline constinit Question<Routine()> PutAway{[]() -> Routine { co_return; }};
    // The run is won, and over whatever happens before the last page: credits are long.
    static inline constinit Question<void()> RecordVictory{[] {}};
    // A run ends on its last page.
    static inline constinit Question<void(bool isVictory)> ShowEndOfRun{[](bool) {}};
    static inline constinit Question<bool()> IsShut{[] { return true; }};
    static inline constinit Question<bool()> ShowsEndOfRun{[] { return false; }};
    // For whoever reads it in a pause, which ends when it began with the book.
    static inline constinit Question<void()> Close{[] {}};
    // Pictures of all that there is; null without the book.
    static inline constinit Question<spkSpriteCollectionData*()> Icons{
        []() -> spkSpriteCollectionData* { return nullptr; }};
};
