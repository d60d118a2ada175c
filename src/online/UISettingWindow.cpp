/*
 * Shows the touch screen's controls as they are saved and lets the player move, scale and fade
 * them. RefreshUI fills the controls from m_SettingData; after that, changes live in the controls
 * alone until OnBtnSaveClick collects them, which is why cancelling has nothing to undo. The plus
 * and minus buttons and the slider act on m_Selected, and PlaceCover keeps the cover on it. Key
 * types have to be given out before sizes, as the size depends on the type.
 */
#include "online/UISettingWindow.h"

#include "app/GameEntry.h"
#include "app/UIComponent.h"
#include "app/UIExtension.h"
#include "engine/core/JsonRecords.h"
#include "engine/gfx/Display.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Selection.h"
#include "engine/widgets/Slider.h"
#include "input/InputManagerEx.h"
#include "input/SettingKeyData.h"
#include "input/SettingService.h"
#include "online/AnalyticsRecords.h"
#include "online/SDKEntry.h"
#include "online/UISettingDragObject.h"

static constexpr auto& ScaleList = SettingKeyData::ScaleList;

CLASS(UISettingWindow, UILevelWindowBase, m_BtnLeftJoystick, m_BtnBlank, m_BtnReload, m_BtnFire, m_BtnRightRoll,
      m_BtnFunc, m_BtnLeftRoll, m_UseItemBtn, m_OldUseItem, m_OldUseWeapon, joystickCenter, m_SelectCover, m_BtnMinus,
      m_BtnPlus, m_BtnInit, m_BtnCancel, m_BtnSave, addAndMinusparent, m_TextBtnInit, m_TextBtnCancel, m_TextBtnSave,
      m_SliderText, m_Slider, m_LimitAreaList);

static void SetText(Label* label, const char* key) { label->SetText(UIExtension::TextOf(key)); }

static bool IsBox(TouchKeyType type) {
    return type == TouchKeyType::OldUseItemBtn || type == TouchKeyType::OldUseWeapon;
}

// In units, before it is scaled.
static Vector2 BaseSizeOf(TouchKeyType type) {
    // These two have a size of their own, and SelectBtn offers neither scaling nor fading for
    // them.
    if (IsBox(type)) return {200, 120};
    return type == TouchKeyType::UseItemBtn ? Vector2(135, 135) : Vector2(182, 182);
}

static void ApplyToTouchScreen() {
    // Without an instance there are no controls to change, and the settings are left to
    // themselves.
    if (InputManagerEx* controls = InputManagerEx::Instance()) controls->ApplySettingKeyData();
}

// By the numbers of their keys.
std::array<UISettingDragObject*, 10> UISettingWindow::Controls() const {
    // The order matters: RefreshUI numbers the controls from 1 along this list and turns the
    // number into the key type. An entry put in the middle would shift the keys of those after it.
    return {m_BtnLeftJoystick, m_BtnBlank,    m_BtnReload,  m_BtnFire,    m_BtnRightRoll,
            m_BtnFunc,         m_BtnLeftRoll, m_UseItemBtn, m_OldUseItem, m_OldUseWeapon};
}

void UISettingWindow::OnStart() {
    for (UISettingDragObject* control : Controls()) {
        control->onClick.Add<&UISettingWindow::SelectBtn>(this);
        // Fires during a drag and when a control goes back, so the cover stays on it both ways.
        control->onMoved.Add<&UISettingWindow::PlaceCover>(this);
        control->SetLimitRectTransList(m_LimitAreaList);
    }
    m_BtnMinus->OnClick.Add<&UISettingWindow::OnBtnMinusClick>(this);
    m_BtnPlus->OnClick.Add<&UISettingWindow::OnBtnPlusClick>(this);
    m_BtnInit->OnClick.Add<&UISettingWindow::OnBtnInitClick>(this);
    m_BtnCancel->OnClick.Add<&UISettingWindow::OnBtnCancelClick>(this);
    m_BtnSave->OnClick.Add<&UISettingWindow::OnBtnSaveClick>(this);
    m_Slider->OnValueChanged.Add<&UISettingWindow::OnSlider_ValueChange>(this);
}

