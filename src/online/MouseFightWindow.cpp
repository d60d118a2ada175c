/*
 * Tells the boxing controller which on-screen buttons are held, and shows them only to players who
 * use fingers. The controller's question finds the window anew each time and gets no for an answer
 * while the window isn't there.
 */
#include "online/MouseFightWindow.h"

#include "app/ButtonExtend.h"
#include "app/GameEntry.h"
#include "app/UIComponent.h"
#include "engine/widgets/CanvasGroup.h"
#include "engine/widgets/Image.h"
#include "input/AimDevice.h"
#include "modes/PunchoutPlayerController.h"
#include "modes/PunchoutPlayerControllerStates.h"

CLASS(MouseFightWindow, UIWindowBase, allBtn, canvasGroup);
ANSWER(PunchoutPlayerController::IsTouched, [](PunchoutPlayerControllerAction action) {
    const UIComponent* ui = GameEntry::UI();
    const auto* window = ui ? As<MouseFightWindow>(ui->GetUIWindow(UIWindowId::MouseFight)) : nullptr;
    return window && window->GetBtnIsClickForEnum(action);
});

void MouseFightWindow::OnAwake() {
    constexpr float kLeastAlpha = 0.1f;
    for (const ButtonExtend* button : allBtn) button->GetComponent<Image>()->SetAlphaHitThreshold(kLeastAlpha);
}

bool MouseFightWindow::GetBtnIsClickForEnum(PunchoutPlayerControllerAction action) const {
    using Action = PunchoutPlayerControllerAction;
    // In the order of allBtn, as the place found here is the index there: DodgeRight is fourth and
    // reads allBtn[3]. An action that isn't listed is never pressed.
    static constexpr Action kActions[] = {Action::Block,     Action::Duck,       Action::DodgeLeft, Action::DodgeRight,
                                          Action::PunchLeft, Action::PunchRight, Action::Super};
    const auto found = std::ranges::find(kActions, action);
    return found != std::end(kActions) && allBtn[found - kActions]->GetIsPressed();
}

// The buttons are for fingers, and bright for the one who boxes.
void MouseFightWindow::OnUpdate() {
    constexpr float kWatching = 0.25f;
    const bool usesFingers = AimDevice::UsesFingers();
    canvasGroup->SetAlpha(!usesFingers ? 0 : PunchoutGameActor::IsBoxingHere() ? 1 : kWatching);
    // Buttons at alpha 0 would otherwise still catch the mouse.
    canvasGroup->SetBlocksPointers(usesFingers);
}
