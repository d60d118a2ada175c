/*
 * Checks how far away an interactable says it is, measured from its sprite, and which outline that
 * sprite gets as someone comes and goes. Lever answers the two questions, reach and black outline,
 * from plain flags, so the test can change either answer between calls.
 */
#include "items/UsualInteractable.h"

#include <gtest/gtest.h>

#include "../TestMain.h"
#include "../render/SpriteKit.h"
#include "core/OrvikBehaviour.h"
#include "render/SpriteOutlineManager.h"

namespace {
class Lever : public OrvikBehaviour, public UsualInteractable {
public:
    bool isStuck = false, isTreasure = false;
    void Interact(PlayerController*) override {}

private:
    bool IsInReach() const override { return !isStuck; }
    bool HasBlackOutline() const override { return isTreasure; }
};
CLASS(Lever, OrvikBehaviour);
}  // namespace

TEST(UsualInteractableTest, IsAsNearAsItsPictureAndOutlinedForWhoIsThere) {
    spkSprite* sprite = AddSprite(MakeCollection(1), {4, 2});
    auto* lever = sprite->gameObject()->AddComponent<Lever>();
    EXPECT_NEAR(lever->GetDistanceToPoint(sprite->WorldTopCenter() + Vector2(0, 3)), 3, 1e-4f);
    lever->isStuck = true;
    // Out of reach means very far: even the sprite's own centre is then at least 1000 away.
    EXPECT_GE(lever->GetDistanceToPoint(sprite->WorldCenter()), 1000);

    auto colorOfOutline = [&] { return SpriteOutlineManager::GetOutlineMaterial(sprite)->GetColor("_OverrideColor"); };
    lever->OnEnteredRange(nullptr);
    EXPECT_EQ(colorOfOutline(), Color::White());
    lever->isTreasure = true;
    lever->OnExitRange(nullptr);
    EXPECT_EQ(colorOfOutline(), Color::Black());
    lever->isTreasure = false;
    lever->OnExitRange(nullptr);
    RunFrames();
    EXPECT_FALSE(SpriteOutlineManager::HasOutline(sprite));

    // Nothing is compared here; the call only has to return although there is no sprite to
    // outline.
    GameObject::Create()->AddComponent<Lever>()->OnEnteredRange(nullptr);  // without a picture
}
