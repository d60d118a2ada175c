#pragma once
#include "app/UILevelWindowBase.h"

class Button;
class Image;
class Label;
class PlayerController;
class UIMainChatGroup;
class UIMainLeftTopGroup;

// Lies over the hub, and over the floors of two players who meet online: who plays, their chat, the encyclopedia, and
// where the teammate is who can't be seen.
class UIMainWindow : public UILevelWindowBase {
public:
    Ref<UIMainLeftTopGroup> m_LeftTopGroup;
    Ref<UIMainChatGroup> m_ChatGroup;
    Ref<GameObject> chatFoldGroup;
    Ref<Button> chatBtn;  // opens the chat
    Ref<Image> redPoint;  // somebody has written
    Ref<Image> SecondPlayerIcon;
    Ref<Button> bookBtn;
    Ref<Button> summonPlayerBtn;  // calls the teammate
    Ref<Label> summonPlayerBtnText;
    Ref<Label> ownName, partnerName;  // below the two of them

    // Whether the chat was last left open.
    static inline bool IsShowChatGroup = true;

    UIMainLeftTopGroup* LeftTopGroup() const { return m_LeftTopGroup; }
    void ToogleChatBtn(bool isShow);
    // Not while something else is to be read or watched.
    bool IsSeen() const;

    UIWindowId WindowId() const override { return UIWindowId::Main; }
    UIGroupId GroupId() const override { return UIGroupId::Default; }
    void OnAwake() override;
    void OnOpen(const UIWindowData& data) override;
    void OnUpdate() override;
    void OnClose() override;
    void WhenEnabled() override;

private:
    void CheckChatShow();
    void ChatBtn_OnClick();
    void ShowTeammate();
    void OfferSummon();
    void SummonPlayerBtn_OnClick();
    void ShowNames();
    void PartNames();
    static void ShowName(Label* label, const PlayerController* player, const std::string& name);
    void OnLocalizationChange(Object* sender, EventBase* event);

    float cd = 0;        // since the last call
    float summonCD = 0;  // for so long the two have been apart
};
