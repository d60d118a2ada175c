#pragma once
#include "engine/scene/Task.h"

class Button;
class InputField;
class Label;

// Who is logged in while the services are tried out.
struct SDKTestData {
    static inline std::string UserId, NickName;
};

// A module of the publisher's services: buttons that call it, and a line for what came of that.
class SDKTestPanel : public Component {
public:
    Ref<Label> m_TextTips;
    Ref<InputField> m_InputText;
    Ref<Button> buttonPrefab;
    Ref<Transform> buttons;

    void WhenStarted() override;

protected:
    virtual void AddButtons() = 0;
    void AddButton(const std::string& text, std::function<void()> action);
    void Tell(const std::string& text) const;
    std::string Input() const;
};
