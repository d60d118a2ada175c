#pragma once
#include "engine/Core.h"

class Image;
class Toggle;
enum class PlayableCharacters : int;
struct RoleShopData;

// The tab of a character in the shop; the chosen one sticks out.
class UIShopSelectItem : public Component {
public:
    Ref<Toggle> toggle;
    Ref<Image> bg, icon;
    Ref<GameObject> lockImage;
    Ref<Transform> node;

    PlayableCharacters Character() const { return m_character; }
    void Init(const RoleShopData& roleShopData);
    void Select(bool isSelect);

private:
    void SetLock(bool isLocked);

    PlayableCharacters m_character{};
    Vector3 m_startPos;
};
