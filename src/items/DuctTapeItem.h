#pragma once
#include "items/PlayerItem.h"

class Gun;
class ProjectileVolleyData;

// Tapes one gun onto another, which then fires the shots of both.
class DuctTapeItem : public PlayerItem {
public:
    static void DuctTapeGuns(Gun* mergedGun, Gun* targetGun);
    // A new volley: the target, or the gun's own, with what the source had taped on.
    static Ref<ProjectileVolleyData> TransferDuctTapeModules(ProjectileVolleyData* source, ProjectileVolleyData* target,
                                                             Gun* targetGun);
};
