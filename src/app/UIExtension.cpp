/*
 * Turns plain calls for a question, a message or a waiting sign into windows of UIComponent,
 * packing the values each window reads. The ANSWER entries offer the same helpers to the game
 * through GameWindows, so that it needs none of the UI classes. Questions become a
 * UICommonConfirmData and go through Questions::Ask, except in OpenConnectConfirmWindow, which
 * opens its window directly. Between calls only the counts of the waiting tags are kept. Where
 * there is no UIComponent, nothing opens and texts fall back to their default.
 */
#include "app/UIExtension.h"

#include "app/GameEntry.h"
#include "app/Questions.h"
#include "app/UIAtlasComponent.h"
#include "app/UICommonFlyTextWindow.h"
#include "app/UIComponent.h"
#include "app/UIConfirmWindow.h"
#include "core/GameWindows.h"
#include "engine/core/Dictionary.h"
#include "engine/scene/WorldStatic.h"
#include "guikit/qvLanguageManager.h"
#include "net/ConnectResult.h"
#include "net/PlayerService.h"
#include "online/FriendService.h"
#include "online/SDKRecords.h"
#include "run/GameManager.h"

namespace {
// How often each tag is still open. Entries go when they reach zero, so an empty dictionary means
// that nobody waits any more.
Dictionary<std::string, int> WaitingTagCountDict;
WORLD_STATIC(WaitingTagCountDict);

// Opens the window at once and past Questions, so the Urgency in the data doesn't delay it.
void OpenConfirmWindow(UIComponent* ui, UIWindowId id, const Ref<UICommonConfirmData>& data) {
    if (ui) ui->OpenWindow(id, {data.Get()});
}

void Close(UIComponent* ui, UIWindowId id) {
    if (ui) ui->CloseWindow(id);
}

Ref<UICommonConfirmData> MakeData(const std::string& title, const std::string& content,
                                  const UIExtension::Action& confirmAction, const UIExtension::Action& cancelAction,
                                  const std::string& confirmText, const std::string& cancelText, bool TimeAutoSelect,
                                  int AutoSelectTag) {
    Ref<UICommonConfirmData> data = New<UICommonConfirmData>();
    data->Title = title;
    data->Content = content;
    data->ConfirmAction = confirmAction;
    data->CancelAction = cancelAction;
    data->ConfirmText = confirmText;
    data->CancelText = cancelText;
    data->TimeAutoSelect = TimeAutoSelect;
    data->AutoSelectTag = AutoSelectTag;
    return data;
}
}  // namespace

// --- What the game tells and asks ---

ANSWER(GameWindows::AreThere, [] { return GameEntry::UI() != nullptr; });
ANSWER(GameWindows::Open, [](UIWindowId id, const UIWindowData& data) {
    if (UIComponent* ui = GameEntry::UI()) ui->OpenWindow(id, data);
});
ANSWER(GameWindows::Close, [](UIWindowId id) { Close(GameEntry::UI(), id); });
ANSWER(GameWindows::IsOpen, [](UIWindowId id) { return GameEntry::UI() && GameEntry::UI()->IsUIWindowOpened(id); });
ANSWER(GameWindows::SetShown, [](bool isShown) {
    if (UIComponent* ui = GameEntry::UI()) isShown ? ui->ShowUIRoot() : ui->HideUIRoot();
});
ANSWER(GameWindows::SetGroupsShown, [](bool isShown) {
    if (UIComponent* ui = GameEntry::UI()) ui->SetAniGroupShow(isShown);
});
ANSWER(GameWindows::TextOf, [](const std::string& key) { return UIExtension::TextOf(key); });
ANSWER(GameWindows::IconOf, [](int pickupId) -> Sprite* {
    // Null without the atlas component, so whoever asks has to cope with a missing icon.
    UIAtlasComponent* icons = GameEntry::UIAtlas();
    return icons ? icons->GetSpriteByConfigId(pickupId, "Icon") : nullptr;
});
ANSWER(GameWindows::Tell, [](const PlayerMessage& message) {
    UIExtension::OpenFlyTextWindow(GameEntry::UI(), message.text, message.whenGone, message.fadeTime, message.stayTime);
});
ANSWER(GameWindows::ShowTextOf, UIExtension::ShowTextOf);
ANSWER(GameWindows::ShowNotice, UIExtension::ShowNotice);
ANSWER(GameWindows::Ask, [](const PlayerQuestion& question) {
    UIExtension::OpenCommonConfirmWindow(GameEntry::UI(), question.title, question.content, question.confirm,
                                         question.cancel, question.confirmText, question.cancelText);
});
ANSWER(GameWindows::AskToLeaveHall, [](const std::function<void()>& cancel) { UIExtension::AskToLeaveHall(cancel); });
ANSWER(GameWindows::AskAboutConnection, [](const PlayerQuestion& question) {
    if (!GameEntry::UI()) return;
    const Ref<UICommonConfirmData> data = MakeData(question.title, question.content, question.confirm, question.cancel,
                                                   question.confirmText, question.cancelText, false, 2);
    // Both fields must be set before Ask. Left at their defaults, the question would count as the
    // player's own and name the common window instead of the one for connections.
    data->Urgency = QuestionUrgency::News;
    data->Window = UIWindowId::ConnectConfirm;
    Questions::Ask(data);
});
ANSWER(GameWindows::CloseConnectionQuestion, [] {
    // A question that was put off has no open window, so closing alone wouldn't reach it.
    Questions::Forget(UIWindowId::ConnectConfirm);
    UIExtension::CloseConnectConfirmWindow(GameEntry::UI());
});
ANSWER(GameWindows::TellLastWord,
       [](const PlayerQuestion& word) { UIExtension::TellLastWord(word.title, word.content, word.confirm); });
