/*
 * Loads the shaders of the content folder by name and draws with their passes, which makes the
 * driver compile them, then checks how a shader builds on another one. Failures of the driver
 * reach the test through the log and not through a returned value, so the display has to be open
 * and a target set before anything is drawn.
 */
#include "engine/gfx/Shader.h"

#include <gtest/gtest.h>

#include <filesystem>

#include "../../TestMain.h"
#include "engine/gfx/Device.h"
#include "engine/gfx/Display.h"

// Errors of the driver are in the log, on which the test fails.
TEST(ShaderTest, AllOfTheContentCompile) {
    Display::Open({.kind = DisplayKind::Offscreen});
    Device::Current().SetTarget(RenderTarget::Screen(), {});
    const std::filesystem::path folder = "content/orvik_resources_001";
    int count = 0;
    for (const auto& file : std::filesystem::recursive_directory_iterator(folder)) {
        if (file.path().extension() != ".shader") continue;
        // The name is the path within the folder without its ending: sub/Glow.shader is looked up
        // as sub/Glow.
        std::string name = file.path().lexically_relative(folder).replace_extension().string();
        Shader* shader = Shader::Find(name);
        // The pointer is used right below, so the test can't go on without it.
        ASSERT_TRUE(shader) << name;
        EXPECT_EQ(shader->Name(), name);
        EXPECT_FALSE(shader->passes.empty()) << name;
        Ref<Material> material = New<Material>(shader);
        // Code behind a keyword is compiled only if the keyword is on, so each shader is drawn
        // once with none and once with all of its keywords together.
        for (const auto& keywords : {std::vector<std::string>(), shader->keywords}) {
            material->keywords = keywords;
            for (size_t pass = 0; pass < shader->passes.size(); ++pass)
                Device::Current().Draw({.shader = shader, .material = material}, static_cast<int>(pass));
        }
        ++count;
    }
    // Guards against a folder that is nearly empty, with which the loop would pass without testing
    // much.
    EXPECT_GT(count, 50);
    Display::Close();
}

TEST(ShaderTest, BeginsAsAnother) {
    Shader* base = Shader::Find("Engine/Sprite");
    Ref<Shader> shader = Shader::FromText("{from: Engine/Sprite, queue: 10, properties: {_Fade: 2}}", "Test.shader");
    EXPECT_EQ(shader->queue, 10);
    EXPECT_EQ(shader->passes.size(), base->passes.size());
    EXPECT_TRUE(shader->Defaults().Find("_Color"));
    EXPECT_TRUE(shader->Defaults().Find("_Fade"));
    // The new shader has a property list of its own; an addition that reached the base would
    // change everything drawn with it.
    EXPECT_FALSE(base->Defaults().Find("_Fade"));
    EXPECT_THROW(Shader::FromText("from: No/Such", "Test.shader"), DataError);
}
