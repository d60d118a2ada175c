/*
 * Shows the week's challenge: its words, the progress through the levels and boxes with rewards
 * for every two levels. OnOpen fills the parts and makes boxes ready whose levels have been
 * passed. Words and boxes report their clicks to the panel, which describes a word, previews a
 * closed box or opens one that is ready. The states of the boxes live in WeekRewards, not in the
 * items, and each change goes through SetStateOfBox, which saves it at once.
 */
#include "online/UIWeekChallengePanelReward.h"

#include "app/GameEntry.h"
#include "app/UIComponent.h"
#include "app/UIExtension.h"
#include "engine/gfx/Sprite.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Label.h"
#include "modes/week/WeekChallengeService.h"
#include "net/PlayerService.h"
#include "online/ChallengeWords.h"
#include "online/WeekRewards.h"
#include "run/DataCenterComponent.h"

CLASS(UIWeekChallengeBoxItem, Component, effect, boxImage, button, boxSprites);
CLASS(UIWeekChallengeBuffItem, Component, icon, buffName, button, lockImage);
CLASS(UIWeekChallengeAwardShowItem, UIAwardShowItem);
CLASS(UIWeekChallengePanelReward, UIElementBase, describeText, layerText, selectBuffItemFlag, barbg, barImage,
      awardShowNode, awardParent, award, uiWeekChallengeBuffItems, uiWeekChallengeBoxItems);

using BoxState = UIWeekChallengeBoxState;

static constexpr int kLevelsPerBox = 2;

static BoxState& StateOfBox(int index) {
    // A reference into the stored list, through which SetStateOfBox writes. The list needs an
    // entry for each box, as at() throws beyond its end.
    return WeekRewards::Instnace()->Rewards().rewardStateList.at(static_cast<size_t>(index));
}
static void SetStateOfBox(int index, BoxState state) {
    StateOfBox(index) = state;
    WeekRewards::Instnace()->SaveChallengeRewardState();
}

// Boxes count from 0 and levels from 1: box 0 has levels 1 and 2, box 3 has 7 and 8.
static std::array<int, kLevelsPerBox> LevelsOf(int box) { return {kLevelsPerBox * box + 1, kLevelsPerBox * box + 2}; }

// Of its two levels; when it is opened, without what he has got with his victories.
static std::vector<WeekReward> RewardsIn(int box, bool isOpening) {
    const WeekRewards* owed = WeekRewards::Instnace();
    std::vector<WeekReward> rewards;
    // If level 3 has been handed out already, opening box 1 yields only the reward of level 4,
    // while its preview shows both. A level without a reward adds nothing.
    for (int level : LevelsOf(box))
        if (const auto reward = owed->RewardOf(level); reward && !(isOpening && owed->IsHandedOut(level)))
            rewards.push_back(*reward);
    return rewards;
}

// Its height stays.
static void MoveAcross(Transform* what, const Transform* to) {
    Vector3 place = what->Position();
    place.x = to->Position().x;
    what->SetPosition(place);
}

// --- The parts ---

void UIWeekChallengeBoxItem::WhenStarted() { button->OnClick.Add<&UIWeekChallengeBoxItem::OnClick>(this); }
void UIWeekChallengeBoxItem::OnClick() {
    if (parent) parent->SelectBoxItem(this);
}

void UIWeekChallengeBoxItem::Init(UIWeekChallengePanelReward* panel, int index) {
    parent = panel;
    boxIndex = index;
    // Comes after boxIndex is set, because State looks the box up by it.
    UpdateState();
}

// Read anew each time, so an item can't fall behind the stored state.
BoxState UIWeekChallengeBoxItem::State() const { return StateOfBox(boxIndex); }

void UIWeekChallengeBoxItem::UpdateState() {
    effect->SetActive(State() == BoxState::CanOpen);
    // Needs two sprites, closed and open. A box that can be opened still has the closed one and
    // differs by its effect.
    boxImage->SetSprite(boxSprites.at(State() == BoxState::Open ? 1 : 0));
}

void UIWeekChallengeBuffItem::WhenStarted() { button->OnClick.Add<&UIWeekChallengeBuffItem::OnClick>(this); }
void UIWeekChallengeBuffItem::OnClick() {
    if (parent) parent->SelectBuffItem(this);
}

void UIWeekChallengeBuffItem::Init(UIWeekChallengePanelReward* panel, int word) {
    parent = panel;
    wordId = word;
    SetInfoShow();
}

void UIWeekChallengeBuffItem::SetInfoShow() {
    buffName->SetText(ChallengeWords::NameOf(wordId));
    icon->SetSprite(ChallengeWords::PictureOf(wordId));
    const std::vector<int> unlocked = WeekChallengeService::Instnace()->GetUnlockWordList();
    lockImage->SetActive(std::ranges::find(unlocked, wordId) == unlocked.end());
}

// --- The panel ---

