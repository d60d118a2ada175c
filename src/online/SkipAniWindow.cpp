/*
 * Shows a skip button that runs the callback passed in on opening, and lets any press do the same
 * if a hint came with it.
 */
#include "online/SkipAniWindow.h"

#include "engine/widgets/Button.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Selection.h"
#include "input/Presses.h"

CLASS(SkipAniWindow, UIWindowBase, skipBtn, hint);

void SkipAniWindow::OnStart() { skipBtn->OnClick.Add<&SkipAniWindow::SkipBtn_OnClick>(this); }

void SkipAniWindow::OnOpen(const UIWindowData& data) {
    UIWindowBase::OnOpen(data);
    const auto* callBack = data.empty() ? nullptr : data[0].Get<std::function<void()>>();
    skipBtnCallBack = callBack ? *callBack : nullptr;
    const auto* line = data.size() < 2 ? nullptr : data[1].Get<std::string>();
    // Set on each opening, so no earlier line stays; OnUpdate takes an empty hint to mean that
    // only the button counts.
    hint->SetText(line ? *line : "");
}

void SkipAniWindow::OnFocus() { Selection::Select(skipBtn); }

void SkipAniWindow::OnUpdate() {
    if (!hint->text.empty() && Presses::OfAll(OverlayPlace::Menu).HasAnything()) SkipBtn_OnClick();
}

void SkipAniWindow::SkipBtn_OnClick() {
    if (skipBtnCallBack) skipBtnCallBack();
}
