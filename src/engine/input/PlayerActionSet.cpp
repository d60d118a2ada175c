/*
 * Runs the actions of one player for a frame and keeps their bindings as JSON text. Advance lets a
 * listening action find its binding, reads the actions, notes which kind of binding last changed
 * one, and then updates the two-axis actions. Save and Load match bindings to actions by name, so
 * a renamed action no longer finds its saved ones.
 */
#include "engine/input/PlayerActionSet.h"

#include "engine/core/Value.h"
#include "engine/input/Input.h"
#include "engine/input/InputDevice.h"
#include "engine/input/InputManager.h"
#include "engine/platform/Keyboard.h"
#include "engine/platform/ScreenKeyboard.h"

CLASS(PlayerActionSet, Object);

// The actions are members of the derived class and don't exist yet here, so the manager gets a set
// whose lists are still empty.
PlayerActionSet::PlayerActionSet() { InputManager::Add(this); }

PlayerActionSet::~PlayerActionSet() { InputManager::Remove(this); }

InputDevice* PlayerActionSet::Device() const {
    // A device of its own comes first. Without one the result is null if the active device may not
    // be taken.
    return m_device || !m_takesActive ? m_device.Get() : InputManager::ActiveDevice();
}

void PlayerActionSet::SetDevice(InputDevice* device, bool orActive) {
    m_device = device;
    m_takesActive = orActive;
}

PlayerAction* PlayerActionSet::FindAction(std::string_view name) const {
    auto found = std::ranges::find(m_actions, name, &PlayerAction::Name);
    return found == m_actions.end() ? nullptr : *found;
}

void PlayerActionSet::ResetBindings() {
    for (PlayerAction* action : m_actions) action->ResetBindings();
}

// A finger that moves the pointer is no mouse.
static BindingSourceType TypeOf(const PlayerAction& action) {
    const bool isFinger = action.ActiveType() == BindingSourceType::MouseBindingSource && !Input::Touches().empty();
    return isFinger ? BindingSourceType::DeviceBindingSource : action.ActiveType();
}

void PlayerActionSet::Advance() {
    // Comes before the reading, so that a binding found now already counts in this frame.
    if (m_listening) m_listening->Listen();
    m_wasUsed = false;
    for (PlayerAction* action : m_actions) {
        // Only a change to a value above 0 counts as use: 0.3 to 0.5 does, but a key held at 1 or
        // let go doesn't. If several actions change, the last in the list sets the type.
        float before = action->Value();
        action->AdvanceBindings();
        // Who writes on a phone plays by touch all the same.
        const bool isPressed = action->Value() != before && action->Value() > 0;
        if (!isPressed || ScreenKeyboard::TookKeys()) continue;
        m_lastInputType = TypeOf(*action);
        m_wasUsed = true;
    }
    // These read the values of the single actions, so they would lag a frame behind if they went
    // first.
    for (PlayerTwoAxisAction* action : m_twoAxisActions) action->Advance();
}

// No action's name. Older texts lack it: their keys are those that write the letters on the layout of that time.
static constexpr const char* kKeysArePlaces = "keys by place";

std::string PlayerActionSet::Save() const {
    Value actions = Value::NewMap();
    actions.Set(kKeysArePlaces, true);
    for (const PlayerAction* action : m_actions) {
        Value& bindings = actions.Set(action->Name(), Value::NewList());
        for (const BindingSource& binding : action->Bindings()) bindings.Add(binding.ToText());
    }
    return ToJson(actions);
}

// What nobody had changed is what moves to the usual places.
static BindingSource PutInPlace(BindingSource binding, const PlayerAction& action) {
    if (!action.IsDefault(binding)) std::ranges::transform(binding.keys, binding.keys.begin(), Keyboard::KeyThatWrites);
    return binding;
}

bool PlayerActionSet::Load(std::string_view text) {
    // Gathered here first and handed over only after the whole text was read, so an error halfway
    // leaves the bindings of all actions as they were.
    std::map<PlayerAction*, std::vector<BindingSource>> loaded;
    try {
        Value actions = ParseJson(text, "the bindings");
        if (!actions.IsMap()) throw DataError{"the bindings are no map"};
        const bool arePlaces = actions.Find(kKeysArePlaces);
        for (auto [name, list] : actions.Entries()) {
            PlayerAction* action = FindAction(name);
            // Also passes over the entry that marks keys as places, whose value is no list.
            if (!action) continue;
            // This makes an entry even for an empty list, so an action saved without bindings ends
            // up without any instead of keeping its present ones.
            std::vector<BindingSource>& bindings = loaded[action];
            for (const Value& item : list.Items()) {
                BindingSource binding = BindingSource::FromText(item.AsText());
                if (binding.type == BindingSourceType::None) continue;
                bindings.push_back(arePlaces ? std::move(binding) : PutInPlace(std::move(binding), *action));
            }
        }
    } catch (const DataError& error) {
        Log::Warning("Unknown data format. {0}", error.text);
        return false;
    }
    for (auto& [action, bindings] : loaded) action->SetBindings(std::move(bindings));
    return true;
}
