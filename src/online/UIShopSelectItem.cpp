/*
 * Sets up the tab of one character from its shop data, greys it while locked, and shifts it when
 * chosen.
 */
#include "online/UIShopSelectItem.h"

#include "app/CustomExtension.h"
#include "engine/gfx/Sprite.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Toggle.h"
#include "online/ShopData.h"
#include "run/ResourceManager.h"

CLASS(UIShopSelectItem, Component, toggle, bg, icon, lockImage, node);

void UIShopSelectItem::Init(const RoleShopData& roleShopData) {
    m_character = roleShopData.playerFlag;
    // Select places the node relative to this position, so repeated calls don't add up: from x 10
    // a chosen tab goes to -30 and stays there.
    m_startPos = node->LocalPosition();
    SetLock(roleShopData.roleIsLock);
    icon->SetSprite(ResourceManager::GetPlayerSkinUISprite(roleShopData.LeftIcon));
}

void UIShopSelectItem::SetLock(bool isLocked) {
    toggle->SetInteractable(!isLocked);
    for (Image* image : {bg.Get(), icon.Get()}) isLocked ? ToGrey(image, true) : ClearGrey(image);
    lockImage->SetActive(isLocked);
}

void UIShopSelectItem::Select(bool isSelect) {
    constexpr Vector3 kOut(-40, 0, 0);
    node->SetLocalPosition(isSelect ? m_startPos + kOut : m_startPos);
}
