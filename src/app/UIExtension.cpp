#include "app/UIExtension.h"

#include "engine/Core.h"

void UIExtension::AutoSetActive(GameObject* obj, bool value) {
    if (obj->IsActiveSelf() != value) obj->SetActive(value);
}

namespace UIExtension {
std::string GetLocalString(UIComponent* ui, const std::string& key, const std::string& defaultValue) {
    return NotBuiltYet();
}
void OpenCommonConfirmWindow(UIComponent* ui, const std::string& title, const std::string& content,
                             Action confirmAction, Action cancelAction, const std::string& confirmText,
                             const std::string& cancelText, bool TimeAutoSelect, int AutoSelectTag) {
    NotBuiltYet();
}
void CloseCommonConfirmWindow(UIComponent* ui) { NotBuiltYet(); }
void OpenConnectConfirmWindow(UIComponent* ui, const std::string& title, const std::string& content,
                              Action confirmAction, Action cancelAction, const std::string& confirmText,
                              const std::string& cancelText, bool TimeAutoSelect, int AutoSelectTag) {
    NotBuiltYet();
}
void CloseConnectConfirmWindow(UIComponent* ui) { NotBuiltYet(); }
void OpenFlyTextWindow(UIComponent* ui, const std::string& msg, Action closeCallBack, float tweenTime, float stayTime) {
    NotBuiltYet();
}
void OpenWaitingWindow(UIComponent* ui, const std::string& tag) { NotBuiltYet(); }
void CloseWaitingWindow(UIComponent* ui, const std::string& tag) { NotBuiltYet(); }
void ForceCloseWaitingWindow(UIComponent* ui) { NotBuiltYet(); }
void OpenWaitHostWindow(UIComponent* ui, float timeOut) { NotBuiltYet(); }
void CloseWaitHostWindow(UIComponent* ui) { NotBuiltYet(); }
}  // namespace UIExtension
