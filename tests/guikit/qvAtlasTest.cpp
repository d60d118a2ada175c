/*
 * Looks up atlas items by name, before and after another atlas stands in for the first.
 */
#include "guikit/qvAtlas.h"

#include <gtest/gtest.h>

TEST(qvAtlasTest, AReplacementAnswers) {
    auto atlas = New<qvAtlas>(), other = New<qvAtlas>();
    atlas->items = {{.name = "heart", .sizeInPixels = {9, 8}}, {.name = "heart", .sizeInPixels = {7, 7}}};
    other->items = {{.name = "key"}};
    ASSERT_TRUE(atlas->Item("heart"));
    EXPECT_EQ(atlas->Item("heart")->sizeInPixels, Vector2(7, 7));  // the last one of a name
    EXPECT_EQ(atlas->Item(""), nullptr);

    atlas->SetReplacement(other);
    // The replacement answers alone: names found only in the first atlas are gone.
    EXPECT_EQ(atlas->Item("heart"), nullptr);
    EXPECT_EQ(atlas->Item("key"), &other->items[0]);
}
