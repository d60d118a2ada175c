#pragma once

class RunFloor;

// The run as it is saved while it goes on.
namespace SavedRun {
// Whether there is one, and it goes on at this floor.
bool IsOfThisFloor();
// What the coins that lie about are worth. They count as if somebody had them.
int CoinsOnFloor();
// As it is now. The cloud has no need of each small step, and gets a copy with the next large one.
void Renew();
// That of a session, from now on this player's alone, as it goes on at its next floor.
bool TakeFromSession(const RunFloor& next);
}  // namespace SavedRun
