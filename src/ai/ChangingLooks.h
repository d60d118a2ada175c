#pragma once
#include "engine/Core.h"
#include "render/spkBaseSprite.h"

class AIActor;
class OrvikBehaviour;
class Shader;

// How creatures look while they change their place or form.

// The shadow below one; those without have nothing to change.
class ActorShadow {
public:
    ActorShadow() = default;
    explicit ActorShadow(spkBaseSprite* sprite) : m_sprite(sprite) {}

    void Find(const AIActor& actor);
    spkBaseSprite* Sprite() const { return m_sprite; }
    void SetVisible(bool value) const;
    void SetAlpha(float alpha) const;
    // Stretched to the duration.
    void Play(const std::string& clipName, float seconds) const;
    void ShowEndOf(const std::string& clipName) const;

private:
    Ref<spkBaseSprite> m_sprite;
};

// Draws one with the shader that can blend its sprite, and again with its own.
class BlendShader {
public:
    void Apply(const OrvikBehaviour& owner);
    void Restore(const OrvikBehaviour& owner);

private:
    Ref<Shader> m_cachedShader;
};