void UISettingWindow::OnOpen(const UIWindowData& data) {
    UIWindowBase::OnOpen(data);
    if (data.empty()) return;
    m_SettingData = SettingService::Instnace()->SettingData();
    OnOpenUI();
    RefreshUI();
}

void UISettingWindow::OnOpenUI() {
    SetText(m_TextBtnInit, "#T_RESET");
    SetText(m_TextBtnCancel, "#T_CANCEL");
    SetText(m_TextBtnSave, "#T_SAVE");
    SetText(m_SliderText, "#T_TRANSPARENT");
}

void UISettingWindow::OnFocus() { Selection::Select(m_BtnSave); }

// --- Showing the settings ---

void UISettingWindow::RefreshUI() {
    m_BtnLeftRoll->gameObject()->SetActive(m_SettingData->IsLeftRoll);
    // Either of the two settings is enough to show the stick's picture.
    m_BtnFire->ShowAsStick(m_SettingData->IsManualFire || m_SettingData->IsPushAutoAim);
    m_BtnRightRoll->ShowAsStick(m_SettingData->IsManualRoll);
    m_BtnLeftRoll->ShowAsStick(m_SettingData->IsManualRoll);

    int number = 1;
    for (UISettingDragObject* control : Controls()) {
        // First in the loop, because both the lookup of the saved key and BaseSizeOf go by this
        // type. m_BtnLeftJoystick gets 1 and m_OldUseWeapon 10.
        control->SetKeyType(static_cast<TouchKeyType>(number++));
        // A control without saved data stays where it is, with its size unchanged.
        if (const SettingKeyData* key = m_SettingData->GetSettingKeyData(control->KeyType()))
            UpdateBtnViewBySetting(*control, *key);
    }
    m_BtnFunc->gameObject()->SetActive(false);  // it always lies where the reload button does
    // Makes sure that something is selected, since plus, minus and PlaceCover use m_Selected
    // without a test.
    SelectBtn(m_BtnLeftJoystick);
}

void UISettingWindow::UpdateBtnViewBySetting(UISettingDragObject& btn, const SettingKeyData& keyData) {
    const Vector2 place = SettingService::PlaceOf(keyData);
    // The saved place is on the screen, the control's is within its parent. If it can't be
    // converted, the control goes to the parent's origin.
    btn.transform()->SetLocalPosition(Vector3(btn.Rect().ParentRect()->ScreenToLocal(place).value_or(Vector2())));
    // A saved level outside the list would otherwise read past its ends.
    const int scaleIndex = std::clamp(keyData.KeyScaleLevel, 0, static_cast<int>(ScaleList.size()) - 1);
    btn.SetScaleIndex(scaleIndex);
    // Reckoned as in SetScaleIndex, so selecting a control doesn't change its size. With a factor
    // of 1 and a screenScale of 2, a base of 182 gives 364.
    btn.Rect().SetSize(BaseSizeOf(btn.KeyType()) * ScaleList[scaleIndex] * InputManagerEx::screenScale);
    btn.SetTransparent(keyData.Transparent);
}

// --- The selected control ---

void UISettingWindow::SelectBtn(UISettingDragObject* btn) {
    // Has to be set before the rest, which works on m_Selected: otherwise the scale and the
    // slider's value would go to the control chosen before.
    m_Selected = btn;
    const TouchKeyType type = btn->KeyType();
    m_Slider->gameObject()->SetActive(!IsBox(type));
    // The item button can be faded but not scaled.
    addAndMinusparent->SetActive(!IsBox(type) && type != TouchKeyType::UseItemBtn);
    // Passes the control its own step, which leaves it as it is but shows or hides plus and minus
    // to suit it.
    SetScaleIndex(btn->ScaleIndex());
    PlaceCover();
    m_Slider->SetValue(btn->Transparent());
}

