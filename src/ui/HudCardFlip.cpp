/*
 * Flies a copy of the front card, with pictures of its own, out to the side and back, and swaps
 * its depth halfway. Run calls Begin once, Place in each frame and End however it stops.
 * KeepsPicture and PictureShift tell meanwhile how the picture on the real front card has to look.
 */
#include "ui/HudCardFlip.h"

#include "core/OrvikMathCollege.h"
#include "engine/math/Mathf.h"
#include "guikit/qvSprite.h"
#include "render/spkClippedSprite.h"
#include "render/spkSpriteCollectionData.h"
#include "run/GameManager.h"
#include "ui/GameUIRoot.h"
#include "ui/HudPicture.h"
#include "ui/HudRow.h"

// The cards come by value, since the routine still uses them after each wait.
Routine HudCardFlip::Run(Cards cards) {
    // Also when the HUD is switched off while the card flies.
    struct Ending {
        HudCardFlip& flip;
        ~Ending() { flip.End(); }
    } ending{*this};
    Begin(cards);
    bool hasChangedDepth = false;
    for (float elapsed = 0; elapsed < cards.duration && GameUIRoot::Instance()->GunventoryFolded;) {
        elapsed += GameManager::INVARIANT_DELTA_TIME;
        const float t = elapsed / cards.duration;
        // A card that drops starts before the others and goes behind them here; one that comes to
        // the front does the reverse. The flag lets this happen once.
        if (t >= 0.5f && !std::exchange(hasChangedDepth, true)) ToggleDepth(!cards.toFront);
        Place(cards, t);
        co_await NextFrame();
        // Either may be gone after the wait, and Place needs m_card.
        if (!cards.front || !m_card) break;
    }
}

void HudCardFlip::Begin(const Cards& cards) {
    m_isRunning = true;
    m_toFront = cards.toFront;
    qvSprite& front = *cards.front;
    const Vector3 middle = front.GetCenter();
    m_card = front.Parent()->AddControl<qvSprite>();
    m_card->gameObject()->SetName("Flying Card");
    m_card->SetIsInteractive(false);
    m_card->SetAtlas(front.Atlas());
    m_card->SetSpriteName(front.SpriteName());
    m_card->SetSize(front.size);
    m_card->SetPivot(cards.side < 0 ? qvPivotPoint::TopRight : qvPivotPoint::TopLeft);
    m_card->SetRelativePosition(front.RelativePosition());
    m_start = m_card->transform()->Position();
    for (const Picture& shown : cards.pictures) {
        spkBaseSprite* picture = HudPicture::Add(m_card->transform(), shown.collection, shown.spriteId, shown.scale);
        HudPicture::Prepare(picture);
        picture->transform()->SetPosition(middle + shown.offset);
        HudPicture::SetSpent(picture, shown.isSpent);
        // Same order as cards.pictures, because Place pairs the two by index.
        m_pictures.push_back(picture);
    }
    ToggleDepth(cards.toFront);
}

void HudCardFlip::ToggleDepth(bool isBehind) {
    isBehind ? m_card->SendToBack() : m_card->BringToFront();
    for (spkBaseSprite* picture : m_pictures)
        HudPicture::SetPlace(picture, isBehind ? HudPicture::Place::BehindCards : HudPicture::Place::BeforeAll);
}

void HudCardFlip::Place(const Cards& cards, float t) {
    const float pixel = HudRow::Pixel() * m_card->PixelsToUnits(), step = kStep * cards.side * pixel;
    const float back = step * static_cast<float>(cards.countBehind), beyond = back + 2 * step;
    // With two cards behind, side 1 and a pixel of 1 unit, step is 2, back 4 and beyond 8: a
    // dropping card gets 0, 8, 4, and one that comes forward 4, 12, 0.
    const float across = cards.toFront ? back + OrvikMathCollege::DoubleLerp(0, beyond, -back, t)
                                       : OrvikMathCollege::DoubleLerp(0, beyond, back, t);
    const float up = OrvikMathCollege::DoubleLerpSmooth(0, cards.lift * pixel, 0, t);
    const float angle = OrvikMathCollege::DoubleLerp(0, cards.tilt, 0, cards.toFront ? Mathf::Clamp01(1.1f * t) : t);
    m_card->transform()->SetPosition(m_start + Vector3(across, up));
    m_card->transform()->SetLocalRotation(Quaternion::Euler(0, 0, angle));
    // When a card drops, the picture of the next one starts a step aside and slides into place.
    m_pictureShift = cards.toFront ? 0 : OrvikMathCollege::SmoothLerp(step, 0, t);
    for (size_t i = 0; i < m_pictures.size(); ++i)
        HudPicture::Fade(m_pictures[i], m_card->CalculateOpacity(), cards.pictures[i].isSpent);
}

// Runs from the destructor in Run, so the card may already be gone.
void HudCardFlip::End() {
    if (m_card) m_card->gameObject()->Destroy();
    m_card = nullptr;
    m_pictures.clear();
    m_pictureShift = 0;
    m_isRunning = false;
}
