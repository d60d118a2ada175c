#pragma once
#include "state/IRemembers.h"
#include "world/shrines/ShrineBenefit.h"
#include "world/shrines/ShrineCost.h"
#include "world/shrines/TalkingShrine.h"

class spkSprite;

// A shrine that takes something and gives something. Some of them have a way of their own.
class AdvancedShrineController : public LastingShrine, public IRemembers {
public:
    bool IsBlankShrine = false;            // never talks; gives chests for blanks
    bool IsRNGShrine = false;              // throws dice for one cost and one benefit
    bool IsHealthArmorSwapShrine = false;  // hearts become armour, and back
    bool IsJunkShrine = false;
    bool IsBloodShrine = false;
    bool IsGlassShrine = false;
    std::vector<ShrineCost> Costs;
    std::vector<ShrineBenefit> Benefits;
    bool CanBeReused = false;
    bool IsCleanseShrine = false;        // asks for more the more somebody is cursed
    bool IsLegendaryHeroShrine = false;  // curses
    bool IncrementMoneyCostEachUse = false;
    int IncrementMoneyCostAmount = 10;
    bool ShattersOnUse = false;
    Ref<GameObject> ShatterSystem;
    Ref<spkSprite> ShatterSpriteDisable;
    Ref<spkBaseSprite> EncounterNotificationSprite;  // instead of that on the map

    // Somebody has used a blank in its room.
    void OnBlank();

    void ConfigureOnPlacement(RoomHandler* room) override;
    float GetDistanceToPoint(Vector2 point) override;
    void WhenStarted() override;
    void WhenDestroyed() override;
    void GoOnAsRemembered() override { RaisePrice(m_totalUseCount); }

protected:
    bool IsSpent() const override { return IsBlankShrine || LastingShrine::IsSpent(); }
    Routine HandleShrineConversation(Ref<PlayerController> interactor) override;

private:
    // --- The conversation ---
    std::string TabletKey() const;
    bool IsOfUse(const PlayerController& player) const;
    bool CanBeUsed(PlayerController* interactor) const;
    std::string AcceptText() const;
    bool CheckCosts(PlayerController* interactor) const;

    // --- The effect: false when the player couldn't pay ---
    bool DoShrineEffect(PlayerController* player);
    void RememberUse() const;
    bool Exchange(PlayerController* player);
    void RaisePrice(int times);
    bool CheckAndApplyCosts(PlayerController* interactor) const;
    void Close(PlayerController* player);
    void Shatter() const;
    spkBaseSprite* NotificationSprite() const;

    // --- Dice ---
    void ThrowDice(PlayerController* player);
    void GoApeshit(PlayerController* player);
    static void DrawAmount(ShrineCost& cost, const PlayerController& player);
    static void DrawAmount(ShrineBenefit& benefit, const PlayerController& player);

    // --- The hero's shrine, which a run of the sheep turns into that of their lord ---
    bool IsSheepLords() const;
    void BecomeSheepLords();
    void CurseHero(PlayerController* player) const;
    std::string SheepAnswerKey() const;
    void AnswerHero(PlayerController* player, int answer, bool canUse, bool offeredAccept);
    void OfferSheepBox();
    void CreateRodIzaBox() const;
    void SpawnRodIzaBox() const;
    void OnExited();

    int m_totalUseCount = 0;
    int m_exitedCount = 0;
    bool m_haveLeaveRoom = false;  // every player has, once
    float m_curChanceToBlankChestIntoExistence = 0.9f;
};