ANSWER(GameWindows::ShowWaiting, [](bool isShown) {
    // All callers from the game share this one tag, so their calls are counted together: after two
    // with true it takes two with false until the window closes.
    static constexpr const char* kTag = "commonTag";
    isShown ? UIExtension::OpenWaitingWindow(GameEntry::UI(), kTag)
            : UIExtension::CloseWaitingWindow(GameEntry::UI(), kTag);
});

std::string UIExtension::GetLocalString(UIComponent* ui, const std::string& key, const std::string& defaultValue) {
    qvLanguageManager* texts = ui ? ui->GetLanguageManager() : nullptr;
    if (!texts) return defaultValue;
    std::string text = texts->GetValue(key);
    // A result equal to the key counts as not found. The default is empty unless the caller gives
    // one, so a missing text shows as nothing rather than as its key.
    if (text != key) return text;
    Log::Warning("[Corvane]找不到本地化文本:{0}  将使用默认文本", key);
    return defaultValue;
}
std::string UIExtension::TextOf(const std::string& key, const std::string& defaultValue) {
    return GetLocalString(GameEntry::UI(), key, defaultValue);
}

void UIExtension::OpenCommonConfirmWindow(UIComponent* ui, const std::string& title, const std::string& content,
                                          Action confirmAction, Action cancelAction, const std::string& confirmText,
                                          const std::string& cancelText, bool TimeAutoSelect, int AutoSelectTag) {
    // The component is only checked for null here. The question goes to Questions with the
    // defaults of UICommonConfirmData: the player's own, in the common window.
    if (!ui) return;
    Questions::Ask(
        MakeData(title, content, confirmAction, cancelAction, confirmText, cancelText, TimeAutoSelect, AutoSelectTag));
}

void UIExtension::AskWhenCalm(const std::string& title, const std::string& content, Action confirmAction,
                              Action cancelAction, const std::string& confirmText, const std::string& cancelText,
                              bool TimeAutoSelect) {
    if (!GameEntry::UI()) return;
    // The tag is fixed at 2, so with TimeAutoSelect a question that runs out of time is declined.
    const Ref<UICommonConfirmData> question =
        MakeData(title, content, confirmAction, cancelAction, confirmText, cancelText, TimeAutoSelect, 2);
    question->Urgency = QuestionUrgency::News;
    Questions::Ask(question);
}

void UIExtension::TellLastWord(const std::string& title, const std::string& content, Action confirmAction) {
    if (!GameEntry::UI()) return;
    // Without a cancel action the window hides that button, but only if there is a confirm action;
    // with neither, cancel would show instead. So callers should pass one.
    const Ref<UICommonConfirmData> word = MakeData(title, content, confirmAction, nullptr, "", "", false, 2);
    word->Urgency = QuestionUrgency::LastWord;
    Questions::Ask(word);
}

void UIExtension::CloseCommonConfirmWindow(UIComponent* ui) { Close(ui, UIWindowId::CommonConfirm); }

void UIExtension::AskToLeaveHall(Action cancelAction) {
    UIComponent* ui = GameEntry::UI();
    // Captures nothing, so it can run long after this call has returned, whenever the player
    // confirms.
    const auto leave = [] {
        GameManager::LeaveToModeSelect(true, true, false);
        FriendService::Instnace()->UpdateMyDisplayState(1);
    };
    OpenCommonConfirmWindow(ui, GetLocalString(ui, "#T_TIPS"), GetLocalString(ui, "#T_LEAVE_LOBBY_TIPS"), leave,
                            std::move(cancelAction), GetLocalString(ui, "#T_CONFIRM"), GetLocalString(ui, "#T_CANCEL"));
}

