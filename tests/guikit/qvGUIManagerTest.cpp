/*
 * Checks the stack of modal controls, the batching of controls into draw calls, hit testing and
 * the movement of the focus. The drawing and hit tests build a small tree of controls in a TestGui
 * and run some frames before they look, since the manager lays out and draws as frames pass. The
 * modal stack and the active control are static, so they outlast a single gui, and a test that
 * pushes a modal control has to pop it again.
 */
#include "guikit/qvGUIManager.h"

#include <gtest/gtest.h>

#include "TestGui.h"
#include "engine/gfx/Mesh.h"
#include "engine/gfx/MeshRenderer.h"
#include "engine/input/KeyCode.h"
#include "guikit/qvPanel.h"
#include "guikit/qvRenderGroup.h"
#include "guikit/qvSprite.h"

TEST(qvGUIManagerTest, TheLatestModalControlCounts) {
    std::vector<qvControl*> controls, popped;
    for (int i = 0; i < 4; ++i) controls.push_back(GameObject::Create("Control")->AddComponent<qvSprite>());
    for (qvControl* control : controls)
        qvGUIManager::PushModal(control, [&](qvControl* closed) { popped.push_back(closed); });
    EXPECT_TRUE(qvGUIManager::PeekModal(controls[3]));
    EXPECT_TRUE(qvGUIManager::ModalStackContainsControl(controls[0]));

    // PopModal calls the callback of the control it removes; the calls of PopModalToControl below
    // don't, so popped keeps a single entry.
    qvGUIManager::PopModal();
    EXPECT_EQ(popped, std::vector{controls[3]});
    // This removes control 2 and leaves control 1 on top. With true, as in the next call, the
    // named control goes as well.
    qvGUIManager::PopModalToControl(controls[1]);
    EXPECT_EQ(qvGUIManager::GetModalControl(), controls[1]);
    qvGUIManager::PopModalToControl(controls[1], true);
    EXPECT_EQ(qvGUIManager::GetModalControl(), controls[0]);
    // Control 3 is no longer on the stack, so the search for it empties the whole stack.
    qvGUIManager::PopModalToControl(controls[3]);
    EXPECT_EQ(qvGUIManager::GetModalControl(), nullptr);
    EXPECT_EQ(popped.size(), 1u);
    EXPECT_FALSE(qvGUIManager::PeekModal(nullptr));
    ExpectError("Modal stack is empty");
    qvGUIManager::PopModal();
}

TEST(qvGUIManagerTest, DrawsWhatHasChanged) {
    TestGui gui;
    auto otherAtlas = New<qvAtlas>();
    // A copied material is a different one, so sprites of the two atlases can't share a draw call.
    otherAtlas->material = gui.atlas->material->Copy();
    otherAtlas->items = gui.atlas->items;
    auto* first = gui.Add<qvSprite>("First", {0, 0}, {20, 20});
    auto* other = gui.Add<qvSprite>("Other", {0, 0}, {20, 20});
    auto* last = gui.Add<qvSprite>("Last", {0, 0}, {20, 20});
    for (qvSprite* sprite : {first, other, last}) sprite->SetSpriteName("plain");
    other->SetAtlas(otherAtlas);
    RunFrames(3);
    EXPECT_EQ(gui.manager->TotalDrawCalls(), 3);  // the order is kept
    const std::vector<Ref<Material>>& materials = gui.manager->MeshRenderer()->sharedMaterials;
    ASSERT_EQ(materials.size(), 3u);
    for (int i = 0; i < 3; ++i) EXPECT_EQ(materials[i]->RenderQueue(), 3000 + i);
    // First and Last use one atlas but need different places in the queue, so each gets its own
    // material instance.
    EXPECT_NE(materials[0], materials[2]);

    int frames = gui.manager->FramesRendered();
    // Nothing has changed, so these frames must not be drawn anew.
    RunFrames(3);
    EXPECT_EQ(gui.manager->FramesRendered(), frames);
    gui.manager->SuspendRendering();
    gui.manager->mergeMaterials = true;
    // This is too faint to be drawn. The change waits while rendering is suspended; afterwards
    // First and Other remain, with one call each.
    last->SetOpacity(0.0005f);
    RunFrames(2);
    EXPECT_EQ(gui.manager->TotalDrawCalls(), 3);
    gui.manager->ResumeRendering();
    RunFrames();
    EXPECT_EQ(gui.manager->TotalDrawCalls(), 2);
    first->Hide();
    other->Hide();
    RunFrames();
    EXPECT_EQ(gui.manager->TotalDrawCalls(), 0);
}

