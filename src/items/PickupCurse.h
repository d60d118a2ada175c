#pragma once

class PickupObject;

// The curse that hangs on one thing alone, for as long as somebody holds it, whatever its kind is like.
struct PickupCurse {
    static void Add(PickupObject& thing, float amount);
    static float Of(const PickupObject& thing);
};
