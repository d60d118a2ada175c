/*
 * Watches who stands in the pot's trigger and fills the curse meter of each while they stay. The
 * trigger handlers keep m_cursedPlayers, and EachFrame picks the clip from it and calls DoCurse
 * for each player in it. A full meter adds a point of curse and breaks the pot, which empties the
 * list and sends the circle and shadow off to shrink. The meter belongs to the player, so what one
 * pot has filled counts at the next.
 */
#include "actors/StatModifier.h"
#include "core/OrvikBehaviour.h"
#include "core/OrvikTime.h"
#include "dungeon/Dungeon.h"
#include "dungeon/Vector3Extensions_Cells.h"
#include "engine/scene/Routines.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "player/PlayerStats.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteAnimator.h"
#include "run/GameManager.h"
#include "world/breakables/MinorBreakable.h"
#include "world/effects/GroundCircle.h"

// A pot in a circle. Who stands too long in it is cursed, and the pot breaks.
class CursePotController : public OrvikBehaviour {
public:
    std::string IdleAnim;
    std::string AnimToPlayWhenExcited;
    // Seconds that an empty meter needs to fill. DoCurse divides by it, so it must be above zero.
    float TimeToCursePoint = 3;
    Ref<spkBaseSprite> CircleSprite;
    Ref<spkBaseSprite> ShadowSprite;

    void WhenStarted() override {
        specRigidbody()->OnEnterTrigger.Add<&CursePotController::HandleEntered>(this);
        specRigidbody()->OnExitTrigger.Add<&CursePotController::HandleExited>(this);
        minorBreakable()->OnBreak.Add<&CursePotController::HandleBreak>(this);
        if (CircleSprite) GroundCircle::TellItsMiddle(*CircleSprite);
    }

    void EachFrame() override {
        if (minorBreakable()->IsBroken()) return;
        // A player can be destroyed without leaving the trigger, and the loop below dereferences
        // every entry.
        std::erase(m_cursedPlayers, nullptr);
        const std::string& clip = m_cursedPlayers.empty() ? IdleAnim : AnimToPlayWhenExcited;
        if (!spriteAnimator()->IsPlaying(clip)) spriteAnimator()->Play(clip);
        // Goes through a copy, because a break inside DoCurse leads to HandleBreak, which clears
        // the list. The check in the loop spares the second player once the first has broken the
        // pot.
        for (const Ref<PlayerController>& player : std::vector(m_cursedPlayers))
            if (!minorBreakable()->IsBroken()) DoCurse(*player);
    }

private:
    void HandleEntered(SpeculativeRigidbody* body, SpeculativeRigidbody*, CollisionData*) {
        auto* player = As<PlayerController>(body->gameActor());
        // The room is compared only on entering, so a player who touches the circle from next
        // door, through a wall, isn't counted.
        if (!player || GetAbsoluteRoom(body->UnitCenter()) != GetAbsoluteRoom(specRigidbody()->UnitCenter())) return;
        m_cursedPlayers.emplace_back(player);
    }
    void HandleExited(SpeculativeRigidbody* body, SpeculativeRigidbody*) {
        if (body) std::erase(m_cursedPlayers, As<PlayerController>(body->gameActor()));
    }

    // Adds this frame's share of the time. At 0.02 seconds a frame and 3 to fill, that is about
    // 0.0067, so an empty meter takes some 150 frames and one at half takes 75. Ghosts gain
    // nothing, though they still keep the pot excited.
    void DoCurse(PlayerController& player) {
        if (player.IsGhost) return;
        player.CurseIsDecaying = false;
        player.CurrentCurseMeterValue += OrvikTime::DeltaTime() / TimeToCursePoint;
        if (player.CurrentCurseMeterValue <= 1) return;
        player.CurrentCurseMeterValue = 0;
        player.ownerlessStatModifiers.push_back(
            StatModifier::Create(PlayerStatsStatType::Curse, StatModifier::ModifyMethod::ADDITIVE, 1));
        // Must follow the push, or the new point wouldn't be in the stats yet.
        player.stats->RecalculateStats(&player);
        minorBreakable()->Break();
    }

    // The circle outlasts the pot for a moment.
    void HandleBreak() {
        m_cursedPlayers.clear();
        for (spkBaseSprite* part : {CircleSprite.Get(), ShadowSprite.Get()}) {
            if (!part) continue;
            part->transform()->SetParent(nullptr);
            // Runs on the dungeon and not on the pot, so the shrinking doesn't depend on the pot's
            // own object; unparenting comes first for the same reason. Either sprite may be unset.
            Routines::Start(GameManager::Instance()->Dungeon(),
                            GroundCircle::Shrink(part->transform(), part->gameObject()));
        }
    }
    // Players inside the circle now; the entries can turn null.
    std::vector<Ref<PlayerController>> m_cursedPlayers;
};
CLASS(CursePotController, OrvikBehaviour, IdleAnim, AnimToPlayWhenExcited, TimeToCursePoint, CircleSprite,
      ShadowSprite);
