/*
 * Lays the unfolded gun cards out as a column, with one beside it where there is room, and slides
 * them into place. Turn rotates the order of m_unfolded.cards and puts one frame at its point of
 * entry; Move then brings each card to the place that its index gives it. The card that leaves is
 * shown by a copy, since its real frame already comes in at the other end. The cards and the fade
 * are held by reference and have to outlive the carousel.
 */
#include "ui/GunCarousel.h"

#include "combat/guns/Gun.h"
#include "combat/guns/GunInventory.h"
#include "core/OrvikMathCollege.h"
#include "engine/gfx/Camera.h"
#include "engine/gfx/Display.h"
#include "guikit/qvButton.h"
#include "guikit/qvSprite.h"
#include "guikit/qvVectorExtensions.h"
#include "input/Fingers.h"
#include "player/PlayerController.h"
#include "ui/GameUIAmmoController.h"

static constexpr float kGap = 3;

// How far the column stands from the card on the HUD: above it where fingers press it, below it at the screen's upper
// edge.
static Vector3 WayToColumn(qvSprite& card) {
    constexpr float kDistance = 200;
    const bool isLow = card.GetScreenRect().Center().y > static_cast<float>(Display::Height()) / 2;
    return {0, isLow ? -kDistance : kDistance};
}

// Below the lowest card. In the hand, they are as large as fingers need them.
static void PlaceArrows(const GameUIAmmoController& display, float bottom) {
    constexpr float kBelow = 19, kFromMiddle = 30, kZone = 1.3f;
    constexpr Vector2 kSize(39, 42);
    qvSprite& card = *display.GunBoxSprite;
    const float pixel = card.GetScreenRect().width / card.Width();
    // Grows in whole steps and never shrinks. Where the smallest button is 100 pixels and a unit
    // is one pixel, 100 / (39 * 1.3) is 1.97, so the arrows double to 78 by 84 and stand 60 from
    // the middle.
    const float growth = std::max(1.0f, std::ceil(InHand::SmallestButton() / (kSize.x * kZone * pixel)));
    const float middle = card.RelativePosition().x + card.Width() / 2;
    for (auto [arrow, side] : {std::pair(display.BtnLeftArrow.Get(), -1), std::pair(display.BtnRightArrow.Get(), 1)}) {
        if (!arrow) continue;
        arrow->SetSize(kSize * growth);
        arrow->SetHotZoneScale({kZone, kZone});
        const float x = middle + static_cast<float>(side) * kFromMiddle * growth - arrow->Width() / 2;
        arrow->SetRelativePosition({x, bottom + kBelow, arrow->RelativePosition().z});
    }
}

GunCarousel::GunCarousel(PlayerController* player, GameUIAmmoController* display, UnfoldedCards& unfolded,
                         HudFade& fade, int side)
    : m_player(player),
      m_display(display),
      m_unfolded(unfolded),
      m_fade(fade),
      m_side(side),
      m_origin(display->GunBoxSprite->RelativePosition() + WayToColumn(*display->GunBoxSprite)) {
    PlaceArrows(*display, m_origin.y + display->GunBoxSprite->Height());
    // Cards that slide more than two places to the side are gone.
    qvSprite* front = display->GunBoxSprite;
    // With side 0 the reach is 0 and the range keeps its full width.
    const float reach = 2 * (front->Width() + kGap) * front->PixelsToUnits() * static_cast<float>(side);
    const float edge = front->GetCamera()->WorldToViewport(front->GetCorners()[0] + Vector3(reach, 0)).x;
    HudFade::Range range;
    if (side < 0) range.left = edge;
    if (side > 0) range.right = edge;
    fade.SetRange(range);
}

// --- Places ---

Vector3 GunCarousel::Beside(float cards) const {
    const float width = m_display->GunBoxSprite->Width() + kGap;
    return m_origin + Vector3(cards * width * static_cast<float>(m_side), 0);
}

// Relative positions grow downwards, so a higher card has a smaller y, and Above(-1) is one place
// below the column.
Vector3 GunCarousel::Above(float cards) const {
    return m_origin - Vector3(0, cards * m_display->GunBoxSprite->Height());
}

// With a side, the last card is the gun before the held one and leaves the column to the others.
Vector3 GunCarousel::PlaceOf(size_t index) const {
    return HasSide() && index == m_unfolded.cards.size() - 1 ? Beside(1) : Above(static_cast<float>(index));
}

// --- Turning ---