void UISettingWindow::PlaceCover() {
    // The local position is that of the pivot, so with a different pivot the cover would lie
    // beside the control.
    m_SelectCover->SetPivot(m_Selected->Rect().pivot);
    m_SelectCover->SetSize(m_Selected->Rect().Size());
    m_SelectCover->transform()->SetLocalPosition(m_Selected->transform()->LocalPosition());
}

void UISettingWindow::SetScaleIndex(int scaleIndex) {
    constexpr float JoystickCenterSizeMultiple = 0.4f;
    constexpr int kLast = static_cast<int>(ScaleList.size()) - 1;
    // Plus and minus pass one step more or less without looking; this keeps them inside the list.
    // The button that would lead beyond the end is hidden below.
    scaleIndex = std::clamp(scaleIndex, 0, kLast);
    m_BtnMinus->gameObject()->SetActive(scaleIndex > 0);
    m_BtnPlus->gameObject()->SetActive(scaleIndex < kLast);
    m_Selected->SetScaleIndex(scaleIndex);
    const Vector2 size = BaseSizeOf(m_Selected->KeyType()) * ScaleList[scaleIndex] * InputManagerEx::screenScale;
    m_Selected->Rect().SetSize(size);
    // The joystick's middle grows with it: at a width of 182 it gets 72.8.
    if (m_Selected == m_BtnLeftJoystick) joystickCenter->SetSize(size * JoystickCenterSizeMultiple);
    PlaceCover();
}

void UISettingWindow::OnBtnPlusClick() { SetScaleIndex(m_Selected->ScaleIndex() + 1); }
void UISettingWindow::OnBtnMinusClick() { SetScaleIndex(m_Selected->ScaleIndex() - 1); }

void UISettingWindow::OnSlider_ValueChange(float value) {
    // The slider may report a value before anything was selected.
    if (m_Selected) m_Selected->SetTransparent(value);
}

// --- The buttons ---

void UISettingWindow::OnBtnInitClick() {
    SettingService::Instnace()->ResetDefaultSetting();
    // The defaults reach the touch screen at once, without waiting for the save button.
    ApplyToTouchScreen();
    // Fetched again, so that the controls are filled from what the service holds after the reset.
    m_SettingData = SettingService::Instnace()->SettingData();
    RefreshUI();
}

void UISettingWindow::OnBtnCancelClick() {
    Close();
    GameEntry::UI()->OpenWindow(UIWindowId::GameInputModeSelect, {true});  // nothing was saved
}

void UISettingWindow::OnBtnSaveClick() {
    // Has to come before Save, since until now the changes are only in the controls. The touch
    // screen is updated last, from the settings they were written to.
    CollectObjectStates();
    SettingService::Instnace()->Save();
    ApplyToTouchScreen();
    Log::Message("全局设置已保存！");
    Close();
    SDKEntry::TrackEvent("#SaveKeypressSetting", WriteJson(SaveKeypressSetting{1}));
    GameEntry::UI()->OpenWindow(UIWindowId::GameInputModeSelect);
}

// What hasn't been moved goes on following the screen's size.
void UISettingWindow::CollectObjectStates() {
    constexpr float kMoved = 1;
    // The screen's size goes along with a new position, which is in the units of this screen.
    const Vector2 screen(Display::Width(), Display::Height());
    // Goes through all ten, also those hidden at the moment.
    for (const UISettingDragObject* control : Controls()) {
        SettingKeyData* key = m_SettingData->GetSettingKeyData(control->KeyType());
        const std::optional<Rect> place = control->Rect().ScreenAreaOf({});
        // Compares with the place the settings give now and ignores up to one unit, so rounding on
        // the way to local coordinates and back doesn't count as a move. A shift by (3, 4) is a
        // distance of 5 and is stored; one of 0.5 isn't.
        if (place && Vector2::Distance(place->Min(), SettingService::PlaceOf(*key)) > kMoved)
            key->SetPosition(place->Min(), screen);
        // Step and transparency are written whether or not the control was moved.
        key->KeyScaleLevel = control->ScaleIndex();
        key->Transparent = control->Transparent();
    }
}
