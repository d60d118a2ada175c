/*
 * Draws one player's plate: name, level, picture and connection bars. The setters only fill it in,
 * while EachFrame adapts font, face and level to hub or floor, starting from the measures that
 * OnStart saved. A click goes out as ITEM_CLICK with the player's id.
 */
#include "online/UIMainRoleInfo.h"

#include "app/TextUtility.h"
#include "app/UIExtension.h"
#include "app/UINetworkIcon.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Label.h"
#include "input/AimDevice.h"
#include "input/Fingers.h"
#include "run/DataCenterComponent.h"
#include "run/GameManager.h"
#include "ui/GameUIRoot.h"

CLASS(UIMainNetItem, UIElementBase, m_NetGos);
CLASS(UIMainRoleInfo, UIElementBase, m_NetItem, m_Icon, m_TextName, m_TextLv, m_LvGroup, hideInGame, hideInIsFoyer);

void UIMainNetItem::SetInfo(int ping) {
    constexpr size_t kAlways = 2;
    // A ping of 120 still gives four bars, 121 gives three and 300 gives two yellow ones. At 400
    // the level is 1, yet two bars stay lit, so only the red tells it from level 2.
    const size_t level = ping > 360 ? 1 : ping > 250 ? 2 : ping > 120 ? 3 : 4;
    const Color color = level == 1   ? Color::Red()
                        : level == 2 ? Color::Yellow()
                                     : TextUtility::GetColorByHex("#FBF0D2");
    for (size_t i = 0; i < m_NetGos.size(); ++i) {
        m_NetGos[i]->gameObject()->SetActive(i < std::max(level, kAlways));
        m_NetGos[i]->SetColor(color);
    }
}

void UIMainRoleInfo::SetRoleName(const std::string& roleName) { m_TextName->SetText(roleName); }
void UIMainRoleInfo::SetRoleLv(int lv) { m_TextLv->SetText(std::to_string(lv)); }
void UIMainRoleInfo::SetAvatar(const std::string& avatar) {
    // An empty avatar leaves the present picture alone.
    if (!avatar.empty()) m_Icon->LoadImageByWeb(avatar);
}
void UIMainRoleInfo::SetNetState(int ping) {
    if (m_NetItem) m_NetItem->SetInfo(ping);
}

float UIMainRoleInfo::WholeWidth() const {
    // Left inset plus text plus right inset; the upper offset is negative for an inset: 90 + 200 +
    // 10 = 300.
    return m_TextName->LowerOffset().x + InHand::WidthOf(*m_TextName) - m_TextName->UpperOffset().x;
}

void UIMainRoleInfo::OnStart() {
    m_LvGroup->SetActive(false);
    // Saved before EachFrame and ShowFace change them. The floor size is always computed from the
    // saved one, 20 to 30, or it would grow with every frame.
    m_besideFace = m_TextName->LowerOffset().x;
    m_fontInHub = m_TextName->fontSize;
    GetComponent<Button>()->OnClick.Add<&UIMainRoleInfo::OnPointerClick>(this);
}

// Without it the name has its room.
void UIMainRoleInfo::ShowFace(bool isShown) {
    constexpr float kMargin = 12;
    auto* face = m_Icon->GetComponent<Image>();
    if (face->IsEnabled() == isShown) return;
    face->SetEnabled(isShown);
    m_TextName->SetOffsets({isShown ? m_besideFace : kMargin, m_TextName->LowerOffset().y}, m_TextName->UpperOffset());
}

void UIMainRoleInfo::EachFrame() {
    constexpr float kOnFloor = 1.5f;  // as the whole plate is smaller there
    const bool isHub = !GameManager::HasInstance() || GameManager::Instance()->IsFoyer();
    m_TextName->SetFontSize(isHub ? m_fontInHub : static_cast<int>(static_cast<float>(m_fontInHub) * kOnFloor));
    for (GameObject* object : hideInGame) UIExtension::AutoSetActive(object, isHub);
    for (GameObject* object : hideInIsFoyer) UIExtension::AutoSetActive(object, !isHub);
    ShowFace(isHub || !AimDevice::UsesFingers());  // beside hearts, a name that can be read in the hand takes it all
    UIExtension::AutoSetActive(m_LvGroup, isHub && DataCenterComponent::IsWeekChallenge());
}

void UIMainRoleInfo::OnPointerClick() {
    // A plate without a player ignores clicks, and so does any plate while the gun panel is open.
    if (m_ObjectId.empty()) return;
    if (GameUIRoot::HasInstance() && GameUIRoot::Instance()->m_IsShowSelectGunPanel)
        return Log::Message("武器选择界面已打开,不能点击头像");
    ExecuteCallback(ITEM_CLICK, m_ObjectId);
}
