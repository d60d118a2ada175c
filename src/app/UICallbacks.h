#pragma once
#include "engine/Core.h"
#include "engine/core/Dictionary.h"

// The callbacks that the owner of a panel or cell binds to it, one for each name and kind of arguments.
template <class... Args>
class UICallbacks {
public:
    using Action = std::function<void(Args...)>;

    void Bind(const std::string& key, Action action) { m_actions[key] = std::move(action); }
    // False when there is none.
    bool Execute(const std::string& key, Args... data) const {
        const Action* found = m_actions.Find(key);
        if (!found) return false;
        Action action = *found;  // it may bind another one
        action(data...);
        return true;
    }

    void Clear() { m_actions.Clear(); }

private:
    Dictionary<std::string, Action> m_actions;
};
