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

// The callbacks of a panel or cell, of all kinds that windows use.
class UICallbackHolder {
public:
    void BindCallback(const std::string& key, std::function<void()> action) { Bind(key, action); }
    void BindCallback(const std::string& key, std::function<void(int)> action) { Bind(key, action); }
    void BindCallback(const std::string& key, std::function<void(std::string)> action) { Bind(key, action); }
    void BindCallback(const std::string& key, std::function<void(std::string, int)> action) { Bind(key, action); }

protected:
    // False when there is none.
    template <class... Args>
    bool Execute(const std::string& key, const Args&... data) const {
        return std::get<UICallbacks<Args...>>(m_callbacks).Execute(key, data...);
    }
    void ClearCallbacks() {
        std::apply([](auto&... ofOneKind) { (ofOneKind.Clear(), ...); }, m_callbacks);
    }

private:
    template <class... Args>
    void Bind(const std::string& key, const std::function<void(Args...)>& action) {
        std::get<UICallbacks<Args...>>(m_callbacks).Bind(key, action);
    }

    std::tuple<UICallbacks<>, UICallbacks<int>, UICallbacks<std::string>, UICallbacks<std::string, int>> m_callbacks;
};
