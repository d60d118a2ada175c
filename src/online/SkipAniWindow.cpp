#include "online/SkipAniWindow.h"

#include "engine/widgets/Button.h"
#include "engine/widgets/Selection.h"

CLASS(SkipAniWindow, UIWindowBase, skipBtn);

void SkipAniWindow::OnStart() { skipBtn->OnClick.Add<&SkipAniWindow::SkipBtn_OnClick>(this); }

void SkipAniWindow::OnOpen(const UIWindowData& data) {
    UIWindowBase::OnOpen(data);
    const auto* callBack = data.empty() ? nullptr : data[0].Get<std::function<void()>>();
    skipBtnCallBack = callBack ? *callBack : nullptr;
}

void SkipAniWindow::OnFocus() { Selection::Select(skipBtn); }

void SkipAniWindow::SkipBtn_OnClick() {
    if (skipBtnCallBack) skipBtnCallBack();
}
