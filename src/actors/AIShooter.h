#pragma once
#include "core/IntVector2.h"
#include "core/OrvikBehaviour.h"
#include "core/OverridableBool.h"

class BulletScriptSource;
class Gun;
class GunInventory;
class PlayerHandController;
class ProjectileModule;
class ProjectileVolleyData;
struct AIBulletBankEntry;
struct BulletScriptSelector;

// The gun, or fixed volley, of an enemy or companion: holds it, aims it at the target, draws it with its hands, and
// fires when an attack asks for it. The attack keeps the time; gun and volley have no cooldown of their own.
class AIShooter : public OrvikBehaviour {
public:
    // The gun, or what is fired without one.
    int equippedGunId = -1;
    Ref<ProjectileVolleyData> volley;
    std::string bulletName = "default";
    float customShootCooldownPeriod = 0;  // above 0, in place of the gun's or volley's
    bool doesScreenShake = false;
    bool rampBullets = false;
    float rampStartHeight = 2;
    float rampTime = 1;
    Ref<Transform> volleyShootPosition;
    Ref<GameObject> volleyShootVfx;
    bool usesOctantShootVFX = true;
    Ref<GameObject> volleyShellCasing;
    Ref<Transform> volleyShellTransform;

    // Equips the gun and aims it.
    void Initialize();
    Gun* CurrentGun() const;
    Gun* EquippedGun() const;  // its template
    GunInventory* Inventory() const { return m_inventory; }

    // Aiming. While there is an override point, every call aims there.
    bool IsReallyBigBoy = false;  // needs more distance to aim
    bool BackupAimInMoveDirection = false;
    std::optional<Vector2> OverrideAimPoint;
    bool ManualGunAngle = false;  // the body faces GunAngle even without a gun
    float GunAngle = 0;           // degrees

    std::optional<Vector2> OverrideAimDirection() const;
    void SetOverrideAimDirection(std::optional<Vector2> direction);
    void AimAtTarget();
    void AimAtPoint(Vector2 point);
    void AimAtOverride();
    void AimInDirection(Vector2 direction);
    float AimTimeScale() const;
    void SetAimTimeScale(float scale) { m_aimTimeScale = scale; }

    // Shooting: one shot of the gun or one volley. An empty name means bulletName.
    Event<void(Projectile* projectile)> PostProcessProjectile;

    void Shoot(const std::string& overrideBulletName = {});
    void ShootAtTarget(const std::string& overrideBulletName = {});
    void ShootAtTarget(Vector2 targetPosition);
    void ShootInDirection(Vector2 direction, const std::string& overrideBulletName = {});
    void ContinueShoot(Vector2 targetPosition);
    void CeaseAttack();
    void Reload();
    void StartPreFireAnim();
    bool IsPreFireComplete() const;
    void Cooldown();
    void Cooldown(float seconds);
    bool OnCooldown() const { return m_onCooldown; }
    AIBulletBankEntry* GetBulletEntry(const std::string& overrideBulletName = {}) const;
    bool CanShootOtherEnemies() const;

    Ref<Transform> bulletScriptAttachPoint;
    void ShootBulletScript(const BulletScriptSelector& bulletScript);
    Transform* BulletSourceTransform() const;
    BulletScriptSource* OrvikBulletSource();

    // How the gun is held and drawn. Offsets are pixels.
    Ref<Transform> gunAttachPoint;
    IntVector2 overallGunAttachOffset;
    IntVector2 flippedGunAttachOffset;
    Ref<PlayerHandController> handObject;
    bool AllowTwoHands = false;
    bool ForceVazErTop = false;  // never behind the body

    void ExternalHandleGunFlipping();
    // Hidden while one reason remains.
    void ToggleGunRenderers(bool value, const std::string& reason);
    void ToggleHandRenderers(bool value, const std::string& reason);
    void ToggleGunAndHandRenderers(bool value, const std::string& reason);
    void UpdateGunRenderers();
    void UpdateHandRenderers();

    void WhenStarted() override;
    void EachFrame() override;

private:
    // Mirrored, for aiming to the left, and as it is on the template.
    struct AttachPoints {
        Vector3 left, right;
    };

    void EquipGun();
    void AttachHands();
    void AttachHand(Transform* hand);
    void HandleGunFlipping();
    void PlaceGunInDepth();
    void HandlePreDeath(Vector2 direction);
    void HandleProjectile(Projectile* projectile) { PostProcessProjectile(projectile); }

    bool HasVolley() const { return !EquippedGun() && volley; }
    // All that the volley fires, each module with its twin.
    template <class Fire>
    void ForEachShot(Fire&& fire);
    Projectile* SpawnVolleyShot(ProjectileModule* module, const std::string& overrideBulletName, Vector3 position,
                                float angle) const;
    void ShootVolleyAtTarget(const std::string& overrideBulletName);
    void ShootVolleyAtTarget(Vector2 targetPosition);
    void ShootVolleyInDirection(Vector2 direction, const std::string& overrideBulletName);
    void SpawnVolleyShellCasing(Vector3 position) const;
    void ShowVolleyShot(float angle) const;
    Routine HandleCooldown(float seconds);

    AttachPoints m_attachPoints;
    mutable std::optional<Ref<Gun>> m_cachedGun;  // once it was looked up
    Ref<BulletScriptSource> m_cachedOrvikBulletSource;
    Ref<GunInventory> m_inventory;
    std::vector<Ref<PlayerHandController>> m_attachedHands;
    OverridableBool m_hideGunRenderers{false};
    OverridableBool m_hideHandRenderers{false};
    float m_aimTimeScale = 1;
    bool m_onCooldown = false;
};
