#pragma once
#include "combat/modifiers/RadialBurstInterface.h"
#include "items/BackPiece.h"
#include "items/PassiveItem.h"

class GameActorCharmEffect;
class GoopDefinition;
enum class PlayableCharacters : int;

// Lets its holder fly, on wings or on the throne of cats, which hides him while he rolls.
class WingsItem : public FlagItem<WingsItem, PassiveItem> {
public:
    Ref<GameObject> prefabToAttachToPlayer;
    std::string animPrefix = "white_wing";
    bool usesCardinalAnimations = false;  // and a place for each character
    bool GoopsOnRoll = false;
    Ref<GoopDefinition> RollGoop;
    float RollGoopRadius = 1;
    bool DoesRadialBurstOnBrindlecrest = false;
    RadialBurstInterface RadialBurstOnBrindlecrest;
    bool IsCatThrone = false;
    std::vector<std::string> CatThroneCharmGuids;  // enemies who love the true king of cats
    float RadialBurstCooldown = 2;
    Ref<GameActorCharmEffect> CatCharmEffect;

    static Vector2 GetLocalOffsetForCharacter(PlayableCharacters character);

    void EnableEffect(PlayerController* player) override;
    void DisableEffect(PlayerController* disablingPlayer) override;
    void EachFrame() override;

private:
    void EngageEffect(PlayerController* user);
    void DisengageEffect(PlayerController* user);
    void LeaveThrone(PlayerController* user);
    void Animate();
    void CharmCats() const;
    void OnRollFrame(PlayerController* player);
    void HandleRollStarted(PlayerController* player, Vector2 direction);

    static std::string NewFlightReason();

    BackPiece m_wings;
    const std::string m_flightReason = NewFlightReason();
    bool m_isCurrentlyActive = false;
    bool wasRolling = false;  // hidden in the throne
    float m_radialBurstCooldown = 0;
};
