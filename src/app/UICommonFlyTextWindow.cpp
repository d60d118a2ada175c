/*
 * Shows a message in a panel that grows, stays and then closes itself. Opening reads the data,
 * lays out the panel and starts the routine that does the rest. Whether the panel stands aside is
 * decided once for each message, but while it does, each update places it anew, as the partner's
 * call may come or go meanwhile.
 */
#include "app/UICommonFlyTextWindow.h"

#include "app/GameEntry.h"
#include "app/UIComponent.h"
#include "app/UIExtension.h"
#include "core/CoroutineComponent.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/LayoutRect.h"
#include "online/UIBattleWindow.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "run/KeysLesson.h"
#include "run/WhoPlays.h"

CLASS(Callback, Object);

CLASS(UICommonFlyTextWindow, UIWindowBase, m_PanelGo, m_TextTitle, m_TextContent);

void UICommonFlyTextWindow::OnOpen(const UIWindowData& data) {
    UIWindowBase::OnOpen(data);
    // Times that are missing or can't be converted take the usual value: with a text alone, the
    // panel grows for 0.3 seconds and stays for 1.2.
    auto seconds = [&data](size_t index, float usual) {
        return index < data.size() ? data[index].To<float>().value_or(usual) : usual;
    };
    closeCallBack = data.size() > 1 ? As<Callback>(data[1].GetObject()) : nullptr;
    RefreshUI(data.empty() ? "" : data[0].ToText());
    // One that was closed early must not close this one.
    GameEntry::Coroutine()->Run(this, StartTween(seconds(2, 0.3f), seconds(3, 1.2f)), "FlyText");
}

// Over a game it is smaller, and stands at the upper edge: the heroes and what flies at them are in the middle. So are
// the keys that a newcomer reads.
static bool IsGameBelow() {
    return IsAnybodyFighting() || KeysLesson::IsShown() || GameEntry::UI()->IsUIWindowOpened(UIWindowId::Tutorial) ||
           std::ranges::any_of(PlayersHere(), &PlayerController::AcceptingAnyInput);
}

static constexpr float kHeightAside = 120, kEdgeAside = 12;

// The partner's call stands there, too, and leads away whoever hasn't read it in time.
void UICommonFlyTextWindow::OnUpdate() {
    constexpr float kBelowCall = 282;
    if (!m_isAside) return;
    const UIBattleWindow* battle = UIBattleWindow::Instance();
    const bool isCalled = battle && battle->gameObject()->IsActive() && battle->BeCallTeamIsShow();
    // Half the panel's height is added to the gap: y is -60 - 12 = -72 at the edge, and -60 - 282
    // = -342 below the call.
    m_PanelGo->GetComponent<LayoutRect>()->SetAnchoredPosition(
        {0, -kHeightAside / 2 - (isCalled ? kBelowCall : kEdgeAside)});
}

void UICommonFlyTextWindow::StepAside() {
    constexpr float kMargin = 48, kHeight = 240, kTitle = 94, kFoot = 30;
    const bool isAside = m_isAside = IsGameBelow();
    auto* panel = m_PanelGo->GetComponent<LayoutRect>();
    const Vector2 place(0.5f, isAside ? 1 : 0.5f);
    panel->SetAnchors(place, place);
    panel->SetAnchoredPosition({0, 160});
    // Replaces the place set just before if the panel stands aside, and does nothing otherwise. It
    // needs m_isAside to be set already.
    OnUpdate();
    panel->SetSize({panel->Width(), isAside ? kHeightAside : kHeight});
    m_TextTitle->gameObject()->SetActive(!isAside);
    // Without the title the text gets its room, too: 12 above and below instead of 94 and 30.
    m_TextContent->SetOffsets({kMargin, isAside ? kEdgeAside : kFoot}, {-kMargin, isAside ? -kEdgeAside : -kTitle});
}

void UICommonFlyTextWindow::RefreshUI(const std::string& msg) {
    StepAside();
    m_TextTitle->SetText(UIExtension::TextOf("#T_NEW_WINDOW_TIPS_7"));
    m_TextContent->SetText(msg);
}

Routine UICommonFlyTextWindow::StartTween(float tweenTime, float stayTime) {
    if (tweenTime <= 0) {
        Close();
        co_return;
    }
    constexpr float kStep = 0.02f;  // a frame
    Transform& panel = *m_PanelGo->transform();
    panel.SetLocalScale({0, 0, 0});
    // Time is counted in steps of 0.02 for each frame, so 0.3 takes about 15 frames whatever their
    // real length. The minimum keeps the last step from growing beyond full size.
    for (float t = 0; t < tweenTime;) {
        co_await NextFrame();
        t += kStep;
        panel.SetLocalScale(Vector3::One() * std::min(t / tweenTime, 1.0f));
    }
    // Unscaled, so that the message also goes away while the game's time stands still.
    co_await UnscaledSeconds(stayTime);
    // Called while the window still counts as open.
    if (closeCallBack) (*closeCallBack)();
    Close();
}
