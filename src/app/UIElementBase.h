/*
 * Turns the engine's events for a component into hooks that panels override, and drops the bound
 * callbacks when the panel is destroyed. Show and Hide only switch the object; they don't call
 * OnOpen or OnClose.
 */
#pragma once
#include "app/UICallbacks.h"

struct ICommand;

// The base of the panels inside the online layer's windows.
class UIElementBase : public Component, public UICallbackHolder {
public:
    virtual void OnAwake() {}
    virtual void OnStart() {}
    virtual void OnOpen() {}
    virtual void OnClose() {}
    virtual void Show() { gameObject()->SetActive(true); }
    virtual void Hide() { gameObject()->SetActive(false); }
    bool IsShow() const;

    // Nothing when none is bound.
    void ExecuteCallback(const std::string& key) { Execute(key); }
    void ExecuteCallback(const std::string& key, int data) { Execute(key, data); }
    void ExecuteCallback(const std::string& key, const std::string& data) { Execute(key, data); }

    void SendCommand(ICommand&& cmd);

    // A subclass that overrides one of these three must call it too, or its hook or the clearing
    // is lost.
    void WhenCreated() override { OnAwake(); }
    void WhenStarted() override { OnStart(); }
    void WhenDestroyed() override { ClearCallbacks(); }
};
