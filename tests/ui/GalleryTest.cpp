/*
 * Loads the gallery scene, feeds it a script of input until the script has run out, and then
 * checks what state the controls and pages were left in.
 */
#include <gtest/gtest.h>

#include "../TestMain.h"
#include "engine/input/InputScript.h"
#include "engine/scene/Scene.h"
#include "engine/widgets/InputField.h"
#include "engine/widgets/ScrollList.h"
#include "engine/widgets/Slider.h"
#include "engine/widgets/Toggle.h"

TEST(GalleryTest, ItsControlsFollowMouseFingersAndPad) {
    Scenes::Load("gallery");
    RunFrames(2);
    InputScript script = InputScript::Open("tests/play/gallery.input");
    while (script.Advance()) RunFrames();

    // Lookups start at Pages and have to reach into inactive objects: Controls is switched off by
    // the end, yet the values of its children are still read.
    const Transform* pages = FindObject("Canvas/Pages")->transform();
    auto find = [pages](const char* path) { return pages->Find(path)->gameObject(); };
    EXPECT_EQ(find("Controls/Settings/Column/Lives Slider")->GetComponent<Slider>()->value, 5);
    EXPECT_TRUE(find("Controls/Settings/Column/Blood")->GetComponent<Toggle>()->isOn);
    EXPECT_EQ(find("Controls/Room/Column/Description")->GetComponent<InputField>()->text,
              "Two of us 两个人, <b>no rush</b>");
    EXPECT_TRUE(find("Controls/Room/Column/Friends")->GetComponent<Toggle>()->isOn);
    EXPECT_FALSE(find("Controls")->IsActive());
    EXPECT_GT(find("Players/List")->GetComponent<ScrollList>()->Offset().y, 400);
}