void GunCarousel::LetLeave(LeavingCard& leaving, const UnfoldedCards::Card& card, Vector3 target) {
    // A quick second turn may find the slot still in use; the old copy has to go first.
    leaving.card.Destroy();
    auto* gun = static_cast<Gun*>(card.shown.Get());
    leaving = {UnfoldedCards::Make(m_display->GunBoxSprite, gun, gun->DefaultSpriteID(),
                                   m_display->GetOffsetVectorForGun(gun, false), &m_fade, card.isSpent),
               target};
    // The copy starts where the real frame stands, so Turn has to call this before it moves that
    // frame.
    leaving.card.frame->SetRelativePosition(card.frame->RelativePosition());
}

void GunCarousel::Turn(bool toNext) {
    std::vector<UnfoldedCards::Card>& cards = m_unfolded.cards;
    // LetLeave needs the gun of the card, so a single card without one stops the whole turn.
    if (cards.empty() || std::ranges::any_of(cards, [](const auto& card) { return !card.shown; })) return;
    const auto count = static_cast<float>(cards.size());
    const float top = HasSide() ? count - 1 : count;
    if (toNext) {
        // Cards A, B, C with a side: a copy of C slides on from beside the column, its frame
        // enters at Above(2), and the order becomes B, C, A, which puts A at the side.
        const UnfoldedCards::Card& moved = HasSide() ? cards.back() : cards.front();
        LetLeave(m_leavingBelow, moved, HasSide() ? Beside(2) : Above(-1));
        moved.frame->SetRelativePosition(Above(top));
        // The reference moved names another card after this, so the rotation comes last.
        std::ranges::rotate(cards, cards.begin() + 1);
    } else {
        // A, B, C turned back: B, the top of the column, leaves upwards, its frame enters at
        // Beside(2), and the order becomes C, A, B.
        const UnfoldedCards::Card& moved = cards[cards.size() - (HasSide() ? 2 : 1)];
        LetLeave(m_leavingAbove, moved, Above(top));
        moved.frame->SetRelativePosition(HasSide() ? Beside(2) : Above(-1));
        std::ranges::rotate(cards, cards.end() - 1);
    }
}

bool GunCarousel::TakeGunAt(Vector2 place) {
    auto isThere = [place](const auto& card) { return card.frame && card.frame->GetScreenRect().Contains(place); };
    const auto card = std::ranges::find_if(m_unfolded.cards, isThere);
    if (card == m_unfolded.cards.end() || !m_fade.Shows(place)) return false;
    const std::vector<Ref<Gun>>& guns = m_player->inventory->AllGuns();
    const auto gun = std::find(guns.begin(), guns.end(), As<Gun>(card->shown));
    // This gun is out already: the press counts as a hit, but no slot changes.
    const bool isHeld = gun != guns.end() && *gun == m_player->CurrentSecondaryGun();
    if (!isHeld) m_player->ChangeToGunSlot(static_cast<int>(gun - guns.begin()));
    return true;
}

bool GunCarousel::MoveTowards(qvSprite* card, Vector3 target, float deltaTime) const {
    constexpr float kSpeed = 20;  // cards a second
    const qvSprite& front = *m_display->GunBoxSprite;
    // This is the step for the height; scaled by width / height it serves sideways, so both ways
    // run at 20 cards a second, a third of a card in a frame of 1/60 second.
    const float step = deltaTime * kSpeed * front.Height();
    card->SetRelativePosition(OrvikMathCollege::LShapedMoveTowards(card->RelativePosition(), target,
                                                                   step * front.Width() / front.Height(), step));
    // Compared in whole units, so that a leftover fraction does not keep a leaving card alive.
    return RoundToInt(Vector2(card->RelativePosition())) == RoundToInt(Vector2(target));
}

void GunCarousel::Move(float deltaTime) {
    std::vector<UnfoldedCards::Card>& cards = m_unfolded.cards;
    for (size_t i = 0; i < cards.size(); ++i) MoveTowards(cards[i].frame, PlaceOf(i), deltaTime);
    for (LeavingCard* leaving : {&m_leavingAbove, &m_leavingBelow})
        if (leaving->card.frame && MoveTowards(leaving->card.frame, leaving->target, deltaTime))
            leaving->card.Destroy();
}

void GunCarousel::Tint() {
    const Gun* held = m_player->CurrentGun();
    for (const UnfoldedCards::Card& card : m_unfolded.cards)
        card.frame->SetColor(card.shown == held ? Color32(0, 255, 0) : Color32(255, 255, 255));
}

void GunCarousel::DropLeavingCards() {
    m_leavingAbove.card.Destroy();
    m_leavingBelow.card.Destroy();
}
