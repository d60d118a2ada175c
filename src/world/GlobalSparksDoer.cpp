/*
 * Gathers static-style entry points for sparks, all of which pass straight on to NotBuiltYet().
 * Their parameters differ mainly in how place, direction and amount are given.
 */
#include "world/GlobalSparksDoer.h"

// Size, lifetime and color are optional, so an absent value can be told apart from zero.
void GlobalSparksDoer::DoSingleParticle(Vector3 position, Vector3 direction, std::optional<float> startSize,
                                        std::optional<float> startLifetime, std::optional<Color> startColor,
                                        SparksType systemType) {
    NotBuiltYet();
}
// Direction comes as a whole vector here, with two variances beside it.
void GlobalSparksDoer::DoRandomParticleBurst(int num, Vector3 minPosition, Vector3 maxPosition, Vector3 direction,
                                             float angleVariance, float magnitudeVariance,
                                             std::optional<float> startSize, std::optional<float> startLifetime,
                                             std::optional<Color> startColor, SparksType systemType) {
    NotBuiltYet();
}
// There is no direction parameter in this one, and a baseMagnitude stands between the two
// variances. The three are plain floats, so swapped arguments still compile.
void GlobalSparksDoer::DoLinearParticleBurst(int num, Vector3 minPosition, Vector3 maxPosition, float angleVariance,
                                             float baseMagnitude, float magnitudeVariance,
                                             std::optional<float> startSize, std::optional<float> startLifetime,
                                             std::optional<Color> startColor, SparksType systemType) {
    NotBuiltYet();
}
// The parameters match those of DoLinearParticleBurst in type and order, so the compiler won't
// notice a mix-up of the two.
void GlobalSparksDoer::DoRadialParticleBurst(int num, Vector3 minPosition, Vector3 maxPosition, float angleVariance,
                                             float baseMagnitude, float magnitudeVariance,
                                             std::optional<float> startSize, std::optional<float> startLifetime,
                                             std::optional<Color> startColor, SparksType systemType) {
    NotBuiltYet();
}
// A rate and a duration replace the whole number num, and the rate may be a fraction.
void GlobalSparksDoer::EmitFromRegion(EmitRegionStyle emitStyle, float numPerSecond, float duration,
                                      Vector3 minPosition, Vector3 maxPosition, Vector3 direction, float angleVariance,
                                      float magnitudeVariance, std::optional<float> startSize,
                                      std::optional<float> startLifetime, std::optional<Color> startColor,
                                      SparksType systemType) {
    NotBuiltYet();
}
EmbersController* GlobalSparksDoer::GetEmbersController() { return NotBuiltYet(); }
RedMatterParticleController* GlobalSparksDoer::GetRedMatterController() { return NotBuiltYet(); }
void GlobalSparksDoer::CleanupOnSceneTransition() { NotBuiltYet(); }
