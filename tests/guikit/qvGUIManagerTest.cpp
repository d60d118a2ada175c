#include "guikit/qvGUIManager.h"

#include <gtest/gtest.h>

#include "../TestMain.h"
#include "guikit/qvPanel.h"

TEST(qvGUIManagerTest, TheLatestModalControlCounts) {
    std::vector<qvControl*> controls, popped;
    for (int i = 0; i < 4; ++i) controls.push_back(GameObject::Create("Control")->AddComponent<qvPanel>());
    for (qvControl* control : controls)
        qvGUIManager::PushModal(control, [&](qvControl* closed) { popped.push_back(closed); });
    EXPECT_TRUE(qvGUIManager::PeekModal(controls[3]));
    EXPECT_TRUE(qvGUIManager::ModalStackContainsControl(controls[0]));

    qvGUIManager::PopModal();
    EXPECT_EQ(popped, std::vector{controls[3]});
    qvGUIManager::PopModalToControl(controls[1]);
    EXPECT_EQ(qvGUIManager::GetModalControl(), controls[1]);
    qvGUIManager::PopModalToControl(controls[1], true);
    EXPECT_EQ(qvGUIManager::GetModalControl(), controls[0]);
    qvGUIManager::PopModalToControl(controls[3]);
    EXPECT_EQ(qvGUIManager::GetModalControl(), nullptr);
    EXPECT_EQ(popped.size(), 1u);
    EXPECT_FALSE(qvGUIManager::PeekModal(nullptr));
    ExpectError("Modal stack is empty");
    qvGUIManager::PopModal();
}
