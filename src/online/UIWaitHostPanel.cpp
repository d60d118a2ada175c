/*
 * Counts down the seconds it was opened with, or 20 if none were given, and closes itself at the
 * end.
 */
#include "online/UIWaitHostPanel.h"

#include "engine/widgets/Label.h"
#include "net/PlayerService.h"

CLASS(UIWaitHostPanel, UITurningWindow, tips, timeShow);

void UIWaitHostPanel::OnOpen(const UIWindowData& data) {
    UITurningWindow::OnOpen(data);
    constexpr float kUsually = 20;
    const std::optional<float> seconds = data.empty() ? std::nullopt : data[0].To<float>();
    time = seconds.value_or(kUsually);
    tips->SetText(PlayerService::Instnace()->TextAboutPartner("#T_NEW_WINDOW_TIPS_27"));
}

void UIWaitHostPanel::OnUpdate() {
    UITurningWindow::OnUpdate();
    // The countdown stands still while the window isn't turning.
    if (!m_IsTurning) return;
    time -= Time::UnscaledDeltaTime();
    // Rounded down, so 19.9 shows as 19.
    timeShow->SetText(std::to_string(static_cast<int>(std::floor(time))));
    if (time <= 0) Close();
}
