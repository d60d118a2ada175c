#pragma once
#include "engine/widgets/Button.h"

class Label;

// A button that shows players with a pad that it is selected.
class FocusButton : public Button {
public:
    Ref<Label> text;
    Color _textFocusColor = Color::White();
    Ref<GameObject> focusShow;  // shown while it is selected

    void WhenCreated() override;
    void WhenDisabled() override;

protected:
    void WhenStateChanged() override;

private:
    void ShowFocus(bool isFocused);

    Color m_textNormalColor;
    bool m_haveInit = false;
};
