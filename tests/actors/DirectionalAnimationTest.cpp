#include "actors/DirectionalAnimation.h"

#include <gtest/gtest.h>

#include "core/OrvikMathCollege.h"

// Every direction that may be drawn as another one mirrored faces as far to the left as that one does to the right.
TEST(DirectionalAnimationTest, MirroredDirectionsAreOpposite) {
    for (int value : EnumNamesOf<DirectionalAnimationDirectionType>().Values()) {
        auto animation = New<DirectionalAnimation>();
        animation->Type = static_cast<DirectionalAnimation::DirectionType>(value);
        for (int i = 0; i < animation->GetNumAnimations(); ++i) {
            std::optional<int> mirror = DirectionalAnimation::GetMirrorIndex(animation->Type, i);
            if (!mirror) continue;
            SCOPED_TRACE(ToText(animation->Type) + " " + DirectionalAnimation::GetSuffix(animation->Type, i));
            EXPECT_EQ(DirectionalAnimation::GetMirrorIndex(animation->Type, *mirror), i);
            EXPECT_EQ(OrvikMathCollege::ClampAngle360(180 - animation->GetArtAngle(i)),
                      OrvikMathCollege::ClampAngle360(animation->GetArtAngle(*mirror)));
        }
    }
}
