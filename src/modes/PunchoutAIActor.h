#pragma once
#include "modes/PunchoutGameActor.h"

class PunchoutController;
class PunchoutPlayerController;
class spkSpriteAnimator;
enum class PickupObjectItemQuality : int;

// The rat in the ring. It fights in three phases, each with full health and other tricks.
class PunchoutAIActor : public PunchoutGameActor {
public:
    Ref<qvSprite> RatUiSprite;
    Ref<spkSpriteAnimator> BoxAnimator;  // the ammo box that it throws; asleep while none flies
    Ref<GameObject> HealParticleVfx, BoxShellVfx, BoxShellBackVfx;
    Ref<GameObject> DroppedItemPrefab;

    float TauntCooldown = 5;
    int MaxHeals = 2;  // in a phase

    // The flight of the box, seen from the rat, for a throw from the right.
    Vector2 BoxStart, BoxEnd;
    float BoxThrowTime = 0;
    float BoxCounterStartTime = 0;  // from then on a punch sends it back
    float BoxCounterReturnTime = 0;

    Color RedPulseColor;

    // For each phase the chance for an action in a second, and how often it is which one.
    float p1AttackChance = 0, p1TauntChance = 0, p1PunchChance = 0, p1UppercutChance = 0;
    float p2AttackChance = 0, p2TauntChance = 0, p2SneakChance = 0, p2ComboChance = 0, p2TailwhipChance = 0,
          p2ThrowAmmoChance = 0;
    float p3AttackChance = 0, p3TauntChance = 0, p3SneakChance = 0, p3ComboChance = 0, p3TailwhipChance = 0,
          p3ThrowAmmoChance = 0, p3BrassKnucklesChance = 0, p3TailTornadoChance = 0;

    int Phase = 0;
    float TauntCooldownTimer = 0;
    int SuccessfulHeals = 0;  // in this phase
    int NumKeysDropped = 0;
    int NumTimesTripleStarred = 0;
    std::vector<int> DroppedRewardIds;

    bool IsDead() const override;
    void WhenStarted() override;
    void ManualUpdate() override;
    void Hit(bool isLeft, float damage, int starsUsed = 0, bool skipProcessing = false) override;
    void Reset();  // both boxers, for another match

    bool ShouldInstantKO(int starsUsed) const;
    void GoToNextPhase(std::optional<bool> isLeft = {}, bool triggeredBySuper = false);
    void Knockdown(bool isLeft, bool triggeredBySuper);
    void UpdateUI(int phase = -1);  // below 0: the present one

    void DropKey(bool isLeft);
    // Without qualities it is one of the match's small rewards.
    void DropReward(bool isLeft, const std::vector<PickupObjectItemQuality>& targetQualities = {});

    // At a distance from the rat.
    void DoHealSuck(Vector3 deltaPos);
    void DoBoxShells(Vector3 deltaPos);
    void DoBoxShellsBack(Vector3 deltaPos, bool isLeft);

    void DoFadeOut();  // ends the match with a bomb
    PunchoutController* Match() const { return m_punchoutController; }
    PunchoutPlayerController* Boxer() const;

private:
    Ref<PunchoutGameActorState> GetNextState(bool finishedThisFrame);
    Ref<PunchoutGameActorState> ChooseAction();
    bool StartsAction() const;
    bool CanTaunt() const;
    void TakeDamage(bool isLeft, float damage, int starsUsed, bool skipProcessing);
    void React(bool isLeft);
    void DropForHit(bool isLeft);
    void DropForFirstStarHit(bool isLeft);
    void DropForPhase(bool isLeft);
    void CountTripleStars(int starsUsed);
    void ShowHit(bool isHard);
    int FindReward(const std::vector<PickupObjectItemQuality>& targetQualities);
    Routine ThrowDropTo(bool isLeft, int pickupId);
    void SpawnParticles(GameObject* effect, Vector3 deltaPos, Vector3 angles);
    void ForgetDrops();

    Ref<PunchoutController> m_punchoutController;
    float m_punishTimer = 0;  // it stays open so long
    Vector2 m_startPosition;
    bool m_droppedFirstKey = false;
    int m_hitUntilFirstDrop = 5;
    bool m_hasDroppedStarDrop = false;
    int m_glassWardsDropped = 0;
};
