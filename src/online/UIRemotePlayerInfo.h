#pragma once
#include "engine/Core.h"

class Image;
class Label;

// Shows how the other player is, below his name: his hearts, shields and blanks, which flash while he is nearly dead.
class UIRemotePlayerInfo : public Component {
public:
    Ref<GameObject> counts, pictures, numbers;  // the one or the other
    Ref<Image> heartImage, armorImage, blankImage;
    Ref<Label> wayBack;  // in their place while the other one is a ghost
    Ref<Label> hpCount, noHpCount, armorCount, blankCount;

    // Null before it was made.
    static UIRemotePlayerInfo* Instance() { return s_instance; }

    // Also gives the other player's copy this health, armour and blanks.
    void UpdateShow(float maxHp, float hp, int armor, int blanks);

    void WhenCreated() override { s_instance = this; }
    void EachFrame() override;

private:
    void ShowNumbers(float maxHp, float hp, int armor, int blanks) const;
    void ShowPictures(float maxHp, float hp, int armor, int blanks);
    void AddPictures(const Image& picture, int count);
    void Flash();

    static inline Ref<UIRemotePlayerInfo> s_instance;
    std::optional<std::tuple<float, float, int, int>> m_told;
    std::vector<Ref<Image>> m_shown;
    bool m_isNearDeath = false;
};
