#pragma once
#include "app/UIElementBase.h"

// Shows by two to five bars how good a connection is.
class UINetStateItem : public UIElementBase {
public:
    std::vector<Ref<GameObject>> m_FullItemList;

    // In milliseconds.
    void SetInfo(int ping);
};
