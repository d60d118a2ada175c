#pragma once
#include "core/HeldValue.h"
#include "core/OverridableBool.h"
#include "engine/Core.h"

class Material;
class PlayerController;
class Shader;
class spkSpriteAnimation;

// What things make of a hero's looks. Of several the last one is seen, and when it ends the one before; a thing that is
// gone holds nothing any more.
class HeldLooks : public Component {
public:
    static HeldLooks* Of(PlayerController* player);

    // Like somebody else, with the animations of the library. Null lets go.
    void Wear(const Object* holder, spkSpriteAnimation* library);
    // Gives the materials of the body and the two hands. Null lets go.
    std::vector<Material*> Shine(const Object* holder, Shader* shader);
    // 0 ghostly, 1 stealthy: as long as anybody holds it.
    void ShowFlag(const Object* holder, int flag, bool isSet);

    void EachFrame() override { Show(); }

private:
    void Show();
    void WearLibrary(spkSpriteAnimation* library);

    HeldValue<Ref<spkSpriteAnimation>> m_libraries;
    HeldValue<Shader*> m_shaders;
    std::array<OverridableBool, 2> m_flags{OverridableBool(false), OverridableBool(false)};
    Ref<spkSpriteAnimation> m_shownLibrary;
    Shader* m_shownShader = nullptr;
    std::array<bool, 2> m_shownFlags{};
};
