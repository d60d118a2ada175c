#pragma once
#include "app/UICallbacks.h"
#include "engine/widgets/ScrollList.h"

// The base of the rows of long lists, which are used again for other data as the list is scrolled.
class UICellViewBase : public ScrollCell, public UICallbackHolder {
public:
    virtual void OnAwake() {}
    virtual void OnStart() {}
    virtual void OnOpen() {}
    virtual void Show() { gameObject()->SetActive(true); }
    virtual void Hide() { gameObject()->SetActive(false); }
    bool IsShow() const;

    // One must be bound.
    void ExecuteCallback(const std::string& key) { Check(key, Execute(key)); }
    void ExecuteCallback(const std::string& key, int data) { Check(key, Execute(key, data)); }
    void ExecuteCallback(const std::string& key, const std::string& data) { Check(key, Execute(key, data)); }
    void ExecuteCallback(const std::string& key, const std::string& text, int number) {
        Check(key, Execute(key, text, number));
    }

    void WhenCreated() override { OnAwake(); }
    void WhenStarted() override { OnStart(); }
    void WhenDestroyed() override { ClearCallbacks(); }

private:
    void Check(const std::string& key, bool wasBound) const;
};
