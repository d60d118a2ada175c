/*
 * Plays clips on a small hierarchy and checks positions, a component's field and the events called
 * on the way. Clips are read from YAML by Load, Dragon supplies the objects that the tracks name,
 * and RunFrames moves time on. Clips are also sampled directly, without a player.
 */
#include "engine/anim/EngineAnimation.h"

#include <gtest/gtest.h>

#include "../TestMain.h"
#include "engine/content/Yaml.h"

namespace {
struct Portrait : Component {
    Color tint;
    bool isShown = false;
    std::string heard;
    // Appends, so the text shows which events came, how often and in which order.
    void Say(std::string text) { heard += text + " "; }
};
CLASS(Portrait, Component, tint, isShown);
// Events name their method as text, so Say has to be listed here.
METHODS(Portrait, Say);

Ref<AnimationClip> Load(const char* name, const char* yaml) {
    auto clip = New<AnimationClip>();
    clip->SetName(name);
    FieldReader reader("test");
    clip->GetClass().ReadFields(clip.Get(), ParseYaml(yaml, "test"), reader);
    // Has to follow the reading of the fields, since it works on what was read.
    clip->WhenLoaded();
    return clip;
}

// The head's x runs straight from 1 to 3, as the slope 4 is (3 - 1) / 0.5. Its y stays 2, and z
// has no keys and gives 0. Without a path a track means the object itself; the track to Missing
// finds no object and must do no harm.
constexpr const char* kSweep = R"(
tracks:
  - {path: Neck/Head, field: LocalPosition, curves: [{keys: [[0, 1, 4, 4], [0.5, 3, 4, 4]]}, {keys: [[0, 2]]}, {}]}
  - {component: Portrait, field: isShown, curves: [{keys: [[0, 1]]}]}
  - {path: Missing, field: LocalPosition, curves: [{}, {}, {}]}
events: [{time: 0, method: Say, text: begin}, {time: 0.5, method: Say, text: end}]
)";

struct Dragon {
    GameObject* object = GameObject::Create("Dragon");
    Transform* head =
        GameObject::Create("Head", GameObject::Create("Neck", object->transform())->transform())->transform();
    Portrait* portrait = object->AddComponent<Portrait>();
    EngineAnimation* animation = object->AddComponent<EngineAnimation>();
};
}  // namespace

TEST(EngineAnimationTest, PlaysOnceOrRoundAndRound) {
    Dragon dragon;
    EngineAnimation* animation = dragon.animation;
    // Both clips have the same content, so only the wrap mode makes them differ.
    animation->clips = {Load("Sweep", kSweep), Load("Nod", kSweep)};
    animation->clips[1]->wrapMode = ClipWrapMode::Loop;
    EXPECT_EQ(animation->GetClip("Sweep")->length, 0.5f);
    EXPECT_FALSE(animation->Play("Unknown"));

    EXPECT_TRUE(animation->Play("Sweep"));
    // 15 frames are 0.25 s at 60 a second: x = 1 + 4 * 0.25 = 2.
    RunFrames(15);
    EXPECT_TRUE(animation->IsPlaying("Sweep") && !animation->IsPlaying("Nod"));
    EXPECT_EQ(dragon.head->LocalPosition(), Vector3(2, 2));
    EXPECT_TRUE(dragon.portrait->isShown);
    EXPECT_EQ(dragon.portrait->heard, "begin ");
    // 31 frames in all pass the end at 0.5 s, and the last pose stays.
    RunFrames(16);
    EXPECT_FALSE(animation->IsPlaying());
    EXPECT_EQ(dragon.head->LocalPosition(), Vector3(3, 2));
    EXPECT_EQ(dragon.portrait->heard, "begin end ");

    animation->Play("Nod");
    // 0.75 s is one round and a half, so x is 2 again and begin is heard twice.
    RunFrames(45);
    EXPECT_EQ(dragon.head->LocalPosition(), Vector3(2, 2));
    EXPECT_EQ(dragon.portrait->heard, "begin end begin end begin ");
    // Five more frames would move x to about 2.33 if the clip went on.
    animation->culling = AnimationCulling::BasedOnRenderers;  // and nobody sees it
    RunFrames(5);
    EXPECT_EQ(dragon.head->LocalPosition(), Vector3(2, 2));
}

TEST(EngineAnimationTest, SamplesAnyHierarchyAtAnyTime) {
    Dragon dragon;
    Ref<AnimationClip> clip = Load("Sweep", kSweep);
    // A time far past the end gives the last pose.
    clip->Sample(dragon.object, 1000);
    EXPECT_EQ(dragon.head->LocalPosition(), Vector3(3, 2));
    clip->Sample(dragon.object, 0);
    EXPECT_EQ(dragon.head->LocalPosition(), Vector3(1, 2));

    ExpectError("Portrait has no field or property 'size'");
    // A colour needs one curve for each of its four channels, and the track below gives one.
    ExpectError("Portrait.tint takes 4 curves");
    Ref<AnimationClip> faulty = Load("Faulty", R"(
tracks: [{component: Portrait, field: size, curves: [{}]}, {component: Portrait, field: tint, curves: [{}]}])");
    faulty->Sample(dragon.object, 0);
}
