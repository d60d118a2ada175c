#include <gtest/gtest.h>

#include <set>

#include "../TestMain.h"
#include "core/IntVector2.h"
#include "engine/content/Pack.h"
#include "render/spkSpriteCollectionData.h"

namespace {
constexpr int kCut = 5;  // so many pixels side by side at a frame's edge are a body that goes on beyond it

// The longest row of solid pixels along one edge of what can be seen.
int LongestRow(Texture& texture, IntVector2 start, IntVector2 step, int count) {
    int longest = 0, row = 0;
    for (int i = 0; i < count; ++i) {
        row = texture.Pixel(start.x + i * step.x, start.y + i * step.y).a > 127 ? row + 1 : 0;
        longest = std::max(longest, row);
    }
    return longest;
}

// At the top and at both sides; below, everybody stands on the edge.
bool IsCutOff(const spkSpriteDefinition& sprite) {
    Texture* texture = sprite.material ? sprite.material->MainTexture() : nullptr;
    if (!texture || sprite.uvs.size() < 4) return false;
    const Bounds whole = sprite.GetUntrimmedBounds(), seen = sprite.GetBounds();
    const int width = Mathf::RoundToInt(seen.Size().x / sprite.texelSize.x);
    const int height = Mathf::RoundToInt(seen.Size().y / sprite.texelSize.y);
    const int left = Mathf::RoundToInt(sprite.uvs[2].x * static_cast<float>(texture->Width()));
    const int top = Mathf::RoundToInt(sprite.uvs[2].y * static_cast<float>(texture->Height())) - 1;
    const float near = sprite.texelSize.x / 2;
    return (whole.Max().y - seen.Max().y < near && LongestRow(*texture, {left, top}, {1, 0}, width) >= kCut) ||
           (seen.Min().x - whole.Min().x < near && LongestRow(*texture, {left, top}, {0, -1}, height) >= kCut) ||
           (whole.Max().x - seen.Max().x < near &&
            LongestRow(*texture, {left + width - 1, top}, {0, -1}, height) >= kCut);
}
}  // namespace

// Who is cut off needs more room in the script that draws him: see Canvas in tools/pictures.
TEST(WholeFiguresTest, NobodyIsCutOffByHisFrame) {
    // Cards and furniture are as large as their frames, and rays go on in the next one.
    const std::set<std::string> full = {"Characters/Cards", "Enemies/Cupboard", "Enemies/TowerBossIris",
                                        "Enemies/VivOdiShots", "Enemies/ZeziduravParts"};
    int count = 0;
    for (spkSpriteCollectionData* figure : Pack::Open("orvik_resources_001")->LoadEach<spkSpriteCollectionData>()) {
        const std::string& name = figure->spriteCollectionName;
        if (!name.starts_with("Enemies/") && !name.starts_with("Characters/")) continue;
        ++count;
        if (full.contains(name)) continue;
        std::string cut;
        for (const spkSpriteDefinition& picture : figure->spriteDefinitions)
            if (IsCutOff(picture)) cut += " " + picture.name;
        EXPECT_EQ(cut, "") << name;
    }
    EXPECT_GT(count, 200);
}
