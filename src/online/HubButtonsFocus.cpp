#include "app/GameEntry.h"
#include "app/UIComponent.h"
#include "app/UIExtension.h"
#include "core/Overlays.h"
#include "engine/widgets/Control.h"
#include "engine/widgets/Selection.h"
#include "input/OrvikInput.h"
#include "input/TombrelActions.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "run/KeysLesson.h"

// Leads who plays with a pad to the buttons over the hub, with the button that opens the map elsewhere, and back to the
// hero. All others point at them.
class HubButtonsFocus : public Component {
public:
    Ref<Control> first;
    Ref<GameObject> hint;  // names the pad's button

    void EachFrame() override {
        const PlayerController* player =
            GameManager::HasInstance() ? GameManager::Instance()->PrimaryPlayer() : nullptr;
        UIExtension::AutoSetActive(hint, player && KeysLesson::HasPad(*player));  // a partner's pad doesn't lead here
        if (!GameManager::HasInstance() || GameEntry::UI()->HasPopWindowOpened()) return;
        if (m_hero) {
            if (!Selection::Current() || !player || !KeysLesson::HasPad(*player) || WasMapPressed() ||
                OrvikInput::WasCancelPressed())
                Release();
            else
                Selection::Select(Selection::Current(), OwnPad());  // a window may have been open meanwhile
        } else if (PlayerController* hero = GameManager::Instance()->PrimaryPlayer();
                   hero && !hero->IsInputOverridden() && WasMapPressed()) {
            m_hero = hero;
            hero->SetInputOverride(kReason);
            Selection::Select(first, OwnPad());
        }
    }
    void WhenDisabled() override {
        if (m_hero) Release();
    }

private:
    static constexpr const char* kReason = "buttons over the hub";

    // A lesson keeps the buttons of which it tells.
    static bool WasMapPressed() {
        if (!Overlays::Hears(OverlayPlace::Game)) return false;
        const TombrelActions* actions = OrvikInput::PrimaryPlayerInstance()->ActiveActions();
        const PlayerController* player = GameManager::Instance()->PrimaryPlayer();
        return actions && actions->MapAction.WasPressed() && player && KeysLesson::HasPad(*player);
    }
    // His partner on the same device walks on meanwhile.
    static const InputDevice* OwnPad() {
        const TombrelActions* actions = OrvikInput::PrimaryPlayerInstance()->ActiveActions();
        return GameManager::IsLocalCoop() && actions ? actions->Device() : nullptr;
    }
    void Release() {
        Selection::Select(nullptr);
        m_hero->ClearInputOverride(kReason);
        m_hero = nullptr;
    }

    Ref<PlayerController> m_hero;  // who waits
};
CLASS(HubButtonsFocus, Component, first, hint);
