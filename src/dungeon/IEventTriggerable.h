#pragma once

// Something that a room's numbered events set off.
struct IEventTriggerable {
    virtual ~IEventTriggerable() = default;
    virtual void Trigger(int index) = 0;
};
