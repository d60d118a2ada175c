#include "core/shown/HeroNotice.h"
#include "core/shown/Notices.h"
#include "engine/input/InputDevice.h"
#include "engine/input/InputManager.h"
#include "input/AimDevice.h"
#include "input/OrvikInput.h"
#include "input/TombrelActions.h"
#include "run/GameManager.h"
#include "run/SecondPlayer.h"

namespace {
// While a second player may still join in the hall, only the first one's pad moves his hero and his menus. Whoever
// presses another one reads whom to ask.
class PadsInHall : public Component {
public:
    void EachFrame() override {
        const OrvikInput* first = OrvikInput::PrimaryPlayerInstance();
        if (!first || !first->ActiveActions()) return;
        if (!std::exchange(m_hasBegun, true)) Note(*first);  // he may be here already, from his lesson
        if (const std::optional<InputDevice*> own = SecondPlayer::PadInChoice()) {
            m_own = *own;
            m_hasStepped = true;
        } else if (!SecondPlayer::IsAwaited()) {
            InputManager::HearAll();
            return Note(*first);
        }
        if (!m_own && !m_hasStepped) Follow(*first);
        const bool isOpen = IsOpen();
        isOpen ? InputManager::HearAll() : InputManager::HearOnly(m_own);
        const bool hasKeys = !isOpen && m_own && first->GetLastInputType() == BindingSourceType::KeyBindingSource;
        const bool haveKeysComeUp = !std::exchange(m_hasKeys, hasKeys) && hasKeys;
        if (InputManager::WasOtherPressed() || haveKeysComeUp) Tell();
    }
    void WhenDisabled() override { InputManager::HearAll(); }

private:
    // With what he chooses his hero, or plays beside somebody.
    void Note(const OrvikInput& first) {
        InputDevice* device = first.ActiveActions()->Device();
        const bool isOwn = GameManager::IsLocalCoop() ? device && OrvikInput::IsPad(*device) : AimDevice::IsPad(first);
        m_own = isOwn ? device : nullptr;
        m_hasStepped = false;
    }

    // Who has clicked, tapped or typed his way here may take up a pad, also the only one: his first step tells.
    void Follow(const OrvikInput& first) {
        m_hasStepped = first.ActiveActions()->Move.Value() != Vector2();
        if (m_hasStepped) m_own = first.LastUsedPad();
    }

    // Nobody knows which one he takes instead of a pad that is gone, nor whether it comes back.
    bool IsOpen() const { return m_own ? OrvikInput::GetDeviceIndex(m_own) < 0 : !m_hasStepped; }

    static void Tell() {
        const PlayerController* first = GameManager::Instance()->PrimaryPlayer();
        const Notices* notices = Notices::Instance();
        if (!first || !notices || notices->IsDoingNotification()) return;
        HeroNotice::Announce("#T_SECOND_PLAYER", "#T_HOW_TO_JOIN", *first, [] { return !SecondPlayer::IsAwaited(); });
    }

    Ref<InputDevice> m_own;  // null while he plays with keys or fingers
    bool m_hasBegun = false;
    bool m_hasStepped = false;
    bool m_hasKeys = false;  // he, or somebody who wants to join, has taken them up
};
CLASS(PadsInHall, Component);
}  // namespace
