/*
 * Runs the components that fade, hide, drive, wiggle, turn or pick sprites, and compares the state
 * after a counted number of frames. The fixture gives each test a sprite with three pictures and
 * an animator with two clips. The counts rest on 60 frames a second, so a clip of three pictures
 * at 10 a second lasts 18 frames.
 */
#include <gtest/gtest.h>

#include "../TestMain.h"
#include "SpriteKit.h"
#include "core/TimeInvariantBehaviour.h"
#include "engine/gfx/Mesh.h"
#include "engine/gfx/MeshRenderer.h"
#include "items/SquishyBounceWiggler.h"
#include "render/RandomizeSprite.h"
#include "render/SimpleSpriteRotator.h"
#include "render/SpriteAnimatorHelpers.h"
#include "render/SpriteOutlineManager.h"
#include "world/SpawnManager.h"
#include "world/effects/SpriteAnimatorKiller.h"

namespace {
// The fields are initialised in the order they are declared, and each needs the one before it: the
// sprite takes the collection, and the animator sits on the sprite's object. The collection must
// therefore stay first.
class SpriteComponentsTest : public testing::Test {
protected:
    Ref<spkSpriteCollectionData> collection = MakeCollection(3);
    spkSprite* sprite = AddSprite(collection);
    spkSpriteAnimator* animator = AddAnimator(sprite);

    SpriteComponentsTest() { GameObject::Create("Clock")->AddComponent<EarlyUpdater>(); }
    spkSpriteAnimator* AddAnimator(const spkSprite* target) const {
        using WrapMode = spkSpriteAnimationClip::WrapMode;
        auto* added = target->gameObject()->AddComponent<spkSpriteAnimator>();
        added->library = New<spkSpriteAnimation>();
        added->library->clips = {MakeClip(collection, WrapMode::Once), MakeClip(collection, WrapMode::Loop)};
        return added;
    }
    const std::vector<Vertex>& Vertices() const { return sprite->GetComponent<MeshRenderer>()->mesh->Vertices(); }
};
}  // namespace

// The effect plays its clip for 18 frames, waits 1 s or 60 frames, and then fades over 0.5 s or 30
// frames. After 18 frames of fading its alpha is 1 - 18 / 30 = 0.4, and 15 more take it past the
// end.
TEST_F(SpriteComponentsTest, KillerFadesTheEffectAndGivesItBack) {
    GameObject::Create()->AddComponent<SpawnManager>();
    auto* killer = sprite->gameObject()->AddComponent<SpriteAnimatorKiller>();
    killer->delayDestructionTime = 1;
    killer->fadeTime = 0.5f;
    animator->playAutomatically = true;
    sprite->gameObject()->SetActive(false);
    GameObject* effect = SpawnManager::SpawnVFX(sprite->gameObject());
    const auto* shown = effect->GetComponent<spkSprite>();
    for (int life = 0; life < 2; ++life) {
        EXPECT_EQ(shown->color().a, 1);
        RunFrames(18 + 60 + 18);
        EXPECT_NEAR(shown->color().a, 0.4f, 0.05f);
        RunFrames(15);
        EXPECT_FALSE(effect->IsActive());
        // Spawning again must return the same object, which is why the pointers from before the
        // loop still serve in the second life. That round shows that the alpha is restored as
        // well.
        EXPECT_EQ(SpawnManager::SpawnVFX(sprite->gameObject()), effect);
    }
}

TEST_F(SpriteComponentsTest, KillerMayOnlyHideTheEffect) {
    auto* killer = sprite->gameObject()->AddComponent<SpriteAnimatorKiller>();
    GameObject* glow = GameObject::Create("Glow", sprite->gameObject()->transform());
    killer->onlyDisable = true;
    killer->childObjectToDisable = {glow};
    animator->Play("Once");
    RunFrames(20);
    EXPECT_FALSE(sprite->GetComponent<MeshRenderer>()->IsEnabled());
    EXPECT_FALSE(glow->IsActive());
    // Restart has to undo the hiding and play the clip again without a frame in between.
    killer->Restart();
    EXPECT_TRUE(sprite->GetComponent<MeshRenderer>()->IsEnabled());
    EXPECT_TRUE(glow->IsActive());
    EXPECT_TRUE(animator->IsPlaying("Once"));
}

