/*
 * Loads the kit scene, plays a recorded input script with one frame for each step, and then
 * compares the state of the controls. Only the end is checked, so a change to the script or the
 * scene can shift several of these values together.
 */
#include <gtest/gtest.h>

#include "../TestMain.h"
#include "engine/input/InputScript.h"
#include "engine/scene/Scene.h"
#include "guikit/qvDropdown.h"
#include "guikit/qvGUIManager.h"
#include "guikit/qvListbox.h"
#include "guikit/qvScrollPanel.h"
#include "guikit/qvSlider.h"
#include "guikit/qvTabContainer.h"
#include "guikit/qvTextbox.h"

TEST(KitSceneTest, ItsControlsFollowMouseFingersAndPad) {
    Scenes::Load("kit");
    RunFrames(2);
    // The path is relative, so the test has to run from the directory that holds tests.
    InputScript script = InputScript::Open("tests/play/kit.input");
    while (script.Advance()) RunFrames();
    EXPECT_EQ(qvGUIManager::ActiveControl()->Name(), "Row 10");
    const Transform* gui = FindObject("GUI")->transform();
    auto find = [gui](const char* name) { return gui->Find(name)->gameObject(); };
    EXPECT_NEAR(find("List")->GetComponent<qvScrollPanel>()->ScrollPosition().y, 210, 1);
    EXPECT_EQ(find("Pages")->GetComponent<qvTabContainer>()->SelectedIndex(), 1);
    EXPECT_EQ(find("Language")->GetComponent<qvDropdown>()->SelectedValue(), "日本語");
    EXPECT_EQ(find("Name")->GetComponent<qvTextbox>()->Text(), "Your name你好");
    EXPECT_EQ(find("Choices")->GetComponent<qvListbox>()->SelectedIndex(), 2);
    EXPECT_EQ(find("Volume")->GetComponent<qvSlider>()->Value(), 50);
}
