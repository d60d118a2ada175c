/*
 * Looks its text up once, when the window opens, and sets the transparency each frame. Hiding by
 * alpha leaves the window open, so the line comes back by itself after the pause.
 */
#include "app/UIShowTips.h"

#include "engine/widgets/CanvasGroup.h"
#include "engine/widgets/Label.h"
#include "net/PlayerService.h"
#include "run/GameManager.h"

CLASS(UIShowTips, UIWindowBase, canvas, m_TextTip);

void UIShowTips::OnOpen(const UIWindowData& data) {
    UIWindowBase::OnOpen(data);
    m_TextTip->SetText(PlayerService::Instnace()->TextAboutPartner("#" + (data.empty() ? "" : data[0].ToText())));
}

void UIShowTips::OnUpdate() { canvas->SetAlpha(GameManager::Instance()->IsPaused() ? 0 : 1); }
