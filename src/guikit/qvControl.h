#pragma once
#include "engine/Core.h"
#include "engine/core/AnyValue.h"
#include "engine/math/Bounds.h"
#include "engine/math/Plane.h"
#include "engine/math/Rect.h"
#include "guikit/qvEventArgs.h"

class Camera;
class qvAtlas;
class qvControl;
class qvControlAnchorLayout;
class qvFontBase;
class qvGUIManager;
class qvLanguageManager;
class qvRenderData;
struct qvRectOffset;

FLAGS(qvAnchorStyle, None = 0, Top = 1, Bottom = 2, Left = 4, Right = 8, All = 15, CenterHorizontal = 64,
      CenterVertical = 128, Proportional = 256);
ENUM(qvPivotPoint, TopLeft = 0, TopCenter = 1, TopRight = 2, MiddleLeft = 3, MiddleCenter = 4, MiddleRight = 5,
     BottomLeft = 6, BottomCenter = 7, BottomRight = 8);

using ChildControlEventHandler = void(qvControl* container, qvControl* child);
using FocusEventHandler = void(qvControl* control, qvFocusEventArgs* args);
using DragEventHandler = void(qvControl* control, qvDragEventArgs* dragEvent);
using KeyPressHandler = void(qvControl* control, qvKeyEventArgs* keyEvent);
using ControlMultiTouchEventHandler = void(qvControl* control, qvTouchEventArgs* touchData);
using ControlCallbackHandler = void(qvControl* control);
using MouseEventHandler = void(qvControl* control, qvMouseEventArgs* mouseEvent);
template <class T>
using PropertyChangedEventHandler = void(qvControl* control, T value);

// Something that controls can stand on: another control, or the GUI manager.
struct IQVControlHost {
    virtual ~IQVControlHost() = default;
    // Makes a control of the class on an object of its own, below this one.
    virtual qvControl* AddControl(const ClassInfo& controlType) = 0;
    virtual void AddControl(qvControl* child) = 0;
    virtual qvControl* AddPrefab(GameObject* prefab) = 0;

    template <class T>
    T* AddControl() {
        return static_cast<T*>(AddControl(ClassInfoOf<T>));
    }
};

struct IDezavazovivFocusable {
    virtual ~IDezavazovivFocusable() = default;
    virtual void Focus(bool allowScrolling = true) = 0;
};

// The base of every control of the GUI kit. The hierarchy of objects is the hierarchy of controls; places and sizes are
// GUI pixels.
class qvControl : public Component, public IQVControlHost, public IDezavazovivFocusable {
public:
    using AnchorLayout = qvControlAnchorLayout;

    // Those that are switched on, in the order in which they were.
    static const std::vector<Ref<qvControl>>& ActiveInstances() { return s_activeInstances; }

    Event<ChildControlEventHandler> ControlAdded, ControlRemoved;
    Event<FocusEventHandler> GotFocus, EnterFocus, LostFocus, LeaveFocus;
    Event<PropertyChangedEventHandler<bool>> ControlShown, ControlHidden, ControlClippingChanged;
    Event<PropertyChangedEventHandler<int>> TabIndexChanged;
    Event<PropertyChangedEventHandler<Vector2>> PositionChanged, SizeChanged;
    Event<PropertyChangedEventHandler<Color32>> ColorChanged;
    Event<PropertyChangedEventHandler<bool>> IsVisibleChanged, IsEnabledChanged;
    Event<PropertyChangedEventHandler<float>> OpacityChanged;
    Event<PropertyChangedEventHandler<qvAnchorStyle>> AnchorChanged;
    Event<ControlCallbackHandler> LanguageChanged;
    Event<PropertyChangedEventHandler<qvPivotPoint>> PivotChanged;
    Event<PropertyChangedEventHandler<int>> ZOrderChanged;
    Event<DragEventHandler> DragStart, DragEnd, DragDrop, DragEnter, DragLeave, DragOver;
    Event<KeyPressHandler> KeyPress, KeyDown, KeyUp;
    Event<ControlMultiTouchEventHandler> MultiTouch;
    Event<ControlCallbackHandler> MultiTouchEnd;
    Event<MouseEventHandler> MouseEnter, MouseMove, MouseHover, MouseLeave, MouseDown, MouseUp, MouseWheel, Click,
        DoubleClick;
    Event<void(qvControl* control, Vector3 before, Vector3 after)> ResolutionChangedPostLayout;

