#pragma once
#include "engine/widgets/ScrollList.h"
#include "online/UIBagCellData.h"

class Button;
class Image;
class Label;

// One gun or item in the bag.
class UIBagCellView : public Component {
public:
    Ref<GameObject> m_BgActive, m_BgInactive;
    Ref<Image> m_Icon;
    Ref<Label> m_Text;
    Ref<Button> m_Btn;

    void SetData(UIBagCellData* data);

    void WhenCreated() override;

private:
    void UpdateSelectedUI();
    void OnBtnClick() { m_Data->SetSelected(true); }

    Ref<UIBagCellData> m_Data;
};

// A row of them.
class UIBagRowCellView : public ScrollCell {
public:
    std::vector<Ref<UIBagCellView>> m_CellViews;

    // From a place in the list on; what is left of the row stays empty.
    void SetData(const std::vector<Ref<UIBagCellData>>& dataList, size_t startIndex);
};
