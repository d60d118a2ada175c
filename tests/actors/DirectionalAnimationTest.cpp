/*
 * Checks how a facing in degrees becomes the name of a clip, whether it is drawn mirrored, and the
 * angle its art faces. The first test compares the mirror indices of the direction types with
 * their art angles; the others build an animation with MakeAnimation and ask GetInfo. GetInfo can
 * remember what it answered, so the order of calls matters in the last two tests.
 */
#include "actors/DirectionalAnimation.h"

#include <gtest/gtest.h>

#include "core/OrvikMathCollege.h"

// Every direction that may be drawn as another one mirrored faces as far to the left as that one does to the right.
TEST(DirectionalAnimationTest, MirroredDirectionsAreOpposite) {
    // Takes the types from the enum's own list of values, so a new type is tested without a change
    // here.
    for (int value : EnumNamesOf<DirectionalAnimationDirectionType>().Values()) {
        auto animation = New<DirectionalAnimation>();
        animation->Type = static_cast<DirectionalAnimation::DirectionType>(value);
        for (int i = 0; i < animation->GetNumAnimations(); ++i) {
            std::optional<int> mirror = DirectionalAnimation::GetMirrorIndex(animation->Type, i);
            if (!mirror) continue;
            SCOPED_TRACE(ToText(animation->Type) + " " + DirectionalAnimation::GetSuffix(animation->Type, i));
            // Mirroring twice has to lead back to the direction itself.
            EXPECT_EQ(DirectionalAnimation::GetMirrorIndex(animation->Type, *mirror), i);
            // 180 - angle swaps left and right: 45 becomes 135. For -45 it gives 225 while the
            // partner may say -135, hence the clamping of both sides.
            EXPECT_EQ(OrvikMathCollege::ClampAngle360(180 - animation->GetArtAngle(i)),
                      OrvikMathCollege::ClampAngle360(animation->GetArtAngle(*mirror)));
        }
    }
}

using DirectionType = DirectionalAnimation::DirectionType;
using FlipType = DirectionalAnimation::FlipType;

// The type has to be set before the resize, because the number of directions depends on it. Flags
// that are not given get the default value, so a test lists them just up to the last one it needs.
static Ref<DirectionalAnimation> MakeAnimation(DirectionType type, std::vector<FlipType> flipped = {}) {
    auto animation = New<DirectionalAnimation>();
    animation->Type = type;
    animation->Prefix = "idle";
    animation->Flipped = std::move(flipped);
    animation->Flipped.resize(animation->GetNumAnimations());
    return animation;
}

TEST(DirectionalAnimationTest, FindsTheClipOfAFacing) {
    // The flags go by the index of the direction. In FourWay 200 degrees is front left, at an
    // index marked Mirror, so the clip of front right is drawn flipped and its own art angle, -45,
    // is returned.
    std::vector<FlipType> mirrored = {FlipType::None, FlipType::None, FlipType::Mirror, FlipType::Mirror};
    // Index 2 of EightWay is the right. As it is unused, a facing of 0 gets its neighbour, back
    // right.
    std::vector<FlipType> withGap = {FlipType::None, FlipType::None, FlipType::Unused};
    struct Case {
        DirectionType type;
        std::vector<FlipType> flipped;
        float angle;
        DirectionalAnimation::Info expected;
    };
    // For two ways, 90 still counts as right and -91 as left. For eight, -10 lies within the 22.5
    // degrees on either side of 0.
    for (const Case& c : {Case{DirectionType::Single, {}, 123, {"idle", false, -90}},
                          Case{DirectionType::TwoWayHorizontal, {}, 90, {"idle_right", false, 0}},
                          Case{DirectionType::TwoWayHorizontal, {}, -91, {"idle_left", false, 180}},
                          Case{DirectionType::FourWay, {}, 25, {"idle_back_right", false, 45}},
                          Case{DirectionType::FourWay, mirrored, 200, {"idle_front_right", true, -45}},
                          Case{DirectionType::EightWay, {}, -10, {"idle_right", false, 0}},
                          Case{DirectionType::EightWay, withGap, 0, {"idle_back_right", false, 45}}}) {
        SCOPED_TRACE(ToText(c.type) + Format(" {0}", c.angle));
        Ref<DirectionalAnimation> animation = MakeAnimation(c.type, c.flipped);
        const DirectionalAnimation::Info* info = animation->GetInfo(c.angle);
        EXPECT_EQ(info->name, c.expected.name);
        EXPECT_EQ(info->flipped, c.expected.flipped);
        EXPECT_EQ(info->artAngle, c.expected.artAngle);
    }
    // A type without directions has nothing to return, and the result is null.
    EXPECT_FALSE(MakeAnimation(DirectionType::None)->GetInfo(45.0f));
}

TEST(DirectionalAnimationTest, StaysWithADirectionALittleBeyondItsRange) {
    auto animation = MakeAnimation(DirectionType::TwoWayHorizontal);
    // The second argument makes GetInfo remember its answer. From the right, 92 is still right and
    // 93 is left; after that 88 stays left, although it would be right without a memory. The call
    // with 93 in between must leave the memory alone, or 92 would give left.
    EXPECT_EQ(animation->GetInfo(0.0f, true)->name, "idle_right");
    EXPECT_EQ(animation->GetInfo(93.0f)->name, "idle_left");  // only asked
    EXPECT_EQ(animation->GetInfo(92.0f, true)->name, "idle_right");
    EXPECT_EQ(animation->GetInfo(93.0f, true)->name, "idle_left");
    EXPECT_EQ(animation->GetInfo(88.0f, true)->name, "idle_left");
}

TEST(DirectionalAnimationTest, ShowsTheDirectionBetweenTwoEighthsForAMoment) {
    auto animation = MakeAnimation(DirectionType::SixteenWayTemp);
    EXPECT_EQ(animation->GetInfo(90.0f, true)->name, "idle_north");
    // From north to northwest the way leads over north-northwest, which is shown first. No frame
    // passes before the next call, so it holds even for a facing of 0.
    EXPECT_EQ(animation->GetInfo(135.0f)->name, "idle_north_northwest");
    EXPECT_EQ(animation->GetInfo(0.0f)->name, "idle_north_northwest");  // still
}
