#pragma once

// Gets the pad while it is on top of the stack.
struct IUIFocus {
    virtual ~IUIFocus() = default;
    virtual void OnFocus() = 0;
    virtual void OnUnfocus() = 0;
};
