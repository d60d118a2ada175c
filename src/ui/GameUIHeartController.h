#pragma once
#include "core/ILevelLoadedListener.h"
#include "engine/Core.h"

class HealthHaver;
class PlayerController;
class qvPanel;
class qvSprite;
class RunningRoutine;

// The row of a player's hearts and armour.
class GameUIHeartController : public Component, public ILevelLoadedListener {
public:
    Ref<qvSprite> heartSpritePrefab;
    Ref<qvSprite> damagedHeartAnimationPrefab;
    Vector3 damagedPrefabOffset;
    Ref<qvSprite> armorSpritePrefab;
    Ref<qvSprite> damagedArmorAnimationPrefab;
    Vector3 damagedArmorPrefabOffset;
    Ref<qvSprite> crestSpritePrefab;
    Ref<qvSprite> damagedCrestAnimationPrefab;
    std::vector<Ref<qvSprite>> extantHearts;  // from left to right
    std::vector<Ref<qvSprite>> extantArmors;
    std::string fullHeartSpriteName;
    std::string halfHeartSpriteName;
    std::string emptyHeartSpriteName;
    bool IsRightAligned = false;

    qvPanel* Panel() const { return m_panel; }
    void UpdateHealth(HealthHaver* hh);
    qvSprite* AddHeart();
    void RemoveHeart();
    void AddArmor();
    void RemoveArmor();
    void ClearAllArmor();
    // Chooses the pictures for the next update.
    void ProcessHeartSpriteModifications(PlayerController* associatedPlayer);
    void UpdateScale();
    // The lower corner of the row at which the rest of the screen begins, in pixels of the GUI; none without hearts.
    std::optional<Vector2> InnerCorner() const;
    void OrvikOnLevelWasLoaded() override;

    void WhenCreated() override;

private:
    float WidthOfHearts() const;
    void PlayLoss(qvSprite* lost, qvSprite* animationPrefab, Vector3 offset, bool isLeaving);
    void ShowHealth(float health);
    Routine BeatLastHeart();
    void ShowArmor(bool hasCrest);
    void ShowArmorPiece(qvSprite* piece, const std::string& picture, Color32 color, bool isCrest);

    Ref<qvPanel> m_panel;
    Ref<PlayerController> m_owner;
    bool m_isLastHalf = false;
    Ref<RunningRoutine> m_beating;
    std::string m_currentFullHeartName;
    std::string m_currentHalfHeartName;
    std::string m_currentEmptyHeartName;
    std::string m_currentArmorName;
};
