#pragma once
#include "engine/Core.h"

class HudFade;
class PickupObject;
class qvSprite;
class spkBaseSprite;
class spkClippedSprite;

// The guns or the items of a player, spread out: each stands on a card of its own, which comes out of his card on the
// HUD.
class UnfoldedCards {
public:
    struct Card {
        Ref<qvSprite> frame;
        Ref<spkClippedSprite> picture;
        Ref<PickupObject> shown;
        bool isSpent = false;
        Vector3 place;  // unfolded

        // With a small picture in the corner.
        void Mark(const std::string& spriteName);
        void Destroy();
    };

    std::vector<Card> cards;  // the first one shows what is held
    bool IsEmpty() const { return cards.empty(); }

    // A card like the one on the HUD, at its place. The offset leads from a card's middle to the picture. Fading is for
    // those that leave the screen.
    static Card Make(qvSprite* front, PickupObject* shown, int spriteId, Vector3 offset, HudFade* fade = nullptr,
                     bool isSpent = false);
    // Up from the HUD's card, but for the last one, which may stand beside it: to the left (-1) or right (1).
    void PlaceAbove(qvSprite* front, int side);
    // They fold in from where they have been moved to.
    void StayWhereTheyAre();
    // One after the other; the part is that of the way, 0 to 1.
    void Spread(qvSprite* front, float part, int side, bool isFolding);
    void Destroy();

private:
    bool StandsBeside(size_t index, int side) const {
        return side != 0 && cards.size() > 2 && index == cards.size() - 1;
    }
};
