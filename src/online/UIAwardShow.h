#pragma once
#include "app/UIWindowBase.h"

class Button;
class Image;
class Label;
class Sprite;
struct WeekReward;

// One reward, with its picture and number.
class UIAwardShowItem : public Component {
public:
    Ref<Sprite> diamondSprite;
    Ref<GameObject> shadow;
    Ref<Image> icon;
    Ref<Label> count;

    void Init(const WeekReward& reward);
};

// Shows what was in a box of the weekly challenge; the rewards fly away when the player has seen them.
class UIAwardShow : public UIWindowBase {
public:
    Ref<UIAwardShowItem> itemShowPrefab;
    Ref<Transform> listParent;
    Ref<Button> okBtn;
    Ref<Label> textTitle, textOk;

    UIWindowId WindowId() const override { return UIWindowId::AwardShow; }
    UIGroupId GroupId() const override { return UIGroupId::Second; }
    void OnAwake() override;
    void OnOpen(const UIWindowData& data) override;
    void OnClose() override;
    void OnFocus() override;

private:
    static FreeRoutine AwardMoveAni(Ref<GameObject> award);

    std::vector<Ref<GameObject>> awardList;
};
