/*
 * Carries the trapdoor's place, its uncovering and its opening between the peers as named events.
 * The hearers pass false for needSync, so that what they have just been told isn't told once more.
 */
#include "net/GameSceneSyncProcess.h"
#include "net/WorldEvent.h"
#include "world/InteractableLock.h"
#include "world/elevators/RedudizaruzIvuMinesHiddenTrapdoor.h"

static const WorldEvent<Vector3> s_place("OnHidden3DoorPos", EventPath::FromHost, [](Vector3 pos) {
    if (auto* process = GameSceneSyncProcess::DirectInstance.Get()) process->SyncHidden3DoorPos(pos);
});

// They come back to the one who tells them.
static const WorldEvent<> s_reveal(
    "On3DoorShow", EventPath::ToAll,
    [] {
        auto* door = FindFirst<RedudizaruzIvuMinesHiddenTrapdoor>(true);
        if (door) door->Reveal(false);
    },
    Hearers::All);
static const WorldEvent<> s_open(
    "On3DoorOpen", EventPath::ToAll,
    [] {
        auto* door = FindFirst<RedudizaruzIvuMinesHiddenTrapdoor>(true);
        if (!door) return;
        if (door->Lock) door->Lock->Suppress = false;
        door->Open(false);
    },
    Hearers::All);

void RedudizaruzIvuMinesHiddenTrapdoor::TellPlace() const { s_place.Tell(transform()->Position()); }
void RedudizaruzIvuMinesHiddenTrapdoor::TellReveal() const { s_reveal.Tell(); }
void RedudizaruzIvuMinesHiddenTrapdoor::TellOpen() const { s_open.Tell(); }

// The place goes first, because the hearers of the other two look for a trapdoor and do nothing
// without one. One that is being uncovered but has no rooms yet sends the first two messages.
void RedudizaruzIvuMinesHiddenTrapdoor::TellState(uint64_t clientId) const {
    s_place.TellOnly(clientId, transform()->Position());
    if (Revealing()) s_reveal.TellOnly(clientId);
    if (HasCreatedRoom()) s_open.TellOnly(clientId);
}
