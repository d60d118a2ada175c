#pragma once

// A session whose line is gone: nobody comes back to it, and its run belongs to whoever plays on.
namespace LostSession {
// From the next floor on. Not on the last ones, nor where a run of his own is kept on this device already: that one
// stays, and this one ends with the program.
bool LeavesRunToPlayer();
// On the way to the next floor. The one that he leaves was made for two, and couldn't be made again for him alone; from
// here on his run is saved and goes on like any other that he has begun. False if it stays in the session.
bool GoOnAlone();
}  // namespace LostSession
