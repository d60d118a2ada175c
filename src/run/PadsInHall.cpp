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
        if (const std::optional<InputDevice*> own = SecondPlayer::PadInChoice()) {
            m_own = *own;
        } else if (!SecondPlayer::IsAwaited()) {
            InputManager::HearAll();
            return Note(*first);
        }
        if (IsOpen()) Follow(*first);
        IsOpen() ? InputManager::HearAll() : InputManager::HearOnly(m_own);
        const bool hasKeys = m_own && first->GetLastInputType() == BindingSourceType::KeyBindingSource;
        const bool haveKeysComeUp = !std::exchange(m_hasKeys, hasKeys) && hasKeys;
        if (InputManager::WasOtherPressed() || haveKeysComeUp) Tell();
    }
    void WhenDisabled() override { InputManager::HearAll(); }

private:
    static InputDevice* PadOf(const OrvikInput& first) {
        return AimDevice::IsPad(first) ? first.ActiveActions()->Device() : nullptr;
    }

    // With what he chooses his hero, or has played beside somebody.
    void Note(const OrvikInput& first) {
        m_own = PadOf(first);
        m_mayTakeOne = !m_own && !GameManager::IsLocalCoop() &&
                       first.GetLastInputType() != BindingSourceType::KeyBindingSource &&
                       std::ranges::count(InputManager::Devices(), InputDeviceKind::Pad, &InputDevice::Kind) > 1;
    }

    // Who has clicked or tapped his way here may lie back with a pad, if there are two. So may he whose pad is gone.
    bool IsOpen() const { return m_mayTakeOne || (m_own && OrvikInput::GetDeviceIndex(m_own) < 0); }

    void Follow(const OrvikInput& first) {
        InputDevice* pad = PadOf(first);
        if (pad) m_own = pad;
        if (pad || first.ActiveActions()->Move.Value() != Vector2()) m_mayTakeOne = false;
    }

    static void Tell() {
        const PlayerController* first = GameManager::Instance()->PrimaryPlayer();
        const Notices* notices = Notices::Instance();
        if (!first || !notices || notices->IsDoingNotification()) return;
        HeroNotice::Announce("#T_SECOND_PLAYER", "#T_HOW_TO_JOIN", *first, [] { return !SecondPlayer::IsAwaited(); });
    }

    Ref<InputDevice> m_own;  // null while he plays with keys or fingers
    bool m_mayTakeOne = false;
    bool m_hasKeys = false;  // he, or somebody who wants to join, has taken them up
};
CLASS(PadsInHall, Component);
}  // namespace
