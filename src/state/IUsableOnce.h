#pragma once

// What a player can use up on a floor: it stays so when the run is saved and goes on there.
struct IUsableOnce {
    virtual ~IUsableOnce() = default;
    virtual bool IsUsedUp() const = 0;
    // Nobody gets or pays anything for it.
    virtual void UseUp() = 0;
};
