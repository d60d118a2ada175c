#pragma once
#include "core/OrvikBehaviour.h"
#include "ui/GameUIAmmoType.h"
#include "ui/HudCardFlip.h"

class Gun;
class GunInventory;
class ProjectileModule;
class qvButton;
class qvControl;
class qvLabel;
class qvMouseEventArgs;
class qvPanel;
class qvSprite;
class qvSpriteAnimation;
class qvTiledSprite;
class spkBaseSprite;
class spkClippedSprite;
class spkSprite;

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
    void SetIsLeftAligned(bool value);
    void ToggleRenderers(bool value);
    void TriggerUIDisabled();
    void DimGunSprite();
    void UndimGunSprite();
    bool IsFlipping() const { return m_flip.IsRunning(); }
    // A change of 1 or more brings the card from the back.
    void DoGunCardFlip(Gun* newGun, int change);
    void DropExtraGunCards();
    // From a point to where the gun's sprite must stand to be centred on it.
    Vector3 GetOffsetVectorForGun(Gun* newGun, bool isFlippingGun) const;
    Vector2 GetOffsetVectorForSpecificSprite(spkBaseSprite* targetSprite, bool isFlippingGun) const;

    void SetAmmoCountLabelColor(Color targetcolor);
    // Pictures beside the number of shots.
    void SetAdditionalSprites(const std::string& spriteName, size_t count);
    // Null without shots.
    qvTiledSprite* DefaultAmmoFGSprite() const;

    void OnBtnLeftArrowClick(qvControl* control, qvMouseEventArgs* mouseEvent) { isLeftBtnClick = true; }
    void OnBtnRightArrowClick(qvControl* control, qvMouseEventArgs* mouseEvent) { isRightBtnClick = true; }

    void WhenEnabled() override;
    void WhenStarted() override;
    void EachFrame() override;

private:
    // The shots of one module of the gun: those in the clip before all that fit in, between two caps.
    struct Column {
        GameUIAmmoType::AmmoType ammoType = GameUIAmmoType::AmmoType::SMALL_BULLET;
        std::string customAmmoType;
        int shots = 0;
        Ref<qvTiledSprite> left, capacity;
        Ref<qvTiledSprite> finalLeft, finalCapacity;  // the last shots, when they are special
        Ref<qvSprite> topCap, bottomCap;
    };
    struct Shots {
        int left = 0, capacity = 0;
    };

    void Initialize();
    void RebuildExtraGunCards(const GunInventory& guns);
    void ShowAmmo(const Gun& gun);
    void ShowGuns(Gun* newGun, Gun* secondaryGun);
    void ShowGauge(const Gun& gun);
    bool IsShownSpent(const spkClippedSprite* picture) const;
    void ShowNoAmmoIcon(bool isEmpty);
    void SetDimmed(bool isDimmed);

    static std::vector<ProjectileModule*> ShownModules(const Gun* gun);
    static Shots CountShots(const ProjectileModule& module, const Gun& gun);
    const GameUIAmmoType& GetUIAmmoType(GameUIAmmoType::AmmoType sourceType, const std::string& customType) const;
    void FitColumns(size_t count);
    void UpdateAmmoUIForModule(Column& column, ProjectileModule& module, const Gun& gun, bool didChangeGun,
                               size_t columnsToTheRight);
    void MakeColumn(Column& column, const ProjectileModule& module);
    qvTiledSprite* AddTiles(const qvTiledSprite* prefab, bool isBeam);
    void PlayBursts(const Column& column, int count, int finals, int finalsLeft, bool areRegularsGone);
    Vector3 ColumnFoot(const Column& column, size_t columnsToTheRight) const;
    int MostShotsIn(const Column& column) const;
    void PlaceColumn(const Column& column, size_t columnsToTheRight, int missing, int finalsMissing);
    static void DestroyTiles(Column& column);
    std::vector<qvControl*> PartsOf(const Column& column) const;
    void PlaceRegisteredSprites();

    std::vector<Column> m_columns;
    std::vector<Ref<qvSprite>> m_registeredSprites;
    Ref<qvPanel> m_panel;
    Ref<spkSprite> m_noAmmoIcon;
    Ref<Gun> m_shownGun;
    std::optional<std::array<int, 3>> m_shownAmmo;  // what the label was written from
    HudCardFlip m_flip;
    bool m_isDimmed = false;
};
