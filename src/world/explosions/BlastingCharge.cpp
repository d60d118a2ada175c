/*
 * Ties a pressure plate to a fuse and breaks the kegs once the fuse has burnt down; it works a
 * single time, since Light ignores every later press.
 */
#include "core/OrvikBehaviour.h"
#include "world/breakables/MinorBreakable.h"
#include "world/explosions/FuseController.h"
#include "world/traps/PressurePlate.h"

// Whoever steps on its plate lights a fuse that leads to powder.
class BlastingCharge : public OrvikBehaviour {
public:
    Ref<PressurePlate> Plate;
    Ref<FuseController> Fuse;
    std::vector<Ref<MinorBreakable>> Kegs;

    void WhenStarted() override { Plate->OnPressurePlateDepressed.Add<&BlastingCharge::Light>(this); }

private:
    void Light(PressurePlate*) {
        if (std::exchange(m_isLit, true)) return;
        Fuse->Trigger();
        StartRoutine(Burn());
    }
    Routine Burn() {
        while (!Fuse->IsBurnt()) co_await NextFrame();
        // Kegs can be gone before the fuse has burnt down, so each is checked.
        for (const Ref<MinorBreakable>& keg : Kegs)
            if (keg) keg->Break();
    }

    bool m_isLit = false;
};
CLASS(BlastingCharge, OrvikBehaviour, Plate, Fuse, Kegs);
