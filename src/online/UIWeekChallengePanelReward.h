#pragma once
#include "app/UIElementBase.h"
#include "online/UIAwardShow.h"

class Button;
class Image;
class Label;
class Sprite;
class UIWeekChallengePanelReward;
struct WeekReward;
enum class UIWeekChallengeBoxState : int;

// A box of rewards, which opens once for every two levels.
class UIWeekChallengeBoxItem : public Component {
public:
    Ref<GameObject> effect;  // the glow of a box that can be opened
    Ref<Image> boxImage;
    Ref<Button> button;
    std::vector<Ref<Sprite>> boxSprites;  // closed, open

    void Init(UIWeekChallengePanelReward* panel, int index);
    void UpdateState();
    int BoxIndex() const { return boxIndex; }
    UIWeekChallengeBoxState State() const;

    void WhenStarted() override;

private:
    void OnClick();

    Ref<UIWeekChallengePanelReward> parent;
    int boxIndex = 0;
};

// One of the week's words, with a lock until its level is reached.
class UIWeekChallengeBuffItem : public Component {
public:
    Ref<Image> icon;
    Ref<Label> buffName;
    Ref<Button> button;
    Ref<GameObject> lockImage;

    void Init(UIWeekChallengePanelReward* panel, int word);
    int WordId() const { return wordId; }

    void WhenStarted() override;

private:
    void SetInfoShow();
    void OnClick();

    Ref<UIWeekChallengePanelReward> parent;
    int wordId = 0;
};

// What a closed box holds.
class UIWeekChallengeAwardShowItem : public UIAwardShowItem {};

// The week's words, how far the player has come, and the rewards for it.
class UIWeekChallengePanelReward : public UIElementBase {
public:
    Ref<Label> describeText;            // the chosen word
    Ref<Label> layerText;               // the highest level that was passed
    Ref<Transform> selectBuffItemFlag;  // stands under the chosen word
    Ref<Image> barbg, barImage;
    Ref<GameObject> awardShowNode;  // stands over a box and shows what is in it
    Ref<Transform> awardParent;
    Ref<UIWeekChallengeAwardShowItem> award;  // the template
    std::vector<Ref<UIWeekChallengeBuffItem>> uiWeekChallengeBuffItems;
    std::vector<Ref<UIWeekChallengeBoxItem>> uiWeekChallengeBoxItems;

    void OnOpen() override;
    void OnClose() override;
    void SelectBuffItem(UIWeekChallengeBuffItem* selectItem);
    void SelectBoxItem(UIWeekChallengeBoxItem* selectItem);

private:
    void ShowWords();
    void ShowBoxes(int passedLevel);
    void SetBar(float percent);
    void SetAwardItemsShow(UIWeekChallengeBoxItem* selectItem);
    void OpenBox(UIWeekChallengeBoxItem* box, const std::vector<WeekReward>& rewards);
    void Preview(UIWeekChallengeBoxItem* box, const std::vector<WeekReward>& rewards);

    Ref<UIWeekChallengeBoxItem> currentSelectBoxItem;
};
