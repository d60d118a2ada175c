#pragma once
#include "core/OrvikBehaviour.h"
#include "ui/GameUIAmmoType.h"

class Gun;
class GunInventory;
class qvButton;
class qvControl;
class qvLabel;
class qvMouseEventArgs;
class qvSprite;
class qvSpriteAnimation;
class spkClippedSprite;

// The card of a player's gun: its picture, its shots and its ammunition, with the cards of further guns behind it.
class GameUIAmmoController : public OrvikBehaviour {
public:
    std::vector<GameUIAmmoType> ammoTypes;  // the first one stands in for kinds that aren't listed
    Ref<qvSprite> InitialBottomCapSprite;
    Ref<qvSprite> InitialTopCapSprite;
    Ref<qvSprite> GunBoxSprite;
    Ref<qvSprite> GunQuickSwitchIcon;
    Ref<GameObject> ExtraGunCardPrefab;
    std::vector<Ref<qvControl>> AdditionalGunBoxSprites;
    Ref<qvLabel> GunClipCountLabel;
    Ref<qvLabel> GunAmmoCountLabel;
    Ref<qvLabel> CurrentAmmoLeftCount;
    Ref<qvSprite> GunCooldownForegroundSprite;
    Ref<qvSprite> GunCooldownFillSprite;
    Ref<qvSpriteAnimation> AmmoBurstVFX;
    std::vector<Ref<spkClippedSprite>> gunSprites;  // of the gun, then of the one in the other hand
    bool IsLeftAligned = false;
    Ref<qvButton> BtnLeftArrow;
    Ref<qvButton> BtnRightArrow;

    bool SuppressNextGunFlip = false;
    bool temporarilyPreventVisible = false;
    bool forceInvisiblePermanent = false;
    bool isLeftBtnClick = false;
    bool isRightBtnClick = false;

    // The shift is not 0 when the player has just changed guns, and tells in which direction.
    void UpdateUIGun(GunInventory* guns, int inventoryShift);
    void UpdateGunSprite(Gun* newGun, int change, Gun* secondaryGun = nullptr);
    void UpdateScale();
    void ToggleRenderers(bool value);
    void TriggerUIDisabled();
    void DimGunSprite();
    void UndimGunSprite();
    bool IsFlipping() const { return m_isCurrentlyFlipping; }
    // From a point to where the gun's sprite must stand to be centred on it.
    Vector3 GetOffsetVectorForGun(Gun* newGun, bool isFlippingGun) const;
    Vector2 GetOffsetVectorForSpecificSprite(spkBaseSprite* targetSprite, bool isFlippingGun) const;

    void SetAmmoCountLabelColor(Color targetcolor);
    // Pictures beside the number of shots.
    qvSprite* RegisterNewAdditionalSprite(const std::string& spriteName);
    void DeregisterAdditionalSprite(qvSprite* sprite);
    // Null without shots.
    qvTiledSprite* DefaultAmmoFGSprite() const;

    void OnBtnLeftArrowClick(qvControl* control, qvMouseEventArgs* mouseEvent) { isLeftBtnClick = true; }
    void OnBtnRightArrowClick(qvControl* control, qvMouseEventArgs* mouseEvent) { isRightBtnClick = true; }

private:
    bool m_isCurrentlyFlipping = false;
};
