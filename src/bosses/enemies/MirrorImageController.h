#pragma once
#include "core/OrvikBehaviour.h"

// Makes an enemy the mirror image of another, its host: it doesn't attack, but does what the host does.
class MirrorImageController : public OrvikBehaviour {
public:
    std::vector<std::string> MirrorAnimations;  // and effects that it repeats

    void SetHost(AIActor* host);

    void WhenCreated() override;
    void EachFrame() override;

private:
    bool Repeats(const std::string& name) const;
    void PlayUntilFinished(const std::string& name, bool suppressHitStates, const std::string& overrideHitState,
                           float warpClipDuration, bool skipChildAnimators);
    void EndAnimationIf(const std::string& name);
    void PlayVfx(const std::string& name, std::optional<Vector2> sourceNormal, std::optional<Vector2> sourceVelocity,
                 std::optional<Vector2> position);
    void StopVfx(const std::string& name);
    void OnHostPreDeath(Vector2 direction);

    Ref<AIActor> m_host;
};
