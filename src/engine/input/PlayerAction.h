#pragma once
#include <functional>
#include <string>
#include <vector>

#include "engine/input/BindingListener.h"
#include "engine/input/BindingSource.h"
#include "engine/input/InputControl.h"
#include "engine/math/Vector.h"

class PlayerActionSet;

// A named thing that a player can do, driven by whatever is bound to it. A member of its action set:
//     PlayerAction InteractAction{this, "Interact"};
class PlayerAction : public InputControl {
public:
    PlayerAction(PlayerActionSet* owner, std::string name);
    PlayerAction(const PlayerAction&) = delete;

    const std::string& Name() const { return m_name; }
    PlayerActionSet* Owner() const { return m_owner; }

    const std::vector<BindingSource>& Bindings() const { return m_bindings; }
    bool HasBinding(const BindingSource& binding) const;
    bool IsDefault(const BindingSource& binding) const { return std::ranges::count(m_defaultBindings, binding) > 0; }
    // One that the action has already isn't added again.
    void AddBinding(BindingSource binding);
    // Also comes back at every reset.
    void AddDefaultBinding(BindingSource binding);
    void RemoveBinding(const BindingSource& binding);
    void ClearBindings() { m_bindings.clear(); }
    void ClearDefaultBindings() { m_defaultBindings.clear(); }
    void ResetBindings() { m_bindings = m_defaultBindings; }
    void SetBindings(std::vector<BindingSource> bindings) { m_bindings = std::move(bindings); }

    void ClearBindingsOfType(BindingSourceType type);
    // They stay, but drive nothing.
    void IgnoreBindingsOfType(BindingSourceType type) { m_isIgnored[static_cast<int>(type)] = true; }
    // Among the bindings of these types, the one at this place.
    void ClearSpecificBindingByType(int index, std::initializer_list<BindingSourceType> types);
    // Puts the binding at this place among those of its family: devices of both kinds, or keys and mouse.
    void SetBindingOfTypeByNumber(const BindingSource& binding, BindingSourceType type, int index,
                                  const std::function<void(PlayerAction*, const BindingSource&)>& onAdded = {});

    // Devices are read without their dead zones.
    void SetRawInput(bool isRaw) { m_isRaw = isRaw; }

    BindingListenOptions ListenOptions;
    void ListenForBinding();
    void StopListeningForBinding();
    bool IsListeningForBinding() const;

    // The kind of binding that drives the action now.
    BindingSourceType ActiveType() const { return m_activeType; }

private:
    friend class PlayerActionSet;

    void AdvanceBindings();
    void Listen();

    PlayerActionSet* m_owner;
    std::string m_name;
    std::vector<BindingSource> m_bindings, m_defaultBindings;
    BindingListener m_listener;
    BindingSourceType m_activeType = BindingSourceType::None;
    bool m_isIgnored[5] = {};
    bool m_isRaw = false;
};

// A direction made of four actions.
class PlayerTwoAxisAction : public Pressable {
public:
    PlayerTwoAxisAction(PlayerActionSet* owner, PlayerAction& negativeX, PlayerAction& positiveX,
                        PlayerAction& negativeY, PlayerAction& positiveY);
    PlayerTwoAxisAction(const PlayerTwoAxisAction&) = delete;

    // Its length is at most 1.
    Vector2 Value() const { return m_value; }
    float X() const { return m_value.x; }
    float Y() const { return m_value.y; }
    void SetStateThreshold(float threshold) { m_stateThreshold = threshold; }

private:
    friend class PlayerActionSet;

    void Advance();

    PlayerAction &m_negativeX, &m_positiveX, &m_negativeY, &m_positiveY;
    Vector2 m_value;
    float m_stateThreshold = 0;
};
