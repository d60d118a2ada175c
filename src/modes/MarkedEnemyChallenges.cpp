// Challenges that mark one enemy of the fight, and so say who can be hurt.
#include "actors/AIActor.h"
#include "actors/HealthHaver.h"
#include "bosses/enemies/ExplodeOnDeath.h"
#include "core/OrvikTime.h"
#include "core/Over.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/math/Random.h"
#include "modes/ChallengeModifier.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/spkSprite.h"
#include "run/GameManager.h"
#include "run/WhoPlays.h"

using ActiveEnemyType = RoomHandler::ActiveEnemyType;

// What both have in common: the choice, and where the mark is.
class MarkedEnemyChallengeModifier : public ChallengeModifier {
public:
    Ref<GameObject> KingVFX;

    bool BelongsToFight() const override { return true; }

protected:
    // Enemies that already prevent all damage are refused: a king like that could not be killed,
    // and the others would stay protected. Those that explode on death are refused too, unless
    // they are signature enemies.
    static bool IsValidEnemy(const AIActor* enemy) {
        return enemy && !enemy->IsHarmlessEnemy && !(enemy->healthHaver() && enemy->healthHaver()->PreventAllDamage) &&
               (enemy->IsSignatureEnemy || !enemy->GetComponent<ExplodeOnDeath>());
    }
    // The first that will do, from any place in the list; its size when there is none.
    static size_t ChooseFrom(const RoomHandler::EnemyList& enemies) {
        // An empty list gives 0, which is also its size, so callers need just one comparison to
        // see that nobody was chosen.
        size_t chosen = enemies.empty() ? 0 : static_cast<size_t>(Random::Range(0, static_cast<int>(enemies.size())));
        while (chosen < enemies.size() && !IsValidEnemy(enemies[chosen].Get())) chosen++;
        return chosen;
    }
    // The mark is offset by the height of the sprite, or by 1 without one. Callers test the result
    // for null before they place it.
    GameObject* Mark(AIActor* enemy) const {
        const spkBaseSprite* sprite = enemy->sprite();
        const float height = sprite ? sprite->WorldTopCenter().y - sprite->WorldBottomCenter().y : 1;
        return enemy->PlayEffectOnActor(KingVFX, {0, height, 0});
    }
    // With its lower middle on the point.
    static void PlaceAbove(GameObject* mark, Vector2 point) {
        // It moves by a difference, so the mark's own pivot doesn't matter. With its center at x 4
        // and its bottom at y 10, the point (5, 12) shifts it by (1, 2); z is kept.
        const spkBaseSprite* sprite = mark->GetComponent<spkBaseSprite>();
        if (!sprite) return;
        const Vector2 center = sprite->WorldCenter(), bottom = sprite->WorldBottomCenter();
        const Vector3 place = mark->transform()->Position();
        mark->transform()->SetPosition(place + Vector3(point.x - center.x, point.y - bottom.y, 0));
    }
    // For a boss the top of the hitbox counts, if it has one, and for others the top of the
    // sprite. Outside the boss case the enemy must have a sprite.
    static Vector2 HeadOf(const AIActor& enemy) {
        const PixelCollider* hitbox = enemy.specRigidbody() ? enemy.specRigidbody()->HitboxPixelCollider() : nullptr;
        const bool isBoss = enemy.healthHaver() && enemy.healthHaver()->IsBoss();
        return isBoss && hitbox ? hitbox->UnitTopCenter() : enemy.sprite()->WorldTopCenter();
    }
};
CLASS(MarkedEnemyChallengeModifier, ChallengeModifier, KingVFX);

