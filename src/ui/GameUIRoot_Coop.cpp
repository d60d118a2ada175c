#include "guikit/qvGUIManager.h"
#include "guikit/qvLabel.h"
#include "guikit/qvPanel.h"
#include "guikit/qvSprite.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "run/OrvikResources.h"
#include "ui/GameUIAmmoController.h"
#include "ui/GameUIBlankController.h"
#include "ui/GameUIHeartController.h"
#include "ui/GameUIItemController.h"
#include "ui/GameUIReloadBarController.h"
#include "ui/GameUIRoot.h"

// With two players on one device, the guns of the primary one stand at the right and those of the other one at the
// left.

static void ShowFace(GameUIRoot& hud, qvSprite& box, const char* path) {
    constexpr Vector3 kInCorner(5, 47, 0);
    qvControl* face = hud.Manager()->AddPrefab(OrvikResources::Load(path));
    box.AddControl(face);
    face->SetRelativePosition(kInCorner);
}

void GameUIRoot::ConvertCoreUIToCoopMode() {
    const float pixel = gunNameLabels[0]->PixelsToUnits();
    const bool isVisible = LevelState() != GameManagerLevelOverrideState::FOYER;
    heartControllers[1]->Panel()->SetIsVisible(isVisible);
    blankControllers[1]->Panel()->SetIsVisible(isVisible);
    auto* guns = ammoControllers[1]->GetComponent<qvPanel>();
    guns->SetIsEnabled(isVisible);
    guns->SetIsVisible(isVisible);

    // The second player's hearts have moved the map down onto his gun.
    constexpr Vector3 kBelowMap(0, 117, 0);
    auto* secondGuns = ammoControllers[0]->GetComponent<qvPanel>();
    secondGuns->SetRelativePosition(secondGuns->RelativePosition() + kBelowMap);

    for (size_t i : {0, 1}) {
        const GameUIAmmoController& beside = *ammoControllers[1 - i];
        const qvSprite& box = *beside.GunBoxSprite;
        float distance = box.Width() + 3 + 2 * static_cast<float>(beside.AdditionalGunBoxSprites.size());
        itemControllers[i]->transform()->SetPosition(box.transform()->Position() +
                                                     Vector3(pixel * (i == 0 ? distance : -distance), 0));
        qvLabel& name = *itemNameLabels[i];
        const float shift = pixel * ammoControllers[0]->GunBoxSprite->Width();
        name.SetRelativePosition(name.RelativePosition() + Vector3(i == 0 ? shift : -shift, 0));
    }

    ShowFace(*this, *ammoControllers[1]->GunBoxSprite, "HUD/Face");
    ShowFace(*this, *ammoControllers[0]->GunBoxSprite, "HUD/SecondFace");

    auto* label = static_cast<qvLabel*>(Manager()->AddPrefab(p_needsReloadLabel->gameObject()));
    label->SetIsVisible(false);
    m_reloadLabels.push_back(label);
    m_displayingReloadNeeded.push_back(false);
    m_reloadBars.push_back(p_secondaryPlayerReloadBar);
}

// Online, the partner's card is on his own screen. Null for him.
static GameUIAmmoController* GunsOf(const PlayerController& player, const GameUIRoot& hud) {
    if (GameManager::IsLocalCoop()) return hud.ammoControllers[player.IsPrimaryPlayer() ? 1 : 0];
    return player.IsPrimaryPlayer() ? hud.ammoControllers[0].Get() : nullptr;
}

// Ghosts have no use for guns; what they had may lie on the floor, for the partner.
void GameUIRoot::DisableCoopPlayerUI(PlayerController* deadPlayer) {
    GameUIItemController& items = *itemControllers[deadPlayer->IsPrimaryPlayer() ? 0 : 1];
    items.ToggleRenderers(false);
    items.temporarilyPreventVisible = true;
    GameUIAmmoController* guns = GunsOf(*deadPlayer, *this);
    if (!guns) return;
    guns->ToggleRenderers(false);
    guns->temporarilyPreventVisible = true;
}

void GameUIRoot::ReenableCoopPlayerUI(PlayerController* deadPlayer) {
    const bool isPrimary = deadPlayer->IsPrimaryPlayer();
    if (GameUIAmmoController* guns = GunsOf(*deadPlayer, *this)) {
        guns->temporarilyPreventVisible = false;
        guns->GetComponent<qvPanel>()->SetIsVisible(true);
        guns->ToggleRenderers(true);
    }
    ShowItemPanel(itemControllers[isPrimary ? 0 : 1], isPrimary);
}
