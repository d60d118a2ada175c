#pragma once

// Told when a level has been loaded.
class ILevelLoadedListener {
public:
    virtual ~ILevelLoadedListener() = default;
    virtual void OrvikOnLevelWasLoaded() = 0;
};
