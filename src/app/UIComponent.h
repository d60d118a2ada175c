#pragma once
#include "app/UIWindowBase.h"
#include "core/ComponentBase.h"
#include "engine/core/Dictionary.h"

class BeforeHideUiRootEvent;
class Camera;
class CanvasGroup;
class Material;
class UIBattleWindow;
class UILumenpane;
class qvLanguageManager;

// Opens and closes the windows of the online layer. They are the templates in the pack "windows_base_001", which have a
// UIWindowBase; those of higher groups lie above the others.
class UIComponent : public ComponentBase {
public:
    Ref<Camera> m_UICamera;
    Ref<Transform> m_UIRoot;
    Ref<Material> m_UIGreyMat;
    Ref<Material> m_otherUIGreyMat;
    std::vector<Ref<CanvasGroup>> aniCanvasGroupList;
    Ref<UIBattleWindow> battlePanel;  // of runs
    Ref<UILumenpane> uiWebView;

    // All windows of the scene, open or not, at the start.
    void RegisterAllWindow();
    void RegisterWindow(UIWindowBase* uiWindow);
    void UnregisterWindow(UIWindowBase* uiWindow);
    UIWindowBase* GetUIWindow(UIWindowId windowId) const;

    // A window that is open already stays as it is.
    void OpenWindow(UIWindowId uiWindowId, const UIWindowData& data = {});
    void CloseWindow(UIWindowBase* uiWindow);
    void CloseWindow(UIWindowId uiWindowId);
    bool IsUIWindowOpened(UIWindowId uiWindowId) const;
    bool GroupHaveWindowOpen(UIGroupId groupId) const;
    // Whether a window lies over the game.
    bool HasPopWindowOpened() const;

    // All windows at once.
    void ShowUIRoot();
    void HideUIRoot(bool fireEvent = true);
    bool IsUiRootActive() const;
    void SetAniGroupShow(bool isShow);

    // For images that are greyed out; the second one also keeps to masks.
    Material* GetUIGreyMaterial() const { return m_UIGreyMat; }
    Material* GetOtherUIGreyMaterial() const { return m_otherUIGreyMat; }
    // The texts of the GUI kit; null without a HUD.
    qvLanguageManager* GetLanguageManager();

    // Pages of the web: the publisher's support, and others.
    void OpenSupport();
    void OpenH5Url(const std::string& url);

    void OnAwake() override;
    void OnStart() override;
    void OnUpdate(float deltaTime, float realDeltaTime) override;

private:
    void MakeWindows();
    Routine ShowSupportPage();

    static inline Ref<qvLanguageManager> LanguageManager;
    Dictionary<UIWindowId, Ref<UIWindowBase>> m_WindowDict;
    Dictionary<UIWindowId, Ref<UIWindowBase>> m_OpenedWindowDict;
    Ref<BeforeHideUiRootEvent> hideUiRootEvent;
    bool m_isSupportOpening = false;
};
