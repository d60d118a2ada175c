#pragma once
#include "core/OrvikBehaviour.h"

class GameActorEffect;

// Shows status effects, their colours and markers, on something that is no actor: a shopkeeper.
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
    Color CurrentOverrideColor();
    bool HasSourcedOverrideColor(std::string_view source) const;
    void OnOverrideColorsChanged();

    void WhenCreated() override;
    void EachFrame() override;
};
