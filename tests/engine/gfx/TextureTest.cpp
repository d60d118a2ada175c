/*
 * Sends pixels through a PNG and through the graphics device and expects them back unchanged, also
 * after a single pixel was edited, after drawing was paused and after the device was replaced.
 * Pictures that can't be read must name their file in the error.
 */
#include "engine/gfx/Texture.h"

#include <gtest/gtest.h>

#include "../../TestMain.h"
#include "engine/gfx/Display.h"
#include "engine/gfx/Graphics.h"

TEST(TextureTest, KeepsItsPixelsThroughPngAndDevice) {
    std::vector<Color32> pixels;
    // The channels differ from pixel to pixel and from one another, so swapped channels, mirrored
    // rows or a lost alpha would show.
    for (int i = 0; i < 12; ++i) pixels.emplace_back(i * 20, 255 - i, i, 100 + i);
    Ref<Texture> texture = New<Texture>(3, 4, pixels);
    std::string png = texture->ToPng();
    EXPECT_EQ(Texture::FromImage(png, "Copy.png")->Pixels(), pixels);

    Display::Open({.kind = DisplayKind::Offscreen});
    Ref<RenderTarget> target = RenderTarget::Take(3, 4);
    Graphics::Copy(texture, target);
    EXPECT_EQ(target->Pixels(), pixels);
    // Only what was changed is sent again.
    pixels[7] = {1, 2, 3, 4};
    // Column 1 of row 2 is index 2 * 3 + 1 = 7.
    texture->SetPixel(1, 2, pixels[7]);
    Graphics::Copy(texture, target);
    EXPECT_EQ(target->Pixels(), pixels);

    // Nothing is drawn for a while.
    Display::SetDrawing(false);
    Display::SetDrawing(true);
    EXPECT_TRUE(target->HasContent());
    EXPECT_EQ(target->Pixels(), pixels);

    // Phones take the device away; the game goes on with a new one.
    EXPECT_TRUE(target->HasContent());
    Display::Open({.kind = DisplayKind::Offscreen});
    EXPECT_FALSE(target->HasContent());
    // The new device starts without the target's content, but the texture still has its pixels and
    // can be sent again.
    Graphics::Copy(texture, target);
    EXPECT_EQ(target->Pixels(), pixels);
    Display::Close();
}

TEST(TextureTest, NamesTheFileOfABadPicture) {
    std::string png = New<Texture>(40, 40, Color32(1, 2, 3))->ToPng();
    // Nothing at all, something that is no picture, and a picture that breaks off halfway.
    for (const std::string& bytes : {std::string(), std::string("text"), png.substr(0, png.size() / 2)}) {
        try {
            Texture::FromImage(bytes, "Bad.png");
            ADD_FAILURE() << bytes.size() << " bytes were taken for a picture";
        } catch (const DataError& error) {
            EXPECT_TRUE(error.text.starts_with("Bad.png: ")) << error.text;
        }
    }
    ExpectError("pixels that don't fit");
    // A block of 2 by 2 that begins at (1, 1) would end at 3, beyond the texture's 2. This is
    // logged and not thrown.
    New<Texture>(2, 2)->SetPixels(1, 1, 2, 2, std::array<Color32, 4>());
}
