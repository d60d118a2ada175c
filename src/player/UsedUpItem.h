#pragma once

class PlayerController;

// A passive item of this peer's player is used up by what his copy doesn't live through, such as a wound: it loses the
// item as well.
void TellUsedUp(const PlayerController* owner, int passiveItemId);
