#pragma once
#include <string>

class Gun;
class PickupObject;
class PlayerController;

// What lies in the world lies in the partner's as well; each thing has one id for both. Without a partner, nothing
// happens.
struct SharedPickups {
    static void TellDropped(PickupObject* pickup, const PlayerController* owner);
    static void TellThrown(Gun* gun, const PlayerController* owner);
    // The partner's player has put it there, and what comes of it is his.
    static bool IsPartners(const PickupObject* pickup);
    // Nobody can take it there any more.
    static void TellTaken(const PickupObject* pickup);
    // Makes one of the kind for the partner. Gives the id that both have from now on, a new one if there was none.
    static std::string Share(int pickupId, const std::string& netCustomObjectId = {});
};
