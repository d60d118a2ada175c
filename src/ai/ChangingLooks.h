#pragma once
#include "engine/Core.h"

class AIActor;
class Shader;
class spkBaseSprite;

// How creatures look while they change their place or form.

// The shadow below one; those without have nothing to change.
class ActorShadow {
public:
    void Find(const AIActor& actor);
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
    void Apply(const AIActor& actor);
    void Restore(const AIActor& actor);

private:
    Ref<Shader> m_cachedShader;
};
