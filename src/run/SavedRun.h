#pragma once

// The run as it is saved while it goes on.
namespace SavedRun {
// Whether there is one, and it goes on at this floor.
bool IsOfThisFloor();
// What the coins that lie about are worth. They count as if somebody had them.
int CoinsOnFloor();
// As it is now. The cloud has no need of each small step, and gets a copy with the next large one.
void Renew();
}  // namespace SavedRun
