/*
 * Builds and moves rows of GUI sprites that start at a panel, and places cards and names beside
 * each other. Sizes are the picture's pixels times the current tile scale, so a sprite is fitted
 * before its width is used to place it. Shift and Remove also go through GameUIRoot, whose motion
 * groups keep places of their own for the sprites.
 */
#include "ui/HudRow.h"

#include "guikit/qvAtlas.h"
#include "guikit/qvGUIManager.h"
#include "guikit/qvLabel.h"
#include "guikit/qvSprite.h"
#include "ui/GameUIRoot.h"
#include "view/Pixelator.h"

float HudRow::Pixel() { return Pixelator::HasInstance() ? Pixelator::Instance()->CurrentTileScale : 3; }

void HudRow::FitSize(qvSprite* sprite) {
    if (const qvAtlasItemInfo* picture = sprite->SpriteInfo()) sprite->SetSize(picture->sizeInPixels * Pixel());
}

qvSprite* HudRow::Add(qvControl* panel, qvSprite* prefab, bool isRightAligned, float distance) {
    // The copy becomes a sibling of the panel, so the panel's relative position can serve as its
    // starting point.
    GameObject* copy =
        GameObject::Instantiate(prefab->gameObject(), panel->transform()->Position(), {}, panel->transform()->Parent());
    copy->SetLayer(panel->gameObject()->Layer());
    auto* sprite = copy->GetComponent<qvSprite>();
    if (isRightAligned) sprite->SetAnchor(qvAnchorStyle::Top | qvAnchorStyle::Right);
    FitSize(sprite);
    sprite->SetIsInteractive(false);
    Vector3 place = panel->RelativePosition();
    place.x += isRightAligned ? -sprite->Width() : distance;
    sprite->SetRelativePosition(place);
    return sprite;
}

void HudRow::Remove(std::vector<Ref<qvSprite>>& row) {
    // The row must not be empty. The reference keeps hold of the sprite after it has left the row.
    Ref<qvSprite> last = row.back();
    row.pop_back();
    GameUIRoot::Instance()->RemoveControlFromMotionGroups(last);
    if (last) last->gameObject()->Destroy();
}

void HudRow::Shift(const std::vector<Ref<qvSprite>>& row, float distance) {
    GameUIRoot* root = GameUIRoot::Instance();
    for (qvSprite* sprite : row) {
        // Brought to its shown place first, so that the distance is added to that one. The group
        // then learns the new place, and the last call returns the sprite to where the HUD's
        // visibility wants it.
        root->TransitionTargetMotionGroup(sprite, true, false, true);
        sprite->SetRelativePosition(sprite->RelativePosition() + Vector3(distance, 0));
        root->UpdateControlMotionGroup(sprite);
        root->TransitionTargetMotionGroup(sprite, root->IsCoreUIVisible(), false, true);
    }
}

void HudRow::PutBehind(qvControl* card, bool toTheLeft) {
    const qvControl& front = *card->Parent();
    // Half the difference in height centres it: a card 40 high behind one of 60 stands at 10.
    card->SetRelativePosition({toTheLeft ? -card->Width() : front.Width(), (front.Height() - card->Height()) / 2, 0});
    if (auto* picture = As<qvSprite>(card); picture && toTheLeft) picture->SetFlip(qvSpriteFlip::FlipHorizontal);
}

void HudRow::PutNameBeside(qvControl& card, qvLabel& name) {
    constexpr float kGap = 9;
    const Vector2 place = card.GetAbsolutePosition();
    // The middle of the card decides: on a screen 1920 wide, a card at 100 with a width of 200 has
    // it at 200, so the name starts to its right, at 309.
    const bool isLeft = place.x + card.Width() / 2 < card.GetManager()->GetScreenSize().x / 2;
    name.SetRelativePosition({isLeft ? place.x + card.Width() + kGap : place.x - name.Width() - kGap,
                              place.y + (card.Height() - name.Height()) / 2});
}
