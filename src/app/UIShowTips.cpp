#include "app/UIShowTips.h"

#include "app/UIExtension.h"
#include "engine/widgets/CanvasGroup.h"
#include "engine/widgets/Label.h"
#include "run/GameManager.h"

CLASS(UIShowTips, UIWindowBase, canvas, m_TextTip);

void UIShowTips::OnOpen(const UIWindowData& data) {
    UIWindowBase::OnOpen(data);
    m_TextTip->SetText(UIExtension::TextOf("#" + (data.empty() ? "" : data[0].ToText())));
}

void UIShowTips::OnUpdate() { canvas->SetAlpha(GameManager::Instance()->IsPaused() ? 0 : 1); }
