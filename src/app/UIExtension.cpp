#include "app/UIExtension.h"

#include "app/GameEntry.h"
#include "app/Questions.h"
#include "app/UICommonFlyTextWindow.h"
#include "app/UIComponent.h"
#include "app/UIConfirmWindow.h"
#include "engine/core/Dictionary.h"
#include "engine/scene/WorldStatic.h"
#include "guikit/qvLanguageManager.h"
#include "net/PlayerService.h"
#include "online/FriendService.h"
#include "online/SDKRecords.h"
#include "run/GameManager.h"

namespace {
Dictionary<std::string, int> WaitingTagCountDict;
WORLD_STATIC(WaitingTagCountDict);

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

std::string UIExtension::GetLocalString(UIComponent* ui, const std::string& key, const std::string& defaultValue) {
    qvLanguageManager* texts = ui ? ui->GetLanguageManager() : nullptr;
    if (!texts) return defaultValue;
    std::string text = texts->GetValue(key);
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
    if (!ui) return;
    Questions::Ask(
        MakeData(title, content, confirmAction, cancelAction, confirmText, cancelText, TimeAutoSelect, AutoSelectTag));
}

void UIExtension::AskWhenCalm(const std::string& title, const std::string& content, Action confirmAction,
                              Action cancelAction, const std::string& confirmText, const std::string& cancelText,
                              bool TimeAutoSelect) {
    if (!GameEntry::UI()) return;
    const Ref<UICommonConfirmData> question =
        MakeData(title, content, confirmAction, cancelAction, confirmText, cancelText, TimeAutoSelect, 2);
    question->Urgency = QuestionUrgency::News;
    Questions::Ask(question);
}

void UIExtension::TellLastWord(const std::string& title, const std::string& content, Action confirmAction) {
    if (!GameEntry::UI()) return;
    const Ref<UICommonConfirmData> word = MakeData(title, content, confirmAction, nullptr, "", "", false, 2);
    word->Urgency = QuestionUrgency::LastWord;
    Questions::Ask(word);
}

void UIExtension::CloseCommonConfirmWindow(UIComponent* ui) { Close(ui, UIWindowId::CommonConfirm); }

void UIExtension::AskToLeaveHall(Action cancelAction) {
    UIComponent* ui = GameEntry::UI();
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
    Ref<Callback> callback = closeCallBack ? New<Callback>(std::move(closeCallBack)) : nullptr;
    ui->OpenWindow(UIWindowId::CommonFlyText, {msg, callback.Get(), tweenTime, stayTime});
}

void UIExtension::ShowTextOf(const std::string& key) { OpenFlyTextWindow(GameEntry::UI(), TextOf(key)); }
void UIExtension::ShowNotice(const std::string& key) {
    UIComponent* ui = GameEntry::UI();
    if (ui && !ui->IsUIWindowOpened(UIWindowId::CommonFlyText))
        OpenFlyTextWindow(ui, PlayerService::Instnace()->TextAboutPartner(key));
}

void UIExtension::OpenWaitingWindow(UIComponent* ui, const std::string& tag) {
    if (!ui) return;
    ++WaitingTagCountDict[tag];
    ui->OpenWindow(UIWindowId::Waiting);
}

void UIExtension::CloseWaitingWindow(UIComponent* ui, const std::string& tag) {
    int* count = WaitingTagCountDict.Find(tag);
    if (count && --*count == 0) WaitingTagCountDict.Remove(tag);
    if (WaitingTagCountDict.Count() == 0) Close(ui, UIWindowId::Waiting);
}

void UIExtension::ForceCloseWaitingWindow(UIComponent* ui) {
    WaitingTagCountDict.Clear();
    Close(ui, UIWindowId::Waiting);
}

void UIExtension::OpenWaitHostWindow(UIComponent* ui, float timeOut) {
    if (ui) ui->OpenWindow(UIWindowId::WaitHostPanel, {timeOut});
}
void UIExtension::CloseWaitHostWindow(UIComponent* ui) { Close(ui, UIWindowId::WaitHostPanel); }

void UIExtension::AutoSetActive(GameObject* obj, bool value) {
    if (obj->IsActiveSelf() != value) obj->SetActive(value);
}

std::string UIExtension::GetNikeName(const SDKUser& user) {
    return user.nickname.empty() ? "Guest" + user.ObjectId.substr(0, 6) : user.nickname;
}
std::string UIExtension::GetAvaterStr(const SDKUser& user) { return user.avatar; }
