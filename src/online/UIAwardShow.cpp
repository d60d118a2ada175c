/*
 * Lists the rewards that come with the window's data, one copied row for each, and lets them fall
 * and shrink once the window closes. OnOpen fills awardList; OnClose starts one AwardMoveAni for
 * each entry and empties the list. By then the rows hang under the UI root and no longer depend on
 * the window's own list.
 */
#include "online/UIAwardShow.h"

#include "app/CustomExtension.h"
#include "app/GameEntry.h"
#include "app/UIComponent.h"
#include "app/UIExtension.h"
#include "core/CoroutineComponent.h"
#include "core/Over.h"
#include "engine/gfx/Sprite.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Selection.h"
#include "online/WeekReward.h"

CLASS(UIAwardShowItem, Component, diamondSprite, shadow, icon, count);
CLASS(UIAwardShow, UIWindowBase, itemShowPrefab, listParent, okBtn, textTitle, textOk);

void UIAwardShowItem::Init(const WeekReward& reward) { reward.ShowOn(*icon, *shadow, *count, diamondSprite); }

void UIAwardShow::OnAwake() { okBtn->OnClick.Add<&UIWindowBase::Close>(this); }

void UIAwardShow::OnOpen(const UIWindowData& data) {
    ClearChildren(listParent);
    textTitle->SetText(UIExtension::TextOf("#T_REWARDS"));
    textOk->SetText(UIExtension::TextOf("#T_CONFIRM"));
    const auto* rewards = data.empty() ? nullptr : data[0].Get<std::vector<WeekReward>>();
    for (const WeekReward& reward : rewards ? *rewards : std::vector<WeekReward>()) {
        GameObject* copy = GameObject::Instantiate(itemShowPrefab->gameObject(), listParent);
        copy->SetActive(true);
        copy->GetComponent<UIAwardShowItem>()->Init(reward);
        awardList.emplace_back(copy);
    }
    UIWindowBase::OnOpen(data);
}

void UIAwardShow::OnClose() {
    UIWindowBase::OnClose();
    for (GameObject* award : awardList) {
        // Out of listParent, or the next OnOpen would clear the row in mid-flight. AwardMoveAni
        // reads its start position after this move.
        award->transform()->SetParent(GameEntry::UI()->m_UIRoot);
        award->transform()->SetAsLastSibling();
        GameEntry::Coroutine()->Run(AwardMoveAni(award));
    }
    awardList.clear();
}

void UIAwardShow::OnFocus() { Selection::Select(okBtn); }

FreeRoutine UIAwardShow::AwardMoveAni(Ref<GameObject> award) {
    constexpr float kTime = 0.6f, kFall = 600;
    const Vector3 start = award->transform()->LocalPosition(), end(0, start.y - kFall, start.z);
    co_await Over(kTime, [&](float part) {
        // The row may be destroyed while the routine waits, so each step asks again.
        if (!award) return;
        // At part 0.5 the row is 300 units lower, halfway to x 0, and half its size.
        award->transform()->SetLocalPosition(Vector3::Lerp(start, end, part));
        award->transform()->SetLocalScale(Vector3(1, 1, 1) * (1 - part));
    });
    if (award) award->Destroy();
}
