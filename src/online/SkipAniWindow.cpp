#include "online/SkipAniWindow.h"

#include "engine/widgets/Button.h"
#include "engine/widgets/Selection.h"

CLASS(SkipAniData, Object);
CLASS(SkipAniWindow, UIWindowBase, skipBtn);

void SkipAniWindow::OnStart() { skipBtn->OnClick.Add<&SkipAniWindow::SkipBtn_OnClick>(this); }

void SkipAniWindow::OnOpen(const UIWindowData& data) {
    UIWindowBase::OnOpen(data);
    m_data = data.empty() ? nullptr : As<SkipAniData>(data[0].GetObject());
}

void SkipAniWindow::OnFocus() { Selection::Select(skipBtn); }

void SkipAniWindow::SkipBtn_OnClick() {
    if (m_data && m_data->Skip) m_data->Skip();
}
