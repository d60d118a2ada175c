#pragma once
#include "core/ILevelLoadedListener.h"
#include "engine/Core.h"
#include "engine/scene/Task.h"
#include "run/QuickRestartOptions.h"

class Button;
class Label;
class RenderTarget;
class Sprite;
class SpriteRenderer;
class UINetworkIcon;
class qvControl;
class qvMouseEventArgs;
class qvButton;
class qvLabel;
class qvPanel;
class qvSprite;
class qvTextureSprite;

// The last pages of the book: how the run ended, on the left in numbers, on the right in a picture.
class DezavazovivDeathPageController : public Component, public ILevelLoadedListener {
public:
    bool isRightPage = false;
    bool isVictoryPage = false;

    // The left page.
    Ref<qvLabel> youDiedLabel;
    Ref<qvLabel> tombreleerTitle, tombreleerLabel;
    Ref<qvLabel> areaTitle, areaLabel;
    Ref<qvLabel> timeTitle, timeLabel;
    Ref<qvLabel> moneyTitle, moneyLabel;
    Ref<qvLabel> killsTitle, killsLabel;
    Ref<qvLabel> deathNumberLabel;
    Ref<qvLabel> coopDeathNumberLabel;
    Ref<qvLabel> coopIndividualDeathsNumberLabel;
    Ref<qvLabel> hauntingLabel;
    Ref<qvButton> quickRestartButton;
    Ref<qvButton> mainMenuButton;
    std::vector<Ref<qvLabel>> keyNames;  // beside the buttons, for those who play with keys

    // For the weekly challenge: its level, how many played it, and the partner.
    Ref<Label> leftTitle;
    Ref<qvLabel> leftKeyText, leftMaxPlayerText;
    Ref<qvPanel> teamPlayerNode;
    Ref<UINetworkIcon> leftPlayerIcon;
    Ref<qvLabel> leftPlayerNameText;
    Ref<qvButton> leftAddFriendBtn;
    Ref<Button> leftQuitBtn, leftSaveShareBtn;

    // The right page.
    Ref<qvLabel> killedByHeaderLabel;
    Ref<qvLabel> killedByLabel;
    Ref<qvPanel> killedByNode;
    Ref<qvTextureSprite> photoSprite;
    Ref<qvSprite> ChallengeModeRibbon;
    Ref<qvSprite> RatDeathDrawings;
    Ref<qvPanel> RewardNode;  // of a passed level
    Ref<qvTextureSprite> maxRewardIcon;
    Ref<Sprite> diamondSprite;
    Ref<qvLabel> rewardCount;
    Ref<qvButton> rightQuitBtn;
    Ref<qvButton> rightSaveShareBtn;
    Ref<SpriteRenderer> spriteRender;  // the code for shareLink, on saved pictures
    std::string shareLink;

    // In the weekly challenge the second list is shown in place of the first.
    std::vector<Ref<qvPanel>> HideList;
    std::vector<Ref<qvPanel>> ShowList;

    static inline bool isOverSavePng = true;  // no picture is being saved

    // What the player fell to, as the page tells it.
    struct KilledBy {
        std::string text;
        bool isRat = false;
    };
    static KilledBy GetKilledBy();
    // How a run like this one begins again, and what that costs.
    static QuickRestartOptions GetNumMetasToQuickRestart();

    void DoInitialize();
    // With two peers: the time until both return to the hub.
    void SetTextShowLeft(float time);
    void SetTextShowRight(float time);
    void DoMainMenuForNet(float time);

    void OrvikOnLevelWasLoaded() override { m_doingSomething = false; }
    void WhenCreated() override;
    void WhenEnabled() override;
    void EachFrame() override;
    void WhenDestroyed() override { ReleasePhoto(); }

private:
    // --- The left page ---

    void InitializeLeftPage();
    void ShowHeadline();
    void ShowPast();
    void ShowDeaths();
    void ShowHeroes();
    void ShowValues();
    void ShowKills();
    void LineUpValues();
    void ShowButtons();
    void SetButtonAction(qvButton* button, bool isRestart);
    static Task<> ShowWeek(Ref<DezavazovivDeathPageController> self);
    static Task<> ShowAddFriend(Ref<DezavazovivDeathPageController> self);

    // --- The right page ---

    void InitializeRightPage();
    void ShowReward();
    void ShowReward(const Sprite* picture, float scale, int count);
    void ShowKiller();
    void ShowPhoto();
    void FindPhotoWindow();
    void SetWinPic();
    void ReleasePhoto();

    static void UpdateWidth(qvLabel* target, int min = -1);
    static void UpdateTapeLabel(qvLabel* targetLabel, float overrideWidth = -1);

    // --- What players do ---

    void DoMainMenu(qvControl* control, qvMouseEventArgs* mouseEvent);
    void DoQuickRestart(qvControl* control, qvMouseEventArgs* mouseEvent);
    // To the hub, or after a passed level back to its floor.
    void Leave(qvControl* control, qvMouseEventArgs* mouseEvent);
    void LeftQuitBtn_OnClick() { Leave(nullptr, nullptr); }
    void RightSaveShareBtn_OnClick(qvControl* control, qvMouseEventArgs* mouseEvent);
    void LeftSaveShareBtn_OnClick() { RightSaveShareBtn_OnClick(nullptr, nullptr); }
    void LeftAddFriendBtn_OnClick(qvControl* control, qvMouseEventArgs* args);
    static Task<> AddFriend();
    Routine HandleMainMenu();
    Routine HandleQuickRestart();
    Routine LeaveAfter(float time);
    std::vector<Component*> Buttons() const;  // of this page
    static FreeRoutine SavePicture();
    void CountDown();
    void ReturnWhenBothHaveRead();
    void HandleKeys();
    void HearHammering();

    Ref<RenderTarget> m_temporaryPhotoTex;
    Vector4 m_cachedUVRescale;  // the part of the photo that is shown: left, bottom, right, top
    bool m_doingSomething = false;
    bool m_isRead = false;  // and the partner knows
    bool m_isHammering = false;
    float m_quietFor = 0;    // since the last press
    float m_legibleFor = 0;  // since the book lies open
    bool m_needShowCountDown = false;
    float m_countDownTimer = 0;
};