void UIWeekChallengePanelReward::OnOpen() {
    static constexpr float kLevels = 10;
    const int passed = PlayerService::Instnace()->WeekChallengePassMaxLevel();
    ShowWords();
    ShowBoxes(passed);
    // Four levels passed fill 4 / 10 of the bar's width.
    SetBar(static_cast<float>(passed) / kLevels);
    layerText->SetText(Format(fmt::runtime(UIExtension::TextOf("#T_NUMBER_LAYER")), passed));
}

void UIWeekChallengePanelReward::OnClose() {
    currentSelectBoxItem = nullptr;
    awardShowNode->SetActive(false);
}

void UIWeekChallengePanelReward::ShowWords() {
    const std::vector<int> words = WeekChallengeService::Instnace()->GetCurWeekWordList();
    for (size_t i = 0; i < uiWeekChallengeBuffItems.size(); ++i) {
        // An item without a word isn't initialised, and an error is logged for each of them.
        if (i < words.size())
            uiWeekChallengeBuffItems[i]->Init(this, words[i]);
        else
            Log::Error("本周单词列表 不足4个");
    }
    if (!uiWeekChallengeBuffItems.empty()) SelectBuffItem(uiWeekChallengeBuffItems.front());
}

void UIWeekChallengePanelReward::ShowBoxes(int passedLevel) {
    for (size_t i = 0; i < uiWeekChallengeBoxItems.size(); ++i) {
        const int box = static_cast<int>(i);
        // Only a closed box is looked at, and it needs its higher level: box 1 becomes ready at
        // level 4. If all its rewards were handed out before, it goes straight to Open, as there
        // is nothing left to fetch.
        if (StateOfBox(box) == BoxState::Close && passedLevel >= LevelsOf(box).back())
            SetStateOfBox(box, RewardsIn(box, true).empty() ? BoxState::Open : BoxState::CanOpen);
        // After the change of state, so that the item shows the new one.
        uiWeekChallengeBoxItems[i]->Init(this, box);
    }
}

void UIWeekChallengePanelReward::SetBar(float percent) { barImage->SetWidth(barbg->Width() * percent); }

void UIWeekChallengePanelReward::SelectBuffItem(UIWeekChallengeBuffItem* selectItem) {
    MoveAcross(selectBuffItemFlag, selectItem->transform());
    // Word 0 stands for no word and gets no description.
    describeText->SetText(selectItem->WordId() ? ChallengeWords::DescriptionOf(selectItem->WordId()) : "");
}

// --- The boxes ---

void UIWeekChallengePanelReward::SelectBoxItem(UIWeekChallengeBoxItem* selectItem) {
    // Comes before the new selection is stored, because Preview compares the box with the one
    // selected before; the other way round, a visible preview would be hidden instead of moving to
    // another box.
    SetAwardItemsShow(selectItem);
    currentSelectBoxItem = selectItem;
}

void UIWeekChallengePanelReward::SetAwardItemsShow(UIWeekChallengeBoxItem* selectItem) {
    const BoxState state = selectItem->State();
    // An opened box has nothing more to show, so a click on it only puts away a preview.
    if (state == BoxState::Open) return awardShowNode->SetActive(false);
    // Collected before OpenBox hands them out, since RewardsIn leaves out levels that have been
    // handed out.
    const std::vector<WeekReward> rewards = RewardsIn(selectItem->BoxIndex(), state == BoxState::CanOpen);
    state == BoxState::CanOpen ? OpenBox(selectItem, rewards) : Preview(selectItem, rewards);
}

// The box first, so that its rewards can't be had twice.
void UIWeekChallengePanelReward::OpenBox(UIWeekChallengeBoxItem* box, const std::vector<WeekReward>& rewards) {
    SetStateOfBox(box->BoxIndex(), BoxState::Open);
    for (int level : LevelsOf(box->BoxIndex())) WeekRewards::Instnace()->HandOutRewardOf(level);
    GameEntry::UI()->OpenWindow(UIWindowId::AwardShow, {rewards});
    // Takes the effect away and shows the open sprite, now that the state has changed.
    box->UpdateState();
    awardShowNode->SetActive(false);
}

void UIWeekChallengePanelReward::Preview(UIWeekChallengeBoxItem* box, const std::vector<WeekReward>& rewards) {
    // A second click on the same box hides its preview.
    if (awardShowNode->IsActiveSelf() && currentSelectBoxItem == box) return awardShowNode->SetActive(false);
    // Entries of the last preview would otherwise stay among the new ones.
    for (auto* old : awardParent->gameObject()->GetComponentsInChildren<UIWeekChallengeAwardShowItem>(true))
        old->gameObject()->Destroy();
    for (const WeekReward& reward : rewards) {
        GameObject* entry = GameObject::Instantiate(award->gameObject(), awardParent);
        // The copy is switched on in case its template is inactive.
        entry->SetActive(true);
        entry->GetComponent<UIWeekChallengeAwardShowItem>()->Init(reward);
    }
    awardShowNode->SetActive(true);
    MoveAcross(awardShowNode->transform(), box->transform());
}
