#include "online/UIMainLeftTopGroup.h"

CLASS(UIMainLeftTopGroup, UIElementBase);

void UIMainLeftTopGroup::UpdataRoleShow() { NotBuiltYet(); }
