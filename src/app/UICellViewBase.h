#pragma once
#include "app/UICallbacks.h"
#include "engine/widgets/ScrollList.h"

// The base of the rows of long lists, which are used again for other data as the list is scrolled.
class UICellViewBase : public ScrollCell {
public:
    virtual void OnAwake() {}
    virtual void OnStart() {}
    virtual void OnOpen() {}
    virtual void Show() { gameObject()->SetActive(true); }
    virtual void Hide() { gameObject()->SetActive(false); }
    bool IsShow() const;

    void BindCallback(const std::string& key, std::function<void()> action) { m_callbacks.Bind(key, action); }
    void BindCallback(const std::string& key, std::function<void(int)> action) { m_intCallbacks.Bind(key, action); }
    void BindCallback(const std::string& key, std::function<void(std::string)> action) {
        m_textCallbacks.Bind(key, action);
    }
    void BindCallback(const std::string& key, std::function<void(std::string, int)> action) {
        m_textIntCallbacks.Bind(key, action);
    }
    // One must be bound.
    void ExecuteCallback(const std::string& key) { Check(key, m_callbacks.Execute(key)); }
    void ExecuteCallback(const std::string& key, int data) { Check(key, m_intCallbacks.Execute(key, data)); }
    void ExecuteCallback(const std::string& key, const std::string& data) {
        Check(key, m_textCallbacks.Execute(key, data));
    }
    void ExecuteCallback(const std::string& key, const std::string& text, int number) {
        Check(key, m_textIntCallbacks.Execute(key, text, number));
    }

    void WhenCreated() override { OnAwake(); }
    void WhenStarted() override { OnStart(); }
    void WhenDestroyed() override;

private:
    void Check(const std::string& key, bool wasBound) const;

    UICallbacks<> m_callbacks;
    UICallbacks<int> m_intCallbacks;
    UICallbacks<std::string> m_textCallbacks;
    UICallbacks<std::string, int> m_textIntCallbacks;
};
