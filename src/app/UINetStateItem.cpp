/*
 * Lights the bars whose index is at most a level drawn from the ping: 150 gives level 3, so four
 * bars.
 */
#include "app/UINetStateItem.h"

CLASS(UINetStateItem, UIElementBase, m_FullItemList);

void UINetStateItem::SetInfo(int ping) {
    size_t level = ping > 300 ? 1 : ping > 200 ? 2 : ping > 100 ? 3 : 4;
    for (size_t i = 0; i < m_FullItemList.size(); ++i) m_FullItemList[i]->SetActive(i <= level);
}
