#pragma once

class RoomHandler;

// A component that sets itself up for the room in which its object was placed.
struct IPlaceConfigurable {
    virtual ~IPlaceConfigurable() = default;
    virtual void ConfigureOnPlacement(RoomHandler* room) = 0;
};
