#pragma once
#include "engine/core/Object.h"

// Plays in place of a person, in runs that can be repeated: it looks at the game before each frame and feeds the input.
class AutoPlayer : public Object {
public:
    // What it shall do, and the run's seed. Throws DataError for what it doesn't understand.
    virtual void Begin(const std::string& order, int seed) = 0;
    // An unexpected error that the log has shown since the last frame.
    virtual void NoteError(const std::string& text) = 0;
    // Before each frame; false when that is the last one.
    virtual bool Advance() = 0;
    // In its place, where a script has taken over for a while.
    virtual void Rest() = 0;
};
