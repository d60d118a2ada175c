/*
 * Gives the magnificence each quality adds, and turns some A and S targets into D, C or B. The
 * higher the magnificence passed in, the less often such a target is kept. No total is stored
 * here; the caller supplies it.
 */
#include "items/loot/MagnificenceConstants.h"

#include "engine/math/Mathf.h"
#include "engine/math/Random.h"

float MagnificenceConstants::AdjustmentOf(ItemQuality quality) {
    switch (quality) {
        case ItemQuality::COMMON: return COMMON_MAGNFIICENCE_ADJUSTMENT;
        case ItemQuality::A: return A_MAGNIFICENCE_ADJUSTMENT;
        case ItemQuality::S: return S_MAGNIFICENCE_ADJUSTMENT;
        default: return 0;
    }
}

MagnificenceConstants::ItemQuality MagnificenceConstants::ModifyQualityByMagnificence(ItemQuality targetQuality,
                                                                                      float CurrentMagnificence,
                                                                                      float dChance, float cChance,
                                                                                      float bChance) {
    if (targetQuality != ItemQuality::A && targetQuality != ItemQuality::S) return targetQuality;
    // Roughly 1 at magnificence 0, 0.20 at 1 and 0.045 at 2.
    float chanceToKeep = Mathf::Clamp01(Mathf::Exp(-1.626339f * CurrentMagnificence) * 0.9935921f + 0.006260342f);
    if (Random::Value() <= chanceToKeep) return targetQuality;
    // Scaling by the sum lets the chances add up to anything: 0.2, 0.1 and 0.1 give D half the
    // time.
    float draw = (dChance + cChance + bChance) * Random::Value();
    if (draw < dChance) return ItemQuality::D;
    if (draw < dChance + cChance) return ItemQuality::C;
    if (draw < dChance + cChance + bChance) return ItemQuality::B;
    // Reached, for example, when all three chances are 0.
    return Random::Value() < 0.5f ? ItemQuality::C : ItemQuality::B;
}
