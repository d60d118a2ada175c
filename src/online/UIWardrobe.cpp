/*
 * Shows the looks of one character and lets the player put one on. OnOpen finds the player and the
 * character's looks, ShowSkins deals them out to the nodes that are already in the window, and the
 * look being worn is selected. A click on a node comes back to SelectSkinNode, which marks it,
 * describes it and, if it is open, puts it on and closes the window. The state of a look decides
 * both how its node appears and what a click does.
 */
#include "online/UIWardrobe.h"

#include "app/CustomExtension.h"
#include "app/UIExtension.h"
#include "engine/gfx/Sprite.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Selection.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "run/ResourceManager.h"
#include "run/WhoPlays.h"

CLASS(UIWardrobeRoleSkinNode, Component, button, icon, selectImage, lockImage, flag);
CLASS(UIWardrobe, UIWindowBase, titleText, miniTitle, describeText, tips, textClose, skinIocn, closeBtn, skinItem);

using enum UIWardrobeSkinStateType;

using UIExtension::TextOf;

static void SetGrey(Image* image, bool isGrey, bool useSupportMask) {
    isGrey ? ToGrey(image, useSupportMask) : ClearGrey(image);
}

// --- One look ---

void UIWardrobeRoleSkinNode::WhenCreated() { button->OnClick.Add<&UIWardrobeRoleSkinNode::OnBtnClick>(this); }

void UIWardrobeRoleSkinNode::Init(UIWardrobe* window, const WardrobeRoleSkinData& skin) {
    handle = window;
    data = skin;
    UpdateDataShow();
}

void UIWardrobeRoleSkinNode::UpdateDataShow() {
    // Open shows the plain icon, Lock a grey one with the lock, Wait only the flag, and None a
    // grey icon with both lock and flag.
    const UIWardrobeSkinStateType state = data.wardrobeSkinStateType;
    // Init thus clears the mark, so a node has to be selected after it, as OnOpen does.
    selectImage->SetActive(false);
    icon->SetSprite(ResourceManager::GetPlayerSkinUISprite(data.iconStr));
    icon->gameObject()->SetActive(state != Wait);
    lockImage->SetActive(state == Lock || state == None);
    flag->SetActive(state == Wait || state == None);
    SetGrey(icon, state == Lock || state == None, true);
}

void UIWardrobeRoleSkinNode::SelectChange(bool isSelect) { selectImage->SetActive(isSelect); }
void UIWardrobeRoleSkinNode::OnBtnClick() { handle->SelectSkinNode(this, true); }

// --- The window ---

void UIWardrobe::OnAwake() {
    UIWindowBase::OnAwake();
    closeBtn->OnClick.Add<&UIWindowBase::Close>(this);
}

void UIWardrobe::OnOpen(const UIWindowData& data) {
    titleText->SetText(TextOf("#T_WARDROBE"));
    miniTitle->SetText(TextOf("#T_WARDROBE_LOOK"));
    textClose->SetText(TextOf("#T_CLOSE"));
    m_player = data.empty() ? nullptr : As<PlayerController>(data[0].GetObject());
    // Without a player in the data, the wardrobe is that of the leading one.
    if (!m_player) m_player = LeadingPlayer();
    const PlayerController* player = m_player;
    const WardrobeRoleData* role =
        player ? WardrobeService::Instnace()->GetWardrobeData().roleData.Find(player->characterIdentity) : nullptr;
    ShowSkins(role ? role->wardrobeRoleSkinData : std::vector<WardrobeRoleSkinData>());
    // The costume's number is used as a position in the list, so the looks have to be in the order
    // of their numbers. A negative one becomes huge in the cast and fails the comparison below.
    const size_t worn = player ? static_cast<size_t>(player->CostumeId) : 0;
    if (role && worn < role->wardrobeRoleSkinData.size() && worn < skinItem.size())
        SelectSkinNode(skinItem[worn], false);
    UIWindowBase::OnOpen(data);
}

void UIWardrobe::OnFocus() {
    // The close button takes the focus when no look is selected, for example when the character
    // has none.
    Selection::Select(selectSkinNode ? static_cast<Control*>(selectSkinNode->button) : closeBtn);
}

void UIWardrobe::ShowSkins(const std::vector<WardrobeRoleSkinData>& skins) {
    // The nodes are used again for each opening, so an old selection could point to one that is
    // now hidden or shows another look.
    selectSkinNode = nullptr;
    for (size_t i = 0; i < skinItem.size(); ++i) {
        // With three looks and five nodes, the last two are hidden; looks beyond the number of
        // nodes aren't shown.
        skinItem[i]->gameObject()->SetActive(i < skins.size());
        if (i < skins.size()) skinItem[i]->Init(this, skins[i]);
    }
    for (Widget* widget : {static_cast<Widget*>(miniTitle), static_cast<Widget*>(tips), static_cast<Widget*>(skinIocn)})
        widget->gameObject()->SetActive(false);
    // Stands until UpdateUI describes a selected look.
    describeText->SetText(TextOf("#T_WARDROBE_EMPTY"));
}

void UIWardrobe::SelectSkinNode(UIWardrobeRoleSkinNode* node, bool useSkin) {
    const UIWardrobeSkinStateType state = node->Data().wardrobeSkinStateType;
    // The earlier selection stays as it was.
    if (state == Wait) return;
    for (UIWardrobeRoleSkinNode* each : skinItem) each->SelectChange(each == node);
    tips->gameObject()->SetActive(state == Lock);
    // Has to be set before UpdateUI and UseSkin, which read the look from it.
    selectSkinNode = node;
    UpdateUI();
    // OnOpen passes false: selecting the worn look must not put it on again and close the window
    // that is just opening.
    if (useSkin && state == Open) UseSkin();
}

void UIWardrobe::UpdateUI() {
    const WardrobeRoleSkinData& skin = selectSkinNode->Data();
    const UIWardrobeSkinStateType state = skin.wardrobeSkinStateType;
    miniTitle->gameObject()->SetActive(state == Open || state == Lock);
    describeText->SetText(TextOf(skin.skinDescribe));
    skinIocn->gameObject()->SetActive(true);
    skinIocn->SetSprite(ResourceManager::GetPlayerSkinUISprite(skin.iconStr));
    SetGrey(skinIocn, state != Open, false);
    tips->SetText(TextOf(skin.skinName) + TextOf("#T_WARDROBE_LOCKED"));
}

void UIWardrobe::UseSkin() {
    // Without a player a click only selects, and the window stays open.
    if (!m_player) return;
    m_player->NewSwapToAlternateCostume(selectSkinNode->Data().skinId, true);
    Close();
}
