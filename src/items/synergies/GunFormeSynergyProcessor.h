#pragma once
#include "engine/Core.h"

class Gun;
class PlayerController;
enum class CustomSynergyType : int;

// A form is another gun, by its id. The first one is the gun itself.
struct GunFormeData {
    bool RequiresSynergy = true;
    CustomSynergyType RequiredSynergy{};
    int FormeID = 0;

    bool IsValid(PlayerController* player) const;
};

// A gun that changes its form when it is reloaded with a full clip.
class GunFormeSynergyProcessor : public Component {
public:
    std::vector<GunFormeData> Formes;

    int CurrentForme = 0;
    bool JustActiveReloaded = false;  // in this frame

    // By its place among the forms.
    void TakeForme(int index);
    // A gun that can't be put away, for so many seconds.
    static void AssignTemporaryOverrideGun(PlayerController* player, int gunID, float duration);

    void WhenCreated() override;
    void EachFrame() override;

private:
    void ChangeForme(const GunFormeData& forme);
    // The current one when there is no other.
    int GetNextValidForme(PlayerController* player) const;
    void HandleReloadPressed(PlayerController* player, Gun* sourceGun, bool manual);
    static FreeRoutine HandleTemporaryOverrideGun(Ref<PlayerController> player, int gunID, float duration);

    Ref<Gun> m_gun;
    int m_formerForme = -1;  // the gun from whose form it has come last
    int m_formerAmmo = 0;    // that it had there
    int m_ammoSince = 0;     // as many when it had changed
};