TEST(qvGUIManagerTest, GroupsKeepTheirPicture) {
    TestGui gui;
    auto* map = gui.Add<qvPanel>("Map", {0, 0}, {100, 100});
    gui.Add<qvSprite>("Room", {0, 0}, {20, 20}, map)->SetSpriteName("plain");
    auto* elsewhere = gui.Add<qvSprite>("Elsewhere", {200, 0}, {20, 20});
    elsewhere->SetSpriteName("plain");
    map->gameObject()->AddComponent<qvRenderGroup>();
    RunFrames(3);
    EXPECT_EQ(gui.manager->TotalDrawCalls(), 1);
    auto* renderer = map->GetComponent<MeshRenderer>();
    // The group has a mesh of its own with the single quad of Room; the manager's one draw call is
    // for Elsewhere.
    EXPECT_EQ(renderer->mesh->Vertices().size(), 4u);
    ASSERT_EQ(renderer->sharedMaterials.size(), 1u);
    EXPECT_EQ(renderer->sharedMaterials[0]->RenderQueue(), 3002);
    EXPECT_EQ(gui.manager->ControlsRendered().size(), 3u);
}

TEST(qvGUIManagerTest, TheUppermostControlIsHit) {
    TestGui gui;
    auto* below = gui.Add<qvPanel>("Below", {0, 0}, {200, 200});
    auto* window = gui.Add<qvPanel>("Window", {50, 50}, {50, 50});
    // Its place counts from the window, so it covers x from 70 to 130 and reaches 30 beyond the
    // window's right edge at 100.
    auto* button = gui.Add<qvSprite>("Button", {20, 0}, {60, 50}, window);
    RunFrames(2);
    // Places are given from the top here, but the screen counts y from the bottom of its 720
    // pixels.
    auto hit = [&](float x, float y) { return qvGUIManager::HitTestAll({x, 720 - y}); };
    EXPECT_EQ(hit(10, 10), below);
    EXPECT_EQ(hit(60, 60), window);
    EXPECT_EQ(hit(110, 60), button);
    EXPECT_EQ(hit(300, 60), nullptr);

    window->SetClipChildren(true);
    // The part of the button outside the window is now cut off for hits too, so the panel behind
    // answers.
    EXPECT_EQ(hit(110, 60), below);
    EXPECT_EQ(hit(80, 60), button);
    button->Disable();
    EXPECT_EQ(hit(80, 60), window);
    qvGUIManager::PushModal(window);
    // While the window is modal, controls outside its branch can't be hit.
    EXPECT_EQ(hit(10, 10), nullptr);
    EXPECT_EQ(hit(60, 60), window);
    qvGUIManager::PopModal();
}

namespace {
std::string s_focusSteps;
void NoteEnter(qvControl* control, qvFocusEventArgs*) { s_focusSteps += "+" + control->Name(); }
void NoteLeave(qvControl* control, qvFocusEventArgs*) { s_focusSteps += "-" + control->Name(); }
}  // namespace

TEST(qvGUIManagerTest, TheFocusMovesAlongTheBranches) {
    TestGui gui;
    s_focusSteps.clear();
    auto* panel = gui.Add<qvPanel>("P", {0, 0}, {100, 100});
    auto* a = gui.Add<qvPanel>("a", {0, 0}, {10, 10}, panel);
    auto* b = gui.Add<qvPanel>("b", {0, 0}, {10, 10}, panel);
    for (qvControl* control : {panel, a, b}) {
        control->SetCanFocus(true);
        // A negative index keeps the panel out of the tab order; a and b share an index and follow
        // one another.
        control->SetTabIndex(control == panel ? -1 : 1);
        control->EnterFocus.Add<&NoteEnter>();
        control->LeaveFocus.Add<&NoteLeave>();
    }
    RunFrames(2);
    a->Focus();
    EXPECT_EQ(std::exchange(s_focusSteps, {}), "+a+P");
    auto tab = New<qvKeyEventArgs>(a, KeyCode::Tab, false, false, false);
    a->OnKeyDown(tab);
    EXPECT_TRUE(tab->Used);
    EXPECT_TRUE(b->HasFocus() && panel->ContainsFocus());
    // The panel holds both the old and the new control, so it hears neither a leave nor an enter.
    EXPECT_EQ(std::exchange(s_focusSteps, {}), "-a+b");
    panel->Hide();
    EXPECT_EQ(qvGUIManager::ActiveControl(), nullptr);
}
