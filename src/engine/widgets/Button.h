#pragma once
#include "engine/widgets/Control.h"

class Button : public Control, public IPointerClick {
public:
    Event<void()> OnClick;

    // As if a player had pressed it.
    void Click();

    void Submit() override { Click(); }
    void OnPointerClick(const PointerEvent& event) override { Click(); }
};
