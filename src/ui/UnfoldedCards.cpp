/*
 * Puts copies of the HUD's card on the screen and slides them out of it and back. Make returns a
 * finished card lying on the front one, without adding it to the list. PlaceAbove then works out
 * where each card belongs, and Spread, called with a changing part, moves, fills and clips them on
 * the way there. Folding uses the same places, which StayWhereTheyAre first sets to the present
 * positions.
 */
#include "ui/UnfoldedCards.h"

#include "engine/gfx/Material.h"
#include "engine/gfx/Renderer.h"
#include "engine/math/Mathf.h"
#include "guikit/qvGUIManager.h"
#include "guikit/qvSprite.h"
#include "guikit/qvVectorExtensions.h"
#include "items/PickupObject.h"
#include "render/SpriteOutlineManager.h"
#include "render/spkClippedSprite.h"
#include "render/spkSprite.h"
#include "render/spkSpriteCollectionData.h"
#include "run/OrvikResources.h"
#include "ui/GameUIUtility.h"
#include "ui/HudFade.h"
#include "ui/HudPicture.h"
#include "ui/HudRow.h"

// The mark takes the frame's atlas and material as they are now; a material given to the frame
// later doesn't reach it.
void UnfoldedCards::Card::Mark(const std::string& spriteName) {
    constexpr Vector3 kCorner(6, 6);
    auto* mark = frame->AddControl<qvSprite>();
    mark->SetAtlas(frame->Atlas());
    mark->SetSpriteName(spriteName);
    HudRow::FitSize(mark);
    mark->SetRelativePosition(kCorner);
    mark->OverrideMaterial = frame->OverrideMaterial;
}

// What hangs under the frame goes with it. With the reference cleared, a second call does nothing.
void UnfoldedCards::Card::Destroy() {
    if (frame) frame->gameObject()->Destroy();
    frame = nullptr;
}

void UnfoldedCards::Destroy() {
    for (Card& card : cards) card.Destroy();
    cards.clear();
}

UnfoldedCards::Card UnfoldedCards::Make(qvSprite* front, PickupObject* shown, int spriteId, Vector3 offset,
                                        HudFade* fade, bool isSpent) {
    Card card{.shown = shown, .isSpent = isSpent};
    card.frame = front->Parent()->AddControl<qvSprite>();
    card.frame->gameObject()->SetName("Card of " + shown->Name());
    card.frame->SetIsInteractive(false);
    card.frame->SetAtlas(front->Atlas());
    card.frame->SetSpriteName(front->SpriteName());
    card.frame->SetSize(front->size);
    card.frame->SetRelativePosition(front->RelativePosition());
    card.place = card.frame->RelativePosition();

    const Vector3 scale = Vector3::One() * GameUIUtility::GetCurrentSPK_QVScale(front->GetManager());
    card.picture = HudPicture::Add(card.frame->transform(), shown->sprite()->Collection(), spriteId, scale);
    if (fade) {
        fade->Apply(card.frame);
        fade->Apply(card.picture, isSpent);
    } else {
        HudPicture::Prepare(card.picture);
        HudPicture::SetPlace(card.picture, HudPicture::Place::BeforeAll);
    }
    // Outlines give it a depth as in the game's world, with which it would lie behind the camera low on the screen.
    card.picture->transform()->SetPosition(Quantize(card.frame->GetCenter() + offset, 3 * front->PixelsToUnits()));
    // Only a spent one gets the icon, at the picture's scale, so that the pixels of both match.
    if (!isSpent) return card;
    auto* icon = GameObject::Instantiate(OrvikResources::Load("Global Prefabs/NoAmmoIcon"), card.frame->transform())
                     ->GetComponent<spkSprite>();
    icon->SetScale(scale);
    icon->PlaceAtPositionByAnchor(card.frame->GetCenter(), spkBaseSprite::Anchor::MiddleCenter);
    if (fade) {
        fade->Apply(icon, true);  // without an outline
        icon->renderer()->SharedMaterial()->SetFloat("_Saturation", 1);
    }
    ++icon->renderer()->SharedMaterial()->queue;  // over the picture
    return card;
}

// --- In and out ---

void UnfoldedCards::PlaceAbove(qvSprite* front, int side) {
    constexpr float kGap = 3;
    // Negative y leads up. With four cards, a front one 30 wide and 20 high at (0, 0) and side 1,
    // the places are (0, 0), (0, -20), (0, -40) and (33, 0).
    for (size_t i = 0; i < cards.size(); ++i)
        cards[i].place = front->RelativePosition() +
                         (StandsBeside(i, side) ? Vector3((front->Width() + kGap) * static_cast<float>(side), 0)
                                                : Vector3(0, -front->Height() * static_cast<float>(i)));
}

// Spread reckons from place, so without this a folding would start with a jump back to the old
// places.
void UnfoldedCards::StayWhereTheyAre() {
    for (Card& card : cards)
        if (card.frame) card.place = card.frame->RelativePosition();
}

void UnfoldedCards::Spread(qvSprite* front, float part, int side, bool isFolding) {
    const auto count = static_cast<float>(cards.size());
    for (size_t i = 0; i < cards.size(); ++i) {
        const Card& card = cards[i];
        if (!card.frame) continue;
        const bool isBeside = StandsBeside(i, side);
        // Each card has its own slice of the way. With four cards, half way out gives 2 - i: card
        // 1 has arrived, 2 and 3 haven't begun. Folding runs backwards: at a quarter, card 3 is in
        // and card 2 is about to start.
        float own = Mathf::Clamp01((isFolding ? 1 - part : part) * count - static_cast<float>(i));
        if (i == 0) own = isFolding ? 0 : 1;  // it takes the place of the HUD's card
        const float progress = Mathf::SmoothStep(0, 1, own);
        // Each comes out from behind the one before.
        const Vector3 start = isBeside || i == 0 ? front->RelativePosition() : card.place + Vector3(0, front->Height());
        card.frame->SetRelativePosition(Vector3::Lerp(start, card.place, progress));
        card.frame->SetFillDirection(isBeside ? qvFillDirection::Horizontal : qvFillDirection::Vertical);
        card.frame->SetFillAmount(progress);
        card.frame->SetIsVisible(progress > 0);

        // The picture appears as the edge of its card passes over it.
        const Vector3 size = card.picture->GetUntrimmedBounds().Size();
        const float pixel = front->PixelsToUnits();
        // The picture's part of the card along the direction of filling. At a share of 0.5 it
        // stays hidden until own is 0.25 and is whole from 0.75 on.
        const float share = isBeside ? size.x / (pixel * front->Width()) : size.y / (pixel * front->Height());
        const float seen = Mathf::SmoothStep(0, 1, Mathf::Clamp01((own - (1 - share) / 2) / share));
        // Outlines are sprites of their own and must be clipped too, or they would show the shape
        // before the picture.
        std::vector<spkBaseSprite*> sprites = SpriteOutlineManager::GetOutlineSprites(card.picture);
        sprites.push_back(card.picture);
        for (spkBaseSprite* sprite : sprites) {
            auto* clipped = As<spkClippedSprite>(sprite);
            if (!clipped) continue;
            clipped->SetClipBottomLeft({0, isBeside ? 0 : 1 - seen});
            clipped->SetClipTopRight({isBeside ? seen : 1, 1});
        }
    }
}