    // Authored.
    qvAnchorStyle anchorStyle = qvAnchorStyle::None;
    bool isEnabled = true;
    bool isVisible = true;
    bool isInteractive = true;
    std::string tooltip;
    qvPivotPoint pivot = qvPivotPoint::TopLeft;
    int zindex = INT32_MAX;
    Color32 color{255, 255, 255, 255};
    Color32 disabledColor{255, 255, 255, 255};
    Vector2 size;
    Vector2 minSize;
    Vector2 maxSize;
    bool clipChildren = false;
    bool inverseClipChildren = false;
    int tabIndex = -1;
    bool canFocus = false;
    bool autoFocus = false;
    bool isLocalized = false;
    Vector2 hotZoneScale{1, 1};
    bool allowSignalEvents = true;
    Ref<AnchorLayout> layout;  // without one, the control stands where its object does
    bool ForceSuspendLayout = false;
    bool PrecludeUpdateCycle = false;  // its object isn't watched

    // Controls below this one, in z-order.
    qvControl* Parent() const { return m_parent; }
    const std::vector<Ref<qvControl>>& Controls() const { return m_controls; }
    qvControl* GetRootContainer();
    bool Contains(const qvControl* child) const;
    bool IsTopLevelControl(const qvGUIManager* manager) const;
    qvControl* Find(std::string_view name);
    template <class T>
    T* Find(std::string_view name) {
        return static_cast<T*>(Find(name, ClassInfoOf<T>));
    }
    using IQVControlHost::AddControl;
    qvControl* AddControl(const ClassInfo& controlType) override;
    void AddControl(qvControl* child) override;
    qvControl* AddPrefab(GameObject* prefab) override;
    void RemoveControl(qvControl* child);
    // Finds out which controls stand below this one now; unforced, only when their number has changed.
    void updateControlHierarchy(bool force = false);

    int ZOrder() const { return zindex; }
    void SetZOrder(int order);
    virtual void BringToFront();
    virtual void SendToBack();
    void RebuildControlOrder();
    int TabIndex() const { return tabIndex; }
    void SetTabIndex(int index);
    int RenderOrder() const { return m_renderOrder; }
    void setRenderOrder(int& order);
    int CompareTo(const qvControl* other) const;

    // With those of all ancestors; the raw form is the control's own flag.
    bool IsEnabled() const;
    void SetIsEnabled(bool value);
    void Enable() { SetIsEnabled(true); }
    void Disable() { SetIsEnabled(false); }
    bool IsVisible() const;
    bool GetIsVisibleRaw() const { return isVisible; }
    void SetIsVisible(bool value);
    void Show() { SetIsVisible(true); }
    void Hide() { SetIsVisible(false); }
    virtual bool IsInteractive() const { return isInteractive; }
    virtual void SetIsInteractive(bool value);
    const std::string& Tooltip() const { return tooltip; }
    void SetTooltip(std::string text);
    Object* Tag() const { return m_tag; }
    void SetTag(Object* tag) { m_tag = tag; }

    float Opacity() const { return color.a / 255.0f; }
    void SetOpacity(float opacity);
    Color32 GetColor() const { return color; }
    // Leaves the opacity as it is.
    void SetColor(Color32 value);
    Color32 DisabledColor() const { return disabledColor; }
    void SetDisabledColor(Color32 value);
    float CalculateOpacity() const;
    Color32 ApplyOpacity(Color32 value) const;
    bool ClipChildren() const { return clipChildren; }
    void SetClipChildren(bool value);
    bool InverseClipChildren() const { return inverseClipChildren; }
    void SetInverseClipChildren(bool value);
    bool IsControlClipped() const { return m_isControlClipped; }
    void setClippingState(bool isClipped);
    Vector2 HotZoneScale() const { return hotZoneScale; }
    void SetHotZoneScale(Vector2 scale);
    bool ContainsMouse() const { return m_isMouseHovering; }
    bool AllowSignalEvents() const { return allowSignalEvents; }
    void SetAllowSignalEvents(bool value) { allowSignalEvents = value; }