// The changer picks the clip, the stopper ends it and the follower, which has no animator, copies
// the picture. After 0.15 s at 10 pictures a second the clip is at 1.5, so picture 1 stays. If it
// ran on, it would be back at picture 0 after these 22 frames.
TEST_F(SpriteComponentsTest, OthersDriveTheAnimation) {
    spkSprite* follower = AddSprite(MakeCollection(3));
    follower->gameObject()->AddComponent<SpriteAnimatorSync>()->otherSprite = sprite;
    auto* changer = sprite->gameObject()->AddComponent<SpriteAnimatorChanger>();
    changer->newAnimation = "Loop";
    sprite->gameObject()->AddComponent<SpriteAnimatorStopper>()->duration = 0.15f;
    RunFrames(2);
    EXPECT_TRUE(animator->IsPlaying("Loop"));
    RunFrames(20);
    EXPECT_FALSE(animator->Playing());
    EXPECT_EQ(sprite->spriteId(), 1);
    EXPECT_EQ(follower->spriteId(), 1);
}

TEST_F(SpriteComponentsTest, WigglerSqueezesByTwoPixels) {
    // This form makes four outline sprites, where the plain call makes one; the test reads the
    // second of them below.
    SpriteOutlineManager::AddOutlineToSprite<spkSprite>(sprite, Color::Red());
    auto* wiggler = sprite->gameObject()->AddComponent<SquishyBounceWiggler>();
    sprite->gameObject()->transform()->SetPosition({0.01f, 0.1f});
    RunFrames(30);
    // The position snaps to sixteenths of a unit: 0.01 becomes 0, and 0.1 * 16 = 1.6 becomes 2 /
    // 16 = 0.125. The depth takes the value of y.
    EXPECT_EQ(sprite->gameObject()->transform()->Position(), Vector3(0, 0.125f, 0.125f));
    EXPECT_EQ(sprite->gameObject()->Layer(), Layers::Unpixelated);
    auto boxOf = [this] {
        return std::pair(Vector2(Vertices()[0].position) * 16, Vector2(Vertices()[3].position) * 16);
    };
    EXPECT_EQ(boxOf(), std::pair(Vector2(-8, 0), Vector2(8, 16)));
    RunFrames(22);
    // At rest the box is 16 by 16 pixels. Here it is 11 + 3 = 14 high at full width, and six
    // frames later 8 + 6 = 14 wide at full height.
    EXPECT_EQ(boxOf(), std::pair(Vector2(-8, -3), Vector2(8, 11)));
    RunFrames(6);
    EXPECT_EQ(boxOf(), std::pair(Vector2(-6, 1), Vector2(8, 17)));
    Vector2 outline = SpriteOutlineManager::GetOutlineSprites(sprite)[1]->gameObject()->transform()->LocalPosition();
    // The factor 0.875 is 14 / 16, the share of the width that is left in this pose.
    EXPECT_EQ(outline * 16, Vector2(2 * 0.875f, 1));

    wiggler->SetWiggleHold(true);
    // Holding restores the resting shape at once, before another frame runs, and must keep it for
    // longer than the 58 frames that led to the last pose.
    EXPECT_EQ(boxOf(), std::pair(Vector2(-8, 0), Vector2(8, 16)));
    RunFrames(90);
    EXPECT_EQ(boxOf(), std::pair(Vector2(-8, 0), Vector2(8, 16)));
}

TEST_F(SpriteComponentsTest, RotatorTurnsAboutTheCentre) {
    auto* rotator = sprite->gameObject()->AddComponent<SimpleSpriteRotator>();
    rotator->angularVelocity = 90;
    Vector2 center = sprite->WorldCenter();
    // One frame turns the sprite by 90 / 60 = 1.5 degrees, so the tolerance of 2 below allows for
    // one frame more or less.
    RunFrames(61);
    EXPECT_NEAR(sprite->gameObject()->transform()->EulerAngles().z, 90, 2);
    // The sprite's origin is the middle of its lower edge. Turning about that would carry the
    // centre away, so the object has to move while it turns.
    EXPECT_NEAR((sprite->WorldCenter() - center).Magnitude(), 0, 0.001f);
}

TEST_F(SpriteComponentsTest, RandomizerTakesTurns) {
    std::string shown;
    for (int i = 0; i < 4; ++i) {
        spkSprite* one = AddSprite(collection);
        auto* randomizer = one->gameObject()->AddComponent<RandomizeSprite>();
        randomizer->spriteNames = {"0", "1", "2"};
        randomizer->UseStaticIndex = true;
        // The frame lets this component choose before the next one exists. They share one index,
        // so the fourth sprite starts over at the first name.
        RunFrames();
        shown += Format("{0}", one->spriteId());
    }
    EXPECT_EQ(shown, "0120");
}
