#pragma once
#include "core/Question.h"
#include "engine/Core.h"

class PassiveItem;
class PlayerConsumables;
class PlayerController;

// What heroes tell whoever shows them. The HUD hears it in GameUIRoot_Players.cpp.
struct PlayerSignals {
    using OfPlayer = Event<void(PlayerController* player)>;

    // Once a frame, for all that can be seen of him: his health, his guns, what ails him. The shift is by how many guns
    // he has just changed.
    static inline Event<void(PlayerController* player, int gunShift)> OnFrame;
    static inline OfPlayer OnHealthChanged, OnBlanksChanged;
    static inline Event<void(PlayerConsumables* consumables)> OnConsumablesChanged;
    static inline Event<void()> OnKeyMissed;  // a lock wants one

    static inline OfPlayer OnGunNamed, OnItemNamed;  // he has another one in his hands
    static inline Event<void(PassiveItem* item, PlayerController* player)> OnPassiveTaken;
    static inline Event<void(PassiveItem* item)> OnPassiveLost;
    static inline Event<void()> OnAllPassivesLost;

    // Beside the number of his shots.
    static inline Event<void(PlayerController* player, const std::string& picture, int count)> OnGunStars;

    static inline OfPlayer OnFloorBegun;
    static inline Event<void()> OnSecondJoined;  // on the same device
    static inline OfPlayer OnDying;              // he may have another life
    static inline OfPlayer OnLastPicture;        // of a run that is lost: nothing lies over it
    static inline OfPlayer OnGhost, OnRevived;
};

// The bar over a hero: how far his gun is reloaded, with a moment in which another press finishes at once, and below it
// how far fire, poison, curse or drain have come.
struct ReloadBar {
    static inline Event<void(PlayerController* player, float seconds)> OnReload;
    static inline Event<void(PlayerController* player)> OnBroken;
    static inline constinit Question<bool(PlayerController* player)> IsReloading{
        [](PlayerController*) { return false; }};
    static inline constinit Question<bool(PlayerController* player)> ShowsAilment{
        [](PlayerController*) { return false; }};
    // Too early for a press to count.
    static inline constinit Question<bool(PlayerController* player)> IsTooEarly{[](PlayerController*) { return true; }};
    // Whether a press now is the right one.
    static inline constinit Question<bool(PlayerController* player)> Press{[](PlayerController*) { return false; }};
};

// The guns of a hero, spread out to choose from.
struct GunWheel {
    static inline Event<void(PlayerController* player)> OnWanted;
    static inline Event<void(bool isHeld)> OnHeld;  // in each frame; while it is open, that shows its buttons
    static inline constinit Question<bool()> IsOpen{[] { return false; }};
};
