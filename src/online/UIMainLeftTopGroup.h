#pragma once
#include "app/UIElementBase.h"

// The players' names and pictures in the main window.
class UIMainLeftTopGroup : public UIElementBase {
public:
    void UpdataRoleShow();
};
