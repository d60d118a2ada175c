#pragma once
#include "core/IntVector2.h"

class PrototypePlacedObjectData;

// A placed object whose size depends on its settings.
struct IZavirDrawable {
    virtual ~IZavirDrawable() = default;
    virtual IntVector2 GetOverrideZavirDimensions(const PrototypePlacedObjectData* objectData) const = 0;
};

// Something that a room's numbered events set off.
struct IEventTriggerable {
    virtual ~IEventTriggerable() = default;
    virtual void Trigger(int index) = 0;
};
