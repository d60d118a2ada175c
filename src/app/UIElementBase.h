#pragma once
#include "app/UICallbacks.h"

struct ICommand;

// The base of the panels inside the online layer's windows.
class UIElementBase : public Component {
public:
    virtual void OnAwake() {}
    virtual void OnStart() {}
    virtual void OnOpen() {}
    virtual void OnClose() {}
    virtual void Show() { gameObject()->SetActive(true); }
    virtual void Hide() { gameObject()->SetActive(false); }
    bool IsShow() const;

    void BindCallback(const std::string& key, std::function<void()> action) { m_callbacks.Bind(key, action); }
    void BindCallback(const std::string& key, std::function<void(int)> action) { m_intCallbacks.Bind(key, action); }
    void BindCallback(const std::string& key, std::function<void(std::string)> action) {
        m_textCallbacks.Bind(key, action);
    }
    // Nothing when none is bound.
    void ExecuteCallback(const std::string& key) { m_callbacks.Execute(key); }
    void ExecuteCallback(const std::string& key, int data) { m_intCallbacks.Execute(key, data); }
    void ExecuteCallback(const std::string& key, const std::string& data) { m_textCallbacks.Execute(key, data); }

    void SendCommand(ICommand&& cmd);

    void WhenCreated() override { OnAwake(); }
    void WhenStarted() override { OnStart(); }
    void WhenDestroyed() override;

private:
    UICallbacks<> m_callbacks;
    UICallbacks<int> m_intCallbacks;
    UICallbacks<std::string> m_textCallbacks;
};
