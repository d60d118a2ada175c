#pragma once
#include "engine/Core.h"

class Gun;
class PickupObject;
class PlayerController;
class StatModifier;

// Whoever asks a price asks here before he offers anything: is it of use to the player, and can he spare what it costs?
// Shops, shrines and people do so, and what lies on the floor.
class Barter {
public:
    // He would have more with it than without.
    static bool IsOfUse(const PickupObject& thing, const PlayerController& player);
    static bool IsHealingOfUse(const PlayerController& player);
    // For this gun; false without one.
    static bool IsAmmoOfUse(const Gun* gun);
    // One of the guns and items that players find. In a rainbow run they come from one chest on each floor, and nobody
    // else sells or gives any.
    static bool IsKeptBack(const PickupObject& thing);
    static bool AreTreasuresKeptBack();

    // Who lives on armour alone gets coins for the hearts that something would give him.
    static void PayForHearts(PlayerController& player, const std::vector<Ref<StatModifier>>& modifiers);

    // The gun in his hand: nobody gives what he can't drop, or what chance replaces at once.
    static bool CanSpareGun(PlayerController& player);
    // Nor does anybody eat or melt those that never run dry.
    static bool CanSpareLoadedGun(PlayerController& player);
    // By his own wish: nothing in the hub, and nothing at all where the week's challenge forbids it.
    static bool MayDrop(const PickupObject& thing, PlayerController& player);
    // He hears and reads that he may not.
    static void RefuseDrop(const PlayerController& player);
    // So much, whatever makes hits harder: a price is none.
    static void TakeBlood(PlayerController& player, float hearts, const std::string& reason);
    // He lives on.
    static bool CanSpareArmor(const PlayerController& player, float pieces);
};
