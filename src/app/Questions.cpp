#include "app/Questions.h"

#include "app/GameEntry.h"
#include "app/UIComponent.h"
#include "app/UIConfirmWindow.h"
#include "engine/scene/WorldStatic.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"

static std::vector<Ref<UICommonConfirmData>> s_waiting;  // the next one first
WORLD_STATIC(s_waiting);

static bool IsCalm() {
    GameManager* game = GameManager::HasInstance() ? GameManager::Instance() : nullptr;
    return !game || (!game->IsLoadingLevel() && !game->PreventPausing() &&
                     std::ranges::none_of(game->AllPlayers(), [](const Ref<PlayerController>& player) {
                         return player && player->IsInCombat();
                     }));
}

static bool MayCome(const UICommonConfirmData& question) {
    return !GameEntry::UI()->IsUIWindowOpened(question.Window) &&
           (question.Urgency != QuestionUrgency::News || IsCalm());
}

void Questions::Ask(const Ref<UICommonConfirmData>& question) {
    UIComponent* ui = GameEntry::UI();
    UIWindowBase* window = ui->GetUIWindow(question->Window);
    const bool isOpen = window && ui->IsUIWindowOpened(question->Window);
    if (isOpen && question->Urgency == QuestionUrgency::LastWord) window->Withdraw();
    if (MayCome(*question))
        ui->OpenWindow(question->Window, {question.Get()});
    else
        s_waiting.push_back(question);
}

void Questions::PutOff(const Ref<UICommonConfirmData>& question) { s_waiting.insert(s_waiting.begin(), question); }

void Questions::Forget(UIWindowId window) {
    std::erase_if(s_waiting, [window](const auto& question) { return question->Window == window; });
}

void Questions::GoOn() {
    if (s_waiting.empty() || !GameEntry::UI()) return;
    const auto next = std::ranges::find_if(s_waiting, [](const auto& question) { return MayCome(*question); });
    if (next == s_waiting.end()) return;
    const Ref<UICommonConfirmData> question = *next;
    s_waiting.erase(next);
    GameEntry::UI()->OpenWindow(question->Window, {question.Get()});
}
