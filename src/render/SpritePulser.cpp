/*
 * Sets only the alpha of its sprite, by unscaled time, while m_active is set.
 */
#include "render/SpritePulser.h"

#include "engine/math/Mathf.h"
#include "render/spkBaseSprite.h"

CLASS(SpritePulser, OrvikBehaviour, duration, minAlpha);

void SpritePulser::WhenStarted() {
    if (!sprite()) Log::Error("No sprite on SpritePulser!");
}

void SpritePulser::EachFrame() {
    if (!m_active || !sprite()) return;
    // At time 0.5 with duration 1, share is 0.5 and alpha 0.3 + 0.7 * 0.5 = 0.65.
    float share = Mathf::SmoothStep(0, 1, Mathf::PingPong(Time::UnscaledTime(), duration) / duration);
    Color color = sprite()->color();
    sprite()->SetColor({color.r, color.g, color.b, minAlpha + (1 - minAlpha) * share});
}
