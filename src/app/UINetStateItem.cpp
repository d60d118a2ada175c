#include "app/UINetStateItem.h"

CLASS(UINetStateItem, UIElementBase, m_FullItemList);

void UINetStateItem::SetInfo(int ping) { NotBuiltYet(); }
