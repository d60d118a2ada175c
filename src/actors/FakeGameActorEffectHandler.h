#pragma once
#include "actors/OverrideColors.h"
#include "core/OrvikBehaviour.h"

class GameActorEffect;

// Shows status effects, their colours and markers, on something that is no actor: a shopkeeper. They do nothing else.
class FakeGameActorEffectHandler : public OrvikBehaviour {
public:
    bool IsGone = false;
    bool OverrideColorOverridden = false;

    void ApplyEffect(GameActorEffect* effect);
    void RemoveEffect(GameActorEffect* effect);
    void RemoveAllEffects(bool ignoreDeathCheck = false);

    // The colour of the source that was added last is the one that shows.
    void RegisterOverrideColor(Color overrideColor, const std::string& source);
    void DeregisterOverrideColor(const std::string& source);
    Color CurrentOverrideColor() { return m_overrideColors.Current(); }
    bool HasSourcedOverrideColor(std::string_view source) const { return m_overrideColors.Contains(source); }
    void OnOverrideColorsChanged();

    void WhenCreated() override;
    void EachFrame() override;

private:
    struct ActiveEffect {
        Ref<GameActorEffect> effect;
        float elapsed = 0;
        Ref<spkBaseSprite> instanceOverheadVFX;
    };

    void RemoveEffect(size_t index, bool ignoreDeathCheck);

    OverrideColors m_overrideColors;
    std::vector<ActiveEffect> m_activeEffects;
};
