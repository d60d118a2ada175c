#pragma once
#include "engine/gfx/Camera.h"
#include "guikit/qvControl.h"
#include "guikit/qvDrawCalls.h"

class MeshRenderer;
class Overlay;

// Draws the controls below its object with a camera of their own. All managers share the focus and the modal controls.
class qvGUIManager : public Component, public IQVControlHost {
public:
    CameraClearFlags overrideClearFlags = CameraClearFlags::Depth;
    Ref<Camera> renderCamera;
    bool overrideCamera = false;  // leaves the camera as it is
    float uiScale = 1;
    bool uiScaleLegacy = true;
    int fixedWidth = -1;  // negative: follows from the height
    int fixedHeight = 600;
    bool FixedAspect = false;  // 16:9
    bool pixelPerfectMode = true;
    Ref<qvAtlas> atlas;
    Ref<qvFontBase> defaultFont;
    bool mergeMaterials = false;
    int renderQueueBase = 3000;
    int renderQueueSecondDraw = -1;

    // --- Controls ---

    using IQVControlHost::AddControl;
    qvControl* AddControl(const ClassInfo& controlType) override;
    void AddControl(qvControl* child) override;
    qvControl* AddPrefab(GameObject* prefab) override;
    void BringToFront(qvControl* control);
    void SendToBack(qvControl* control);
    // In the order in which they were drawn.
    const std::vector<Ref<qvControl>>& ControlsRendered() const { return m_drawCalls.ControlsRendered(); }

    // --- Sizes ---

    // In GUI pixels.
    Vector2 GetScreenSize();
    // World units for a GUI pixel.
    float PixelsToUnits() const { return uiScale * (2.0f / fixedHeight); }
    float RenderAspect() const { return FixedAspect ? 1.7777778f : renderCamera->Aspect(); }
    // Of the screen, in the world: clockwise from the upper left.
    std::array<Vector3, 4> GetCorners();
    // From the upper left corner, y downward.
    Vector2 ScreenToGui(Vector2 position);
    Vector2 WorldPointToGUI(Vector3 worldPoint);
    float UIScale() const { return uiScale; }
    void SetUIScale(float value);
    bool UIScaleLegacyMode() const { return uiScaleLegacy; }
    void SetUIScaleLegacyMode(bool value);
    Vector2 UIOffset() const { return m_uiOffset; }
    void SetUIOffset(Vector2 value);
    int FixedHeight() const { return fixedHeight; }
    void SetFixedHeight(int value);
    int FixedWidth() const { return fixedWidth; }
    void SetFixedWidth(int value);
    bool PixelPerfectMode() const { return pixelPerfectMode; }
    void SetPixelPerfectMode(bool value);
    // The managers lay their controls out for the screen as it is now.
    static void ForceResolutionUpdates();
    bool ResolutionIsChanging = false;

    // --- Drawing ---

    qvAtlas* DefaultAtlas() const { return atlas; }
    void SetDefaultAtlas(qvAtlas* value);
    qvFontBase* DefaultFont() const { return defaultFont; }
    void SetDefaultFont(qvFontBase* value);
    Camera* RenderCamera() const { return renderCamera; }
    void SetRenderCamera(Camera* value);
    ::MeshRenderer* MeshRenderer() const { return m_meshRenderer; }
    int RenderQueueBase() const { return renderQueueBase; }
    void SetRenderQueueBase(int value);
    // Draws anew at the end of the frame; unchanged controls keep their triangles.
    void Invalidate();
    static void InvalidateAll();
    // With all controls; forced, at once.
    static void RefreshAll(bool force = false);
    void Render();
    // Ends the drawing that is under way; what was there stays for this frame.
    void AbortRender() { m_abortRendering = true; }
    // Keeps the picture as it is until it is resumed as often.
    void SuspendRendering() { ++m_suspendCount; }
    void ResumeRendering();
    int TotalDrawCalls() const { return m_drawCalls.Count(); }
    int FramesRendered() const { return m_framesRendered; }
    static inline Event<void(qvGUIManager* manager)> BeforeRender, AfterRender;
    static const std::vector<Ref<qvGUIManager>>& ActiveManagers() { return s_activeInstances; }

    // --- The focus, and who gets input ---

    static qvControl* ActiveControl() { return s_activeControl; }
    // Null takes it away.
    static void SetFocus(qvControl* control, bool allowScrolling = true);
    static bool HasFocus(const qvControl* control) { return control && s_activeControl == control; }
    static bool ContainsFocus(const qvControl* control);
    // The uppermost control at a point of the screen; null when there is none.
    static qvControl* HitTestAll(Vector2 screenPosition);
    qvControl* HitTest(Vector2 screenPosition);

    // While a control is modal, only it and those below it get input. The latest one counts. All of them lie above the
    // game; one that can be taken away by what is stronger says how.
    using ModalPoppedCallback = std::function<void(qvControl* control)>;
    static void PushModal(qvControl* control, ModalPoppedCallback callback = {}, std::function<void()> withdraw = {});
    static void PopModal();
    // Pops all that came later, without their callbacks.
    static void PopModalToControl(qvControl* control, bool includeControl = false);
    // Null when none is modal.
    static qvControl* GetModalControl();
    static bool PeekModal(const qvControl* control) { return control && GetModalControl() == control; }
    static bool ModalStackContainsControl(const qvControl* control);

    int CompareTo(const qvGUIManager* other) const;

    void WhenEnabled() override;
    void EachFrame() override;
    void EachFrameLate() override;
    void WhenDisabled() override;
    void WhenDestroyed() override;
    void WhenQuitting() override { m_shutdownInProcess = true; }

private:
    struct ModalControlReference {
        Ref<qvControl> control;
        ModalPoppedCallback callback;
        std::shared_ptr<Overlay> place;  // above the game
    };
    friend class qvGUICamera;
    static void SortManagers();

    void initialize();
    void invalidateAllControls();
    std::vector<Ref<qvControl>> getTopLevelControls() const;
    void NumberControls(qvControl* except, int first);
    static void updateRenderOrder(const std::vector<Ref<qvControl>>& topLevelControls);
    void updateDrawCalls();
    void updateRenderSettings();
    void updateRenderCamera();
    void FollowScreen();
    void onResolutionChanged();
    void onResolutionChanged(Vector2 oldSize, Vector2 currentSize);
    template <class T>
    void ChangeResolution(T& field, T value) {
        if (std::exchange(field, value) != value) onResolutionChanged();
    }

    static inline std::vector<Ref<qvGUIManager>> s_activeInstances;
    static inline Ref<qvControl> s_activeControl;
    static inline std::vector<ModalControlReference> s_modalControlStack;

    qvDrawCalls m_drawCalls;
    Ref<::MeshRenderer> m_meshRenderer;
    Vector2 m_cachedScreenSize;
    Vector2 m_uiOffset;
    int m_cachedChildCount = 0;
    int m_suspendCount = 0;
    int m_framesRendered = 0;
    bool m_isDirty = false;
    bool m_abortRendering = false;
    bool m_shutdownInProcess = false;
};
