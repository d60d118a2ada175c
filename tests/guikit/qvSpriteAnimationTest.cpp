/*
 * Checks an animation that shows the sprites of a clip by writing their names into a member of a
 * component. The first test plays a clip of four sprites with different loops and notes each
 * change of the name as one letter. The second sets frames by hand, without playing, and checks
 * which members can be written at all.
 */
#include "guikit/qvSpriteAnimation.h"

#include <gtest/gtest.h>

#include "TestGui.h"
#include "guikit/qvAnimationClip.h"
#include "guikit/qvSprite.h"

TEST(qvSpriteAnimationTest, ShowsItsFramesInTheOrderOfItsLoop) {
    struct Case {
        qvTweenLoopType loop;
        qvPlayDirection direction;
        std::string shown;  // within two lengths and a half
    };
    using enum qvTweenLoopType;
    // Ten steps fit into the time. PingPong shows the sprite at each turn twice, abcd dcba ab,
    // which reads as "abcdcbab" because repeats are not noted.
    for (const Case& c : std::vector<Case>{{Once, qvPlayDirection::Forward, "abcd"},
                                           {Once, qvPlayDirection::Reverse, "dcba"},
                                           {Loop, qvPlayDirection::Forward, "abcdabcdab"},
                                           {PingPong, qvPlayDirection::Forward, "abcdcbab"},
                                           {LoopSection, qvPlayDirection::Forward, "abcdcdcdcd"}}) {
        TestGui gui;
        for (const char* name : {"a", "b", "c", "d"})
            gui.atlas->items.push_back({.name = name, .region = {0, 0.8f, 0.2f, 0.2f}, .sizeInPixels = {20, 20}});
        auto* sprite = gui.Add<qvSprite>("Sprite", {0, 0}, {20, 20});
        auto* animation = sprite->gameObject()->AddComponent<qvSpriteAnimation>();
        Ref<qvAnimationClip> clip = New<qvAnimationClip>();
        clip->sprites = {"a", "b", "c", "d"};
        animation->clip = clip;
        animation->memberInfo.Component = sprite;
        animation->loopType = c.loop;
        animation->playDirection = c.direction;
        // Counted from zero, so after the first pass only "c" and "d" repeat.
        animation->LoopSectionFrameTarget = 2;
        RunFrames(1);

        animation->Play();
        // Read before any frame has run: Play must show its first sprite at once.
        std::string shown = sprite->SpriteName();
        for (int frame = 0; frame < 145; ++frame) {
            RunFrames(1);
            // The names have one letter, so the last character is the sprite noted last.
            if (sprite->SpriteName() != shown.substr(shown.size() - 1)) shown += sprite->SpriteName();
        }
        EXPECT_EQ(shown, c.shown) << ToText(c.loop);
        EXPECT_EQ(animation->IsPlaying(), c.loop != Once);
        // Each round builds a GUI of its own, so the manager of this one goes first.
        gui.manager->gameObject()->DestroyNow();
    }
}

TEST(qvSpriteAnimationTest, ResetsTheMemberThatItNames) {
    TestGui gui;
    auto* sprite = gui.Add<qvSprite>("Sprite", {0, 0}, {20, 20});
    auto* animation = GameObject::Create()->AddComponent<qvSpriteAnimation>();
    animation->clip = New<qvAnimationClip>();
    animation->clip->sprites = {"plain", "sliced"};
    animation->SetTarget({sprite, "SpriteName"});
    // Past the end of a clip with two sprites, so the last one is shown.
    animation->SetFrameExternal(9);
    EXPECT_EQ(sprite->SpriteName(), "sliced");
    animation->Reset();
    EXPECT_EQ(sprite->SpriteName(), "plain");
    EXPECT_THROW(qvSpriteAnimation::SetProperty(nullptr, "SpriteName", "plain"), std::invalid_argument);
    EXPECT_THROW(qvSpriteAnimation::SetProperty(sprite, "nothing", "plain"), std::invalid_argument);
    // Click exists, but it is an event and cannot take a sprite's name.
    EXPECT_THROW(qvSpriteAnimation::SetProperty(sprite, "Click", "plain"), std::invalid_argument);
}
