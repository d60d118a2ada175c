#pragma once
#include "app/UIElementBase.h"

class Image;
class Label;
class UINetworkIcon;

// How good a player's connection is, in bars.
class UIMainNetItem : public UIElementBase {
public:
    std::vector<Ref<Image>> m_NetGos;

    void SetInfo(int ping);  // in milliseconds
};

// A player in the main window; who is touched is told by ITEM_CLICK.
class UIMainRoleInfo : public UIElementBase {
public:
    static constexpr const char* ITEM_CLICK = "ITEM_CLICK";  // with the player's id

    Ref<UIMainNetItem> m_NetItem;
    Ref<UINetworkIcon> m_Icon;
    Ref<Label> m_TextName, m_TextLv;
    Ref<GameObject> m_LvGroup;
    std::vector<Ref<GameObject>> hideInGame, hideInIsFoyer;

    void SetRoleName(const std::string& roleName);
    void SetRoleLv(int lv);
    void SetObjectId(const std::string& objectId) { m_ObjectId = objectId; }
    void SetAvatar(const std::string& avatar);
    void SetNetState(int ping);
    // At which the name needn't end early.
    float WholeWidth() const;

    void OnStart() override;
    void EachFrame() override;

private:
    void OnPointerClick();
    void ShowFace(bool isShown);

    std::string m_ObjectId;  // empty for nobody
    float m_besideFace = 0;  // where the name begins
    int m_fontInHub = 0;
};
