/*
 * Publishes the item's two multipliers as statics and keeps a banner on its holder. EachFrame puts
 * the banner on when it is absent, renews it when it is loose, and otherwise turns it with the
 * holder.
 */
#include "items/active/BattleStandardItem.h"

#include "engine/scene/WorldStatic.h"
#include "player/PlayerController.h"
#include "render/spkSprite.h"
#include "run/GameManager.h"

CLASS(BattleStandardItem, PassiveItem, CharmDurationMultiplier, CompanionDamageMultiplier, OverheadVFXSprite);
WORLD_STATIC(BattleStandardItem::BattleStandardCharmDurationMultiplier);
WORLD_STATIC(BattleStandardItem::BattleStandardCompanionDamageMultiplier);

void BattleStandardItem::EnableEffect(PlayerController* player) {
    BattleStandardCharmDurationMultiplier = CharmDurationMultiplier;
    BattleStandardCompanionDamageMultiplier = CompanionDamageMultiplier;
    EngageEffect(player);
}

void BattleStandardItem::DisableEffect(PlayerController* disablingPlayer) {
    // Without a player there is nobody to take the banner off, but the base class still has to
    // disable its part.
    if (disablingPlayer) DisengageEffect(disablingPlayer);
    FlagItem::DisableEffect(disablingPlayer);
}

void BattleStandardItem::EngageEffect(PlayerController* user) {
    m_banner.PutOn(user, OverheadVFXSprite);
    // A new banner starts in front view; TurnWithHolder lowers it if the holder already faces
    // away.
    m_isBackfacing = false;
}

void BattleStandardItem::EachFrame() {
    constexpr int kFramesBetweenChecks = 10;
    if (!m_owner) return FlagItem::EachFrame();
    bool areEndTimes =
        GameManager::Instance()->CurrentLevelOverrideState() == GameManager::LevelOverrideState::END_TIMES;
    if (!m_banner.Sprite()) {
        if (!areEndTimes) EngageEffect(m_owner);
        // Everything below needs a banner sprite, so a banner just put on waits for the next
        // frame.
        return;
    }
    if (Time::FrameCount() % kFramesBetweenChecks == 0 && m_banner.IsLoose()) {
        DisengageEffect(m_owner);
        EngageEffect(m_owner);
    }
    if (!m_banner.UpdateFall(m_owner)) return;
    TurnWithHolder();
    // From the next frame on, the missing sprite leads into the branch above, which puts no banner
    // back while END_TIMES lasts.
    if (areEndTimes) DisengageEffect(m_owner);
}

// The back view hangs lower.
void BattleStandardItem::TurnWithHolder() {
    constexpr float kLower = 0.25f;
    spkSprite* banner = m_banner.Sprite();
    Vector3 place = banner->transform()->LocalPosition();
    // Moves only on a change, so the offset can't pile up: 0.25 down on turning away, 0.25 up on
    // turning back.
    if (m_owner->IsBackfacing() != m_isBackfacing) {
        m_isBackfacing = !m_isBackfacing;
        place.y += m_isBackfacing ? -kLower : kLower;
        banner->SetSprite(m_isBackfacing ? "battle_standard_back_001" : "battle_standard_001");
    }
    if (banner->FlipX() != m_owner->sprite()->FlipX()) {
        banner->SetFlipX(m_owner->sprite()->FlipX());
        // Mirrored together with the sprite: an x of 0.3 becomes -0.3, and the next flip restores
        // it.
        place.x = -place.x;
    }
    banner->transform()->SetLocalPosition(place);
}
