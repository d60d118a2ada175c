#include "online/MouseFightWindow.h"

#include "app/ButtonExtend.h"
#include "engine/widgets/CanvasGroup.h"
#include "engine/widgets/Image.h"
#include "modes/PunchoutPlayerControllerStates.h"

CLASS(MouseFightWindow, UIWindowBase, allBtn, canvasGroup);

void MouseFightWindow::OnAwake() {
    constexpr float kLeastAlpha = 0.1f;
    for (const ButtonExtend* button : allBtn) button->GetComponent<Image>()->SetAlphaHitThreshold(kLeastAlpha);
}

bool MouseFightWindow::GetBtnIsClickForEnum(PunchoutPlayerControllerAction action) const {
    using Action = PunchoutPlayerControllerAction;
    static constexpr Action kActions[] = {Action::Block,     Action::Duck,       Action::DodgeLeft, Action::DodgeRight,
                                          Action::PunchLeft, Action::PunchRight, Action::Super};
    const auto found = std::ranges::find(kActions, action);
    return found != std::end(kActions) && allBtn[found - kActions]->GetIsPressed();
}

void MouseFightWindow::SetCanvasGroupAlpha(float value) { canvasGroup->SetAlpha(value); }
