#pragma once
#include "ui/HudFade.h"
#include "ui/UnfoldedCards.h"

class GameUIAmmoController;
class PlayerController;

// The guns of a player, spread out to choose from. The one he holds is the lowest of a column, those that follow stand
// above it; with three or more, the one before stands beside it. Turned, they all move on by one, and the card that
// leaves slides out at the end.
class GunCarousel {
public:
    GunCarousel(PlayerController* player, GameUIAmmoController* display, UnfoldedCards& unfolded, HudFade& fade,
                int side);

    // To the next gun or back to the one before.
    void Turn(bool toNext);
    // The player takes the gun whose card lies there, in pixels from the screen's upper left corner. False when there
    // is none.
    bool TakeGunAt(Vector2 place);
    void Move(float deltaTime);
    // The gun that the player holds is green.
    void Tint();
    void DropLeavingCards();

private:
    struct LeavingCard {
        UnfoldedCards::Card card;
        Vector3 target;
    };

    bool HasSide() const { return m_side != 0 && m_unfolded.cards.size() > 2; }
    Vector3 Beside(float cards) const;
    Vector3 Above(float cards) const;
    Vector3 PlaceOf(size_t index) const;
    void LetLeave(LeavingCard& leaving, const UnfoldedCards::Card& card, Vector3 target);
    bool MoveTowards(qvSprite* card, Vector3 target, float deltaTime) const;

    Ref<PlayerController> m_player;
    Ref<GameUIAmmoController> m_display;
    UnfoldedCards& m_unfolded;
    HudFade& m_fade;
    int m_side;
    Vector3 m_origin;
    LeavingCard m_leavingAbove, m_leavingBelow;
};
