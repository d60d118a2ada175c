#pragma once
#include "engine/Core.h"

enum class PlayableCharacters : int;
enum class TombrelFlags : int;

// How every past ends once its boss is dead.
struct PastEnding {
    // The account keeps whose past it was, and the run is over.
    static void RecordVictory(PlayableCharacters hero, TombrelFlags bossKilled);

    // Who records a victory does so already. Whoever has fallen in the fight lives to see the end, on one device.
    static void EndRun();

    // Nothing of the fight lies about in the last picture.
    static void SweepFloor();

    // The picture stands still for a moment; then the players fall through time while the credits roll, and the book
    // opens on the victory page:
    //     co_await PastEnding::Close(gameObject(), true);
    static Routine Close(Ref<GameObject> director, bool flashesWhite);

    // The same in two steps, for those who have something to set right in between.
    static Routine Freeze(Ref<GameObject> director);
    static Routine RollCredits(Ref<GameObject> director, bool flashesWhite, bool isPartnerLeftBehind = false);
};
