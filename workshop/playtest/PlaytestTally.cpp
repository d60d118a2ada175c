/*
 * Follows enemies by their health from one Update to the next, even after they have left the
 * sight, until they fall or CloseFloor forgets them. Differences in health feed the boss damage
 * and the times to fall, which the log gets per floor.
 */
#include "playtest/PlaytestTally.h"

#include "actors/AIActor.h"
#include "actors/HealthHaver.h"
#include "run/GameManager.h"

void PlaytestTally::Update(const PlaytestSight& sight) {
    m_floor = GameManager::CurrentLevelName;
    for (const AIActor* enemy : sight.enemies) {
        if (std::ranges::any_of(m_foes, [&](const Foe& foe) { return foe.haver == enemy->healthHaver(); })) continue;
        m_foes.push_back({enemy->healthHaver(), enemy->healthHaver()->GetCurrentHealth()});
        if (enemy->encounterTrackable() && !enemy->healthHaver()->IsBoss()) ++m_met[enemy->GetActorName()];
    }
    std::erase_if(m_foes, [&](Foe& foe) {
        const HealthHaver& haver = *foe.haver.operator->();
        const float health = haver.IsAlive() ? haver.GetCurrentHealth() : 0;
        // The exchange stores the new health and yields the old: from 50 to 35 is a damage of 15.
        // Healing comes out negative and is ignored.
        const float damage = std::exchange(foe.health, health) - health;
        if (damage > 0 && haver.IsBoss()) m_bossDamage += damage;
        // This must precede the next line, so that who falls at one blow gets 0.0 s.
        if (damage > 0 && foe.firstHit == 0) foe.firstHit = Time::GameTime();
        if (health == 0 && !haver.IsBoss()) m_fallTimes += Format(" {0:.1f}", Time::GameTime() - foe.firstHit);
        return health == 0 || !foe.haver;
    });
}

void PlaytestTally::CloseFloor() {
    m_foes.clear();
    if (const std::string times = std::exchange(m_fallTimes, {}); !times.empty())
        Log::Message("Playtest: enemies fell on {0} after{1} s", m_floor, times);
    for (const auto& [name, count] : std::exchange(m_met, {}))
        Log::Message("Playtest: enemies met on {0}: {1} {2}", m_floor, count, name);
}
