/*
 * Floats a picture of what was gained above the player for about bloopWait seconds or less.
 * DoBloop runs on the player's own object, which stays hidden, and clones its holder; the clone
 * gets the sprite and runs Bloop, which destroys the clone's holder at the end. The static
 * bloopCounter ties the clones together: each keeps the number it was made with, and EachFrame
 * lifts it by one step for every later number.
 */
#include "items/loot/CoinBloop.h"

#include "core/OrvikTime.h"
#include "core/OrvikUtility.h"
#include "core/Vector3Extensions.h"
#include "core/shown/PlayerSignals.h"
#include "engine/anim/EngineAnimation.h"
#include "engine/gfx/Layers.h"
#include "engine/gfx/Renderer.h"
#include "player/PlayerController.h"
#include "render/SpriteOutlineManager.h"
#include "render/spkBaseSprite.h"

CLASS(CoinBloop, OrvikBehaviour, bloopWait);

static constexpr float kRaisedByReloadBar = 0.5f;

void CoinBloop::WhenStarted() {
    // Without this, a copy that is already showing would have its renderer switched off again
    // below.
    if (IsCopy()) return;
    gameObject()->SetLayer(Layers::Unpixelated);
    transform()->SetLocalPosition(OrvikUtility::QuantizeVector(transform()->LocalPosition()));
    m_cachedLocalPosition = transform()->LocalPosition();
    renderer()->SetEnabled(false);
}

void CoinBloop::DoBloop(spkBaseSprite* targetSprite, const std::string& overrideSprite, Color tintColor,
                        bool addOutline) {
    if (!targetSprite) return;
    // Counted before cloning, so that the copy takes the new number as its index and starts with
    // no lift.
    ++bloopCounter;
    if (!m_player) m_player = gameObject()->GetComponentInParent<PlayerController>();
    GameObject* holder = GameObject::Instantiate(Holder()->gameObject(), Holder()->Parent());
    holder->transform()->SetPosition(Holder()->Position());
    auto* copy = holder->GetComponentInChildren<CoinBloop>(true);
    copy->m_player = m_player;
    copy->DoBloopInternal(targetSprite, overrideSprite, tintColor, addOutline);
}

void CoinBloop::DoBloopInternal(spkBaseSprite* targetSprite, const std::string& overrideSprite, Color tintColor,
                                bool addOutline) {
    m_bloopIndex = m_cachedBloopCounter = bloopCounter;
    if (overrideSprite.empty())
        sprite()->SetSprite(targetSprite->Collection(), targetSprite->spriteId());
    else
        sprite()->SetSprite(targetSprite->Collection(), overrideSprite);
    sprite()->SetColor(tintColor);
    if (addOutline) SpriteOutlineManager::AddOutlineToSprite(sprite(), Color::White());
    Bounds bounds = sprite()->GetBounds();
    // A sprite 1 unit high gets steps of 1.0625; one of 0.5 would give 0.5625 and so gets the
    // minimum, 0.625.
    m_stepHeight = std::max(0.625f, bounds.Size().y + 1 / 16.0f);

    Vector3 place = Holder()->Position();
    place.x = OrvikUtility::QuantizeVector(Vector2(m_player->LockedApproximateSpriteCenter().x - bounds.center.x, 0)).x;
    Holder()->SetPosition(place);
    Holder()->SetLocalPosition(WithZ(Holder()->LocalPosition(), -5));
    // Taken only after x and z are final, because EachFrame sets the position afresh from it
    // instead of adding to the last one.
    m_cachedParentLocalPosition = Holder()->LocalPosition();
    StartRoutine(Bloop());
}

bool CoinBloop::IsReloadBarShown() const { return ReloadBar::IsReloading(m_player); }

Routine CoinBloop::Bloop() {
    m_cachedLocalPosition = transform()->LocalPosition();
    if (engineAnimation()) engineAnimation()->Play();
    renderer()->SetEnabled(true);
    for (m_elapsed = 0; m_elapsed < bloopWait; m_elapsed += OrvikTime::DeltaTime()) {
        Vector3 raised = m_cachedLocalPosition + Vector3(0, IsReloadBarShown() ? kRaisedByReloadBar : 0, 0);
        transform()->SetLocalPosition(OrvikUtility::QuantizeVector(raised));
        sprite()->UpdateZDepth();
        co_await NextFrame();
    }
    Holder()->gameObject()->Destroy();
}

void CoinBloop::EachFrame() {
    if (!IsCopy()) return;
    if (bloopCounter > m_cachedBloopCounter) {
        m_cachedBloopCounter = bloopCounter;
        // A copy more than three quarters through, past 0.525 of 0.7 seconds, is ended early: the
        // loop in Bloop runs on this same member and finds its time used up.
        if (m_elapsed / bloopWait > 0.75f) m_elapsed = bloopWait;
    }
    // Index 3 with the counter at 5 and steps of 0.625 gives a height of 1.25.
    float height = m_stepHeight * static_cast<float>(bloopCounter - m_bloopIndex);
    if (IsReloadBarShown()) height += kRaisedByReloadBar;
    Holder()->SetLocalPosition(m_cachedParentLocalPosition + Vector3(0, height, 0));
}