// Nobody can be hurt while the king lives, but he.
class KingEnemyChallengeModifier : public MarkedEnemyChallengeModifier {
public:
    // The king is chosen among those that count for clearing the room, but protection goes to all
    // active enemies except mimics and himself. When nobody is chosen, nobody is protected.
    void WhenStarted() override {
        const PlayerController* player = PlayerInAction();
        const RoomHandler* room = player ? player->CurrentRoom() : nullptr;
        if (!room) return;
        const RoomHandler::EnemyList enemies = room->GetActiveEnemies(ActiveEnemyType::RoomClear);
        const size_t chosen = ChooseFrom(enemies);
        if (chosen == enemies.size()) return;
        Crown(enemies[chosen]);
        for (const Ref<AIActor>& enemy : room->GetActiveEnemies(ActiveEnemyType::All))
            if (enemy && enemy != enemies[chosen] && !enemy->IsMimicEnemy()) Protect(enemy->healthHaver());
    }
    void EachFrame() override {
        // This also covers a king that vanished without OnDeath, or one that had no HealthHaver to
        // begin with. Running it again each frame costs little, as the list is empty after the
        // first time.
        if (!m_king || m_king->IsDead()) EndReign();
    }
    // Whoever is left can be hurt, however the fight went on.
    void WhenDisabled() override { EndReign(); }

private:
    void Crown(AIActor* enemy) {
        GameObject* crown = Mark(enemy);
        // An enemy's own position for effects goes before the computed head.
        const Transform* place = enemy->OverrideBuffEffectPosition;
        if (crown) PlaceAbove(crown, place ? Vector2(place->Position()) : HeadOf(*enemy));
        m_king = enemy->healthHaver();
        if (m_king) m_king->OnDeath.Add<&KingEnemyChallengeModifier::HandleDeath>(this);
    }
    // Some can't be hurt anyway, and stay so.
    void Protect(HealthHaver* subject) {
        // The exchange sets the flag and tells what it was. Only those switched here are
        // remembered, so EndReign doesn't take protection from someone who had it before.
        if (!subject || std::exchange(subject->PreventAllDamage, true)) return;
        m_subjects.emplace_back(subject);
    }
    void HandleDeath(Vector2) { EndReign(); }
    void EndReign() {
        // The list is emptied as it is taken, so the death, the next frame and the disabling can
        // each call this in any order.
        for (const Ref<HealthHaver>& subject : std::exchange(m_subjects, {}))
            if (subject) subject->PreventAllDamage = false;
    }

    std::vector<Ref<HealthHaver>> m_subjects;
    Ref<HealthHaver> m_king;
};
CLASS(KingEnemyChallengeModifier, MarkedEnemyChallengeModifier);

// The marked enemy can't be hurt until it is the last one.
class BestForLastChallengeModifier : public MarkedEnemyChallengeModifier {
public:
    void WhenStarted() override {
        m_room = PlayerInAction()->CurrentRoom();
        const RoomHandler::EnemyList enemies = m_room->GetActiveEnemies(ActiveEnemyType::RoomClear);
        const size_t chosen = ChooseFrom(enemies);
        if (chosen == enemies.size()) return;
        AIActor* enemy = enemies[chosen].Get();
        m_king = enemy->healthHaver();
        // Here the marked enemy is the protected one. IsValidEnemy let through only one without
        // the flag, so clearing it later brings back the earlier state.
        if (m_king) m_king->PreventAllDamage = true;
        m_instanceVFX = Mark(enemy);
        if (m_instanceVFX) StartRoutine(GrowMark(enemy));
    }
    void WhenDisabled() override {
        if (m_king) m_king->PreventAllDamage = false;
    }
    void EachFrame() override {
        // The marked enemy is part of the count: with three left it stays protected, with one left
        // it is alone and can be hurt. Without a king the room isn't asked.
        if (!m_king || m_room->GetActiveEnemiesCount(ActiveEnemyType::RoomClear) != 1) return;
        m_king->PreventAllDamage = false;
        if (auto* mark = m_instanceVFX ? m_instanceVFX->GetComponent<spkBaseSprite>() : nullptr)
            mark->SetSprite("lastmanstanding_check_001");
    }

private:
    // The enemy comes as a Ref, and both it and the mark are tested at each step, since either may
    // be gone before the quarter second is over. Placing follows scaling, because the bounds it
    // reads change with the scale.
    Routine GrowMark(Ref<AIActor> enemy) {
        constexpr float kDuration = 0.25f;
        co_await Over(kDuration, [&](float part) {
            if (!m_instanceVFX || !enemy) return false;
            m_instanceVFX->transform()->SetLocalScale({part, part, part});
            PlaceAbove(m_instanceVFX, HeadOf(*enemy));
            return true;
        });
    }

    Ref<HealthHaver> m_king;
    Ref<RoomHandler> m_room;
    Ref<GameObject> m_instanceVFX;
};
CLASS(BestForLastChallengeModifier, MarkedEnemyChallengeModifier);
