#pragma once
#include <functional>
#include <string>

class GameObject;
class UIComponent;
struct SDKUser;
enum class ConnectResult : int;

// The windows that everybody uses. Without the shell, as in scenes for trying things out, nothing opens.
namespace UIExtension {
using Action = std::function<void()>;

// The text of a "#T_" key in the player's language.
std::string GetLocalString(UIComponent* ui, const std::string& key, const std::string& defaultValue = "");
std::string TextOf(const std::string& key, const std::string& defaultValue = "");

// A question. A button shows when it has an action; without a text it has the usual one. With TimeAutoSelect the window
// answers by itself after a time, 1 with confirm and 2 with cancel.
void OpenCommonConfirmWindow(UIComponent* ui, const std::string& title, const std::string& content,
                             Action confirmAction, Action cancelAction, const std::string& confirmText = "",
                             const std::string& cancelText = "", bool TimeAutoSelect = false, int AutoSelectTag = 2);
void CloseCommonConfirmWindow(UIComponent* ui);
// The same for what others ask him: it waits for the end of a fight, and comes again when one begins.
void AskWhenCalm(const std::string& title, const std::string& content, Action confirmAction, Action cancelAction,
                 const std::string& confirmText = "", const std::string& cancelText = "", bool TimeAutoSelect = false);
// For what can't be declined. It takes the place of any other question.
void TellLastWord(const std::string& title, const std::string& content, Action confirmAction);
// Whether to give up the hall for another mode.
void AskToLeaveHall(Action cancelAction);
// The same over everything else, for connections.
void OpenConnectConfirmWindow(UIComponent* ui, const std::string& title, const std::string& content,
                              Action confirmAction, Action cancelAction, const std::string& confirmText = "",
                              const std::string& cancelText = "", bool TimeAutoSelect = false, int AutoSelectTag = 2);
void CloseConnectConfirmWindow(UIComponent* ui);

// A short message that goes by itself; times are seconds.
void OpenFlyTextWindow(UIComponent* ui, const std::string& msg, Action closeCallBack = {}, float tweenTime = 0.3f,
                       float stayTime = 1.2f);
// The same for the text of a key; ShowNotice only while no other message shows, and with the partner's name in its
// place.
void ShowTextOf(const std::string& key);
void ShowNotice(const std::string& key);
// Why a room can't be joined.
void JoinRoomFail(ConnectResult status);

// Stays until every tag has been closed as often as it was opened.
void OpenWaitingWindow(UIComponent* ui, const std::string& tag);
void CloseWaitingWindow(UIComponent* ui, const std::string& tag);
void ForceCloseWaitingWindow(UIComponent* ui);
void OpenWaitHostWindow(UIComponent* ui, float timeOut);
void CloseWaitHostWindow(UIComponent* ui);

void AutoSetActive(GameObject* obj, bool value);

std::string GetNikeName(const SDKUser& user);
// The address of the picture.
std::string GetAvaterStr(const SDKUser& user);
}  // namespace UIExtension
