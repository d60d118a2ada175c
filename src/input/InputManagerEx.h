#pragma once
#include "engine/input/TouchControl.h"

class Camera;
class PlayerController;
class ShowSlipMark;
class SpriteRenderer;
class TouchButtonControl;
class TouchButtonExtend;
class TouchStickControl;
class UseItemAndShareBtn;

// The controls on the touch screen as a whole: it places them as the player has set them, shows those that the chosen
// ways to fire and to roll need, and hides them during scenes.
class InputManagerEx : public Component {
public:
    using AnalogTarget = TouchControl::AnalogTarget;
    using ButtonTarget = TouchControl::ButtonTarget;

    static InputManagerEx* Instance() { return s_instance; }
    // Null for a player who doesn't use his fingers now: what the controls say and how they are set isn't meant for
    // him.
    static InputManagerEx* UsedBy(const PlayerController& player);
    static inline float screenScale = 1;    // smaller on narrow screens
    static inline bool isNeedSkip = false;  // the player wants to skip the intro that runs

    Ref<Camera> TouchCamera;
    Ref<::ShowSlipMark> showSlipMark;
    Ref<TouchStickControl> LeftStickControl;  // moves
    Ref<TouchStickControl> FireStickControl;  // aims and fires
    Ref<SpriteRenderer> fireStickSprite;
    Ref<TouchButtonExtend> FireBtnControl;
    Ref<SpriteRenderer> fireSprite;
    Ref<TouchStickControl> RightRollStickControl;
    Ref<TouchButtonControl> RightRollBtnControl;
    Ref<TouchStickControl> RollSwipeControl;
    Ref<TouchStickControl> LeftRollStickControl;
    Ref<TouchButtonControl> LeftRollBtnControl;
    Ref<TouchButtonControl> BlankBtnControl;
    Ref<TouchButtonControl> FuncBtnControl;
    Ref<TouchButtonControl> ReloadBtnControl;
    Ref<TouchButtonControl> PauseBtn;
    Ref<TouchButtonControl> MapBtn;
    Ref<TouchButtonExtend> SwapWeapon;
    Ref<TouchButtonExtend> SwapItem;
    Ref<TouchButtonControl> ShareItem;
    Ref<UseItemAndShareBtn> useItemAndShareBtn;
    std::vector<Ref<TouchControl>> all_TouchControls;  // that scenes hide

    // --- How the player plays ---

    static bool IsManualFire();  // with the stick
    static bool IsPushAutoAim();
    static bool IsUseRollBtnMode();
    static bool IsUseRollStickMode() { return !IsUseRollBtnMode(); }
    // As everybody does with keys or a pad: the other ways are those of the touch screen.
    static bool RollsByButton(const PlayerController& player) { return !UsedBy(player) || IsUseRollBtnMode(); }
    static bool IsUseRollSwipeScreenMode();
    static bool IsShootRoll();  // by a swipe off the fire button

    // --- Places and sizes ---

    void ApplySettingKeyData();
    void ApplyFireSetting(bool onlySetActive = false);
    // The buttons for items, which keep the places that the player gave them.
    void JoinItemButtons();
    void ApplyUseItemButtonSetting();
    void RefreshJoysticks();
    static float GetBusyTransparent(float alpha);

    // --- Showing and hiding ---

    // All but the named ones, which go on working, and the windows over the run. Of a boss also offers to skip its
    // intro. Without touch controls there are the windows alone.
    static void AniHideTouchControl(const std::vector<ButtonTarget>& noHideBtn = {},
                                    const std::vector<AnalogTarget>& noHideStick = {}, bool isBoss = false);
    static void AniShowTouchControl(bool isBoss = false);
    void SetPauseBtnActive(bool active);
    bool PauseBtnIsShow() const;
    void SetShareItemButtonActive(bool isActive);
    // Off and on again.
    void ForceOpenFireStick();
    void ForceOpenFireBtn();
    // In pixels.
    void ShowSlipMark(Vector2 startPos, Vector2 endPos);

    // As if the finger had been lifted.
    void LeftStickContrlTouchEnded();
    void PauseBtnTouchEnded();
    void MapBtnTouchEnded();

    void WhenCreated() override { s_instance = this; }
    void WhenStarted() override;
    void EachFrame() override;
    void WhenDestroyed() override;

private:
    // Controls have new places when its size changes.
    void FollowScreen();
    void PlacePicture(bool isAboveControls);
    void ShowReloadOrFunction();
    void PlaceForHub();
    void PlaceRollAndFunction();

    static inline Ref<InputManagerEx> s_instance;
    bool m_needRestore = false;  // the hub has its own places
    Vector2 m_screenSize;
    bool m_isUsed = true;  // with fingers
};
