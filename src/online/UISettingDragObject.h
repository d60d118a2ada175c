/*
 * Describes one movable control to the window that arranges them: its key, its step of size, its
 * transparency and the places barred to it. The setters for the key and the step only store a
 * number; whoever calls them has to resize the control itself.
 */
#pragma once
#include "app/UIElementBase.h"
#include "engine/widgets/PointerEvents.h"
#include "input/TouchKeyType.h"

class CanvasGroup;
class LayoutRect;

// One of the touch screen's controls in the window where players move them.
class UISettingDragObject : public UIElementBase, public IPointerClick, public IPointerDrag {
public:
    Ref<GameObject> m_IconBtn, m_IconStick;
    Event<void(UISettingDragObject* self)> onClick;
    // While it is dragged, and when it goes back.
    Event<void()> onMoved;

    TouchKeyType KeyType() const { return m_KeyType; }
    void SetKeyType(TouchKeyType keyType) { m_KeyType = keyType; }
    int ScaleIndex() const { return m_ScaleIndex; }
    void SetScaleIndex(int scaleIndex) { m_ScaleIndex = scaleIndex; }
    float Transparent() const { return m_Transparent; }
    void SetTransparent(float transparent);
    void SetLimitRectTransList(const std::vector<Ref<LayoutRect>>& areas) { m_LimitRectTransList = areas; }
    void ShowAsStick(bool isStick);
    // Inside the class this name hides the type of the same name, so the type has to be written as
    // ::Rect there.
    LayoutRect& Rect() const { return *m_SelfTrans; }

    void OnAwake() override;
    void OnPointerClick(const PointerEvent& event) override;
    void OnBeginDrag(const PointerEvent& event) override;
    void OnDrag(const PointerEvent& event) override;
    void OnEndDrag(const PointerEvent& event) override;

private:
    bool IsInLimitAreaList() const;
    bool IsOnAnother() const;

    Ref<LayoutRect> m_SelfTrans;
    Ref<CanvasGroup> canvasGroup;
    // Copied from the list handed over, so later changes to that list don't reach the control.
    std::vector<Ref<LayoutRect>> m_LimitRectTransList;  // where it can't be dropped
    // Local position at the start of the current drag; it means something only until that drag
    // ends.
    Vector3 m_StartPoint;
    // An index into the window's list of scales, not a factor.
    int m_ScaleIndex = 0;
    float m_Transparent = 0;
    TouchKeyType m_KeyType = TouchKeyType::None;
};