    float PixelsToUnits() const;
    // The upper left corner from the parent object, y upward.
    Vector3 Position() const;
    void SetPosition(Vector3 position);
    // From the parent's upper left corner, y downward.
    Vector3 RelativePosition();
    void SetRelativePosition(Vector3 position);
    Vector2 GetAbsolutePosition();
    Vector2 Size() const { return size; }
    void SetSize(Vector2 value);
    float Width() const { return size.x; }
    void SetWidth(float width) { SetSize({width, size.y}); }
    float Height() const { return size.y; }
    void SetHeight(float height) { SetSize({size.x, height}); }
    Vector2 MinimumSize() const { return minSize; }
    void SetMinimumSize(Vector2 value);
    Vector2 MaximumSize() const { return maxSize; }
    void SetMaximumSize(Vector2 value);
    virtual Vector2 CalculateMinimumSize() const { return minSize; }
    qvPivotPoint Pivot() const { return pivot; }
    void SetPivot(qvPivotPoint value);
    qvAnchorStyle Anchor();
    void SetAnchor(qvAnchorStyle value);
    void PerformLayout();
    void ResetLayout(bool recursive = false, bool force = false);
    void SuspendLayout();
    void ResumeLayout();
    bool IsLayoutSuspended() const;
    bool IsPerformingLayout() const;
    virtual void MakePixelPerfect(bool recursive = true) {}
    // Upper left, upper right, lower left, lower right, in the world.
    const std::array<Vector3, 4>& GetCorners();
    Vector3 GetCenter();
    Bounds GetBounds();
    Rect GetScreenRect();
    // Around the area in which children show, which may have a padding.
    const std::array<Plane, 4>& GetClippingPlanes();
    virtual const qvRectOffset& GetClipPadding() const;
    Vector3 transformOffset(Vector3 offset) const;
    Vector3 getScaledDirection(Vector3 direction) const;

    virtual bool CanFocus() const { return canFocus && IsInteractive(); }
    virtual void SetCanFocus(bool value) { canFocus = value; }
    virtual bool HasFocus() const;
    virtual bool ContainsFocus() const;
    bool IsCanFocus() const;
    void Focus(bool allowScrolling = true) override;
    void Unfocus();
    bool AutoFocus() const { return autoFocus; }
    void SetAutoFocus(bool value);
    void DoClick();
    // Whether the ray meets the control's plane, and within the control if that clips its children.
    bool HitTest(const Ray& ray);
    // Where the ray meets the area that players can touch; nothing when it doesn't.
    std::optional<Vector3> MeetHotZone(const Ray& ray);
    // In pixels from the upper left corner, y downward.
    Vector2 GetHitPosition(const Ray& ray);
    bool GetHitPosition(const Ray& ray, Vector2& position, bool clamp = true);
    Vector2 GetHitPosition(const qvMouseEventArgs* args);

    bool IsInvalid() const { return m_isControlInvalidated; }
    uint32_t Version() const { return m_version; }
    virtual void Invalidate();
    // Null for a control that doesn't show.
    qvRenderData* Render();
    qvGUIManager* GUIManager() const { return GetManager(); }
    qvGUIManager* GetManager() const;
    Camera* GetCamera();

    bool IsLocalized() const { return isLocalized; }
    void SetIsLocalized(bool value);
    void Localize();
    std::string getLocalizedValue(const std::string& key);
    std::string ForceGetLocalizedValue(const std::string& key);
    qvLanguageManager* GetLanguageManager();
    const std::string& GetLocalizationKey() const { return m_localizationKey; }
    void ForceUpdateCachedParentTransform();

    // Calls the methods of that name on the components of this or another object; true when there was one.
    bool Signal(const std::string& eventName, std::initializer_list<AnyValue> arguments);
    bool Signal(GameObject* target, const std::string& eventName, std::initializer_list<AnyValue> arguments);
    // The same on the ancestors' objects, until one answers.
    bool SignalHierarchy(const std::string& eventName, std::initializer_list<AnyValue> arguments);
    void RemoveEventHandlers(const std::string& eventName);
    void RemoveAllEventHandlers();

    // Raise the event of their name and pass it on to the parent; overriding methods call these.
    virtual void OnDragStart(qvDragEventArgs* args);
    virtual void OnDragEnd(qvDragEventArgs* args);
    virtual void OnDragDrop(qvDragEventArgs* args);
    virtual void OnDragEnter(qvDragEventArgs* args);
    virtual void OnDragLeave(qvDragEventArgs* args);
    virtual void OnDragOver(qvDragEventArgs* args);
    virtual void OnMultiTouchEnd();
    virtual void OnMultiTouch(qvTouchEventArgs* args);
    virtual void OnMouseEnter(qvMouseEventArgs* args);
    virtual void OnMouseLeave(qvMouseEventArgs* args);
    virtual void OnMouseMove(qvMouseEventArgs* args);
    virtual void OnMouseHover(qvMouseEventArgs* args);
    virtual void OnMouseWheel(qvMouseEventArgs* args);
    virtual void OnMouseDown(qvMouseEventArgs* args);
    virtual void OnMouseUp(qvMouseEventArgs* args);
    virtual void OnClick(qvMouseEventArgs* args);
    virtual void OnDoubleClick(qvMouseEventArgs* args);
    virtual void OnKeyPress(qvKeyEventArgs* args);
    virtual void OnKeyDown(qvKeyEventArgs* args);
    virtual void OnTabKeyPressed(qvKeyEventArgs* args);
    virtual void OnKeyUp(qvKeyEventArgs* args);
    virtual void OnEnterFocus(qvFocusEventArgs* args);
    virtual void OnLeaveFocus(qvFocusEventArgs* args);
    virtual void OnGotFocus(qvFocusEventArgs* args);
    virtual void OnLostFocus(qvFocusEventArgs* args);

