#pragma once
#include "engine/core/Object.h"
#include "engine/input/PlayerAction.h"

class InputDevice;

// All that one player can do. Derived classes have the actions as members, which bind themselves to the set.
class PlayerActionSet : public Object {
public:
    // The device that it listens to; null when there is none.
    InputDevice* Device() const;
    // Without one of its own, it takes whichever is active, unless that would be another player's.
    void SetDevice(InputDevice* device, bool orActive = true);

    const std::vector<PlayerAction*>& Actions() const { return m_actions; }
    PlayerAction* FindAction(std::string_view name) const;

    // The kind of binding that last made a difference.
    BindingSourceType LastInputType() const { return m_lastInputType; }
    // Whether one did in this frame.
    bool WasUsed() const { return m_wasUsed; }
    // All actions rest for as long as it is set.
    bool IsForceDisabled() const { return m_isForceDisabled; }
    void SetForceDisabled(bool isDisabled) { m_isForceDisabled = isDisabled; }

    void ResetBindings();
    // All bindings as text, by the names of their actions.
    std::string Save() const;
    // Actions that the text doesn't name keep their bindings. An unreadable text changes nothing and gives false.
    bool Load(std::string_view text);

    ~PlayerActionSet() override;

protected:
    PlayerActionSet();

private:
    friend class InputManager;
    friend class PlayerAction;
    friend class PlayerTwoAxisAction;

    void Advance();

    std::vector<PlayerAction*> m_actions;
    std::vector<PlayerTwoAxisAction*> m_twoAxisActions;
    Ref<InputDevice> m_device;
    bool m_takesActive = true;
    PlayerAction* m_listening = nullptr;
    BindingSourceType m_lastInputType = BindingSourceType::None;
    bool m_wasUsed = false;
    bool m_isForceDisabled = false;
};
