#include "app/Questions.h"

#include "app/GameEntry.h"
#include "app/UIComponent.h"
#include "app/UIConfirmWindow.h"
#include "engine/scene/WorldStatic.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"

static std::vector<Ref<UICommonConfirmData>> s_waiting;  // the next one first
static float s_lastSign = -1;                            // the time at which the waiting sign was seen last
WORLD_STATIC(s_waiting);
WORLD_STATIC(s_lastSign);

// Nobody could answer beneath the waiting sign, and what it waits for may need the time that a question stops. The
// window to which it leads would take keys and pads from a question that comes first.
static bool IsPlayerWaiting() {
    constexpr float kUntilWindow = 0.5f;
    if (GameEntry::UI()->IsUIWindowOpened(UIWindowId::Waiting)) s_lastSign = Time::UnscaledTime();
    return Time::UnscaledTime() - s_lastSign < kUntilWindow;
}

static bool IsCalm() {
    if (IsPlayerWaiting()) return false;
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