    virtual void OnLocalize();
    // Fills the render data; empty for a control that only holds others.
    virtual void OnRebuildRenderData() {}
    virtual void OnControlAdded(qvControl* child);
    virtual void OnControlRemoved(qvControl* child);
    virtual void OnPositionChanged();
    virtual void OnSizeChanged();
    virtual void OnPivotChanged();
    virtual void OnAnchorChanged();
    virtual void OnOpacityChanged();
    virtual void OnColorChanged();
    virtual void OnZOrderChanged();
    virtual void OnTabIndexChanged();
    virtual void OnControlClippingChanged();
    virtual void OnIsVisibleChanged();
    virtual void OnIsEnabledChanged();
    virtual void OnResolutionChanged(Vector2 previousResolution, Vector2 currentResolution);

    void WhenCreated() override;
    void WhenEnabled() override;
    void EachFrame() override;
    void EachFrameLate() override;
    void WhenDisabled() override;
    void WhenDestroyed() override;
    void WhenQuitting() override;

protected:
    // Stores something that shows.
    template <class T>
    void Change(T& field, std::type_identity_t<T> value) {
        if (field == value) return;
        field = std::move(value);
        Invalidate();
    }
    void ChangeAtlas(Ref<qvAtlas>& own, qvAtlas* value);
    // What the control was given, else what its manager has.
    qvAtlas* AtlasOrDefault(Ref<qvAtlas>& own);
    qvFontBase* FontOrDefault(const Ref<qvFontBase>& own) const;

    void raiseSizeChangedEvent() { SizeChanged(this, size); }
    void raiseMouseDownEvent(qvMouseEventArgs* args) { MouseDown(this, args); }
    void raiseMouseMoveEvent(qvMouseEventArgs* args) { MouseMove(this, args); }
    void raiseMouseWheelEvent(qvMouseEventArgs* args) { MouseWheel(this, args); }

    // For containers.
    void TakeHalfOfScreen();  // without a size of their own
    void FitToContents();
    void CenterChildControls();  // moves them all together into the middle
    // After the size was changed: margins follow, unless the first layout still has to come.
    void AnchorNewSize();
    // A place in the control, in pixels from its upper left corner.
    Vector3 PointInWorld(Vector2 fromUpperLeft) const;
    // Which part of the way between two points in the world the ray comes nearest to; nothing when it misses the
    // control's plane.
    std::optional<float> PartAlong(const Ray& ray, Vector3 start, Vector3 end) const;

    Ref<qvRenderData> m_renderData;
    std::string m_localizationKey;
    bool m_isControlInvalidated = true;

private:
    qvControl* Find(std::string_view name, const ClassInfo& controlType);
    void Adopt(qvControl* child);
    void SetControlIndex(qvControl* child, int order);
    void SortControls();
    void RenumberControls();
    void initializeControl();
    void updateVersion();
    void InvalidateManager();
    void NoticeMovement();
    void ensureLayoutExists();
    void setPositionInternal(Vector3 position);
    void MoveTo(Vector3 localPosition);
    std::array<Vector3, 4> CornersOf(Vector2 scale) const;
    void DoAutoFocus();
    Routine FocusNextFrame();
    template <class E, class Args>
    void Tell(const char* eventName, E& event, Args* args);
    template <class E>
    void TellOfDrag(const char* eventName, E& event, qvDragEventArgs* args);

    static inline std::vector<Ref<qvControl>> s_activeInstances;
    static inline uint32_t s_versionCounter = 0;

    Ref<qvControl> m_parent;
    std::vector<Ref<qvControl>> m_controls;
    mutable Ref<qvGUIManager> m_cachedManager;
    Ref<qvLanguageManager> m_languageManager;
    bool m_languageManagerChecked = false;
    // The object as it was last seen.
    Ref<Transform> m_cachedParentTransform;
    int m_cachedChildCount = 0;
    Vector3 m_cachedPosition;
    Quaternion m_cachedRotation;
    Vector3 m_cachedScale;

    std::array<Vector3, 4> m_corners;
    std::array<Plane, 4> m_clippingPlanes;
    int m_renderOrder = -1;
    uint32_t m_version = 0;
    bool m_isControlInitialized = false;
    bool m_isControlClipped = false;
    bool m_isMouseHovering = false;
    bool m_isRendering = false;
    bool m_performingLayout = false;
    bool m_isDisposing = false;
    bool m_shutdownInProgress = false;
    Ref<Object> m_tag;
};
