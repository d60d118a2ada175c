#pragma once
#include "core/OrvikBehaviour.h"

enum class CoreDamageTypes : int;
enum class DamageCategory : int;

// Makes an enemy the image of another, its host. The host hides while its image fights; whoever hurts one of them
// brings the host back to light and fades the image, for a while.
class DisplacedImageController : public OrvikBehaviour {
public:
    float DamagePercentForMaxFade = 0.7f;
    float UnfadeDelayTime = 1;
    float FadeRecoveryTime = 1;

    void Init();
    void SetHost(AIActor* host);
    void ClearHost();
    // From 0, where the host is hidden, to 1, where the image is.
    float Fade() const { return m_fade; }
    void SetFade(float value);

    void EachFrame() override;
    void WhenDestroyed() override;

private:
    void Fight();
    void ShowFade(AIActor* actor, float fade) const;
    void AddSpecialOutline(AIActor& actor) const;
    void AddDamage(float& lastHealth, float resultValue, float maxValue);
    void OnHostDamaged(float resultValue, float maxValue, CoreDamageTypes damageTypes, DamageCategory damageCategory,
                       Vector2 damageDirection);
    void OnDamaged(float resultValue, float maxValue, CoreDamageTypes damageTypes, DamageCategory damageCategory,
                   Vector2 damageDirection);
    void OnHostPreDeath(Vector2 direction);
    void OnPreDeath(Vector2 direction);
    void OnDeath(Vector2 direction);
    Routine FadeShadow();

    bool m_initialized = false;
    Ref<AIActor> m_host;
    float m_lastHostHealth = 0;
    float m_lastImageHealth = 0;
    float m_fade = -1;
    float m_unfadeDelayTimer = 0;
};