void UIExtension::OpenConnectConfirmWindow(UIComponent* ui, const std::string& title, const std::string& content,
                                           Action confirmAction, Action cancelAction, const std::string& confirmText,
                                           const std::string& cancelText, bool TimeAutoSelect, int AutoSelectTag) {
    OpenConfirmWindow(
        ui, UIWindowId::ConnectConfirm,
        MakeData(title, content, confirmAction, cancelAction, confirmText, cancelText, TimeAutoSelect, AutoSelectTag));
}
void UIExtension::CloseConnectConfirmWindow(UIComponent* ui) { Close(ui, UIWindowId::ConnectConfirm); }

void UIExtension::OpenFlyTextWindow(UIComponent* ui, const std::string& msg, Action closeCallBack, float tweenTime,
                                    float stayTime) {
    if (!ui) return;
    // Window data carries objects, so the function is wrapped in one. Without a function the
    // window gets null, not an empty Callback.
    Ref<Callback> callback = closeCallBack ? New<Callback>(std::move(closeCallBack)) : nullptr;
    // The window gets these by position: message, callback, fade time, stay time.
    ui->OpenWindow(UIWindowId::CommonFlyText, {msg, callback.Get(), tweenTime, stayTime});
}

void UIExtension::ShowTextOf(const std::string& key) { OpenFlyTextWindow(GameEntry::UI(), TextOf(key)); }
void UIExtension::ShowNotice(const std::string& key) {
    UIComponent* ui = GameEntry::UI();
    // A notice that comes while a message shows is dropped, not kept for later.
    if (ui && !ui->IsUIWindowOpened(UIWindowId::CommonFlyText))
        OpenFlyTextWindow(ui, PlayerService::Instnace()->TextAboutPartner(key));
}

void UIExtension::JoinRoomFail(ConnectResult status) {
    Log::Message("加入房间失败提示:{0}", ToText(status));
    // Stands for each result that none of the three checks below replaces.
    const char* key = "#T_NEW_FLY_TIPS_25";
    if (status == ConnectResult::RoomFull) key = "#T_NEW_FLY_TIPS_24";
    if (status == ConnectResult::PasswordError) key = "#T_NEW_FLY_TIPS_1";
    if (status == ConnectResult::RoomNotFound) key = "#T_NEW_FLY_TIPS_26";
    OpenFlyTextWindow(GameEntry::UI(), Format("{0} ErrorCode:{1}", TextOf(key), ToText(status)));
}

void UIExtension::OpenWaitingWindow(UIComponent* ui, const std::string& tag) {
    if (!ui) return;
    // Counted only when there is a UI to show the window, so without one no tag is left behind.
    ++WaitingTagCountDict[tag];
    ui->OpenWindow(UIWindowId::Waiting);
}

void UIExtension::CloseWaitingWindow(UIComponent* ui, const std::string& tag) {
    // After opening "a" twice and "b" once, it takes two closes of "a" and one of "b" until the
    // window goes. A tag that isn't counted changes nothing in the dictionary, so counts don't
    // fall below zero.
    int* count = WaitingTagCountDict.Find(tag);
    // The entry has to go at zero, because the next line looks at the number of tags, not at their
    // counts.
    if (count && --*count == 0) WaitingTagCountDict.Remove(tag);
    if (WaitingTagCountDict.Count() == 0) Close(ui, UIWindowId::Waiting);
}

void UIExtension::ForceCloseWaitingWindow(UIComponent* ui) {
    // Cleared as well as closed; otherwise old counts would keep the next waiting window open
    // after its own tag is done.
    WaitingTagCountDict.Clear();
    Close(ui, UIWindowId::Waiting);
}

void UIExtension::OpenWaitHostWindow(UIComponent* ui, float timeOut) {
    if (ui) ui->OpenWindow(UIWindowId::WaitHostPanel, {timeOut});
}
void UIExtension::CloseWaitHostWindow(UIComponent* ui) { Close(ui, UIWindowId::WaitHostPanel); }

void UIExtension::AutoSetActive(GameObject* obj, bool value) {
    // Compares the object's own flag, not whether its parents are active, and spares a SetActive
    // that would change nothing.
    if (obj->IsActiveSelf() != value) obj->SetActive(value);
}

std::string UIExtension::GetNikeName(const SDKUser& user) {
    // Without a nickname, an id of "abcdef123" gives "Guestabcdef". A shorter id is used whole,
    // and an empty one leaves "Guest".
    return user.nickname.empty() ? "Guest" + user.ObjectId.substr(0, 6) : user.nickname;
}
std::string UIExtension::GetAvaterStr(const SDKUser& user) { return user.avatar; }
