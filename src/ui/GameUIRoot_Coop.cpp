#include "guikit/qvGUIManager.h"
#include "guikit/qvLabel.h"
#include "guikit/qvNumberExtensions.h"
#include "guikit/qvPanel.h"
#include "guikit/qvSprite.h"
#include "input/AimDevice.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "run/OrvikResources.h"
#include "ui/GameUIAmmoController.h"
#include "ui/GameUIBlankController.h"
#include "ui/GameUIHeartController.h"
#include "ui/GameUIItemController.h"
#include "ui/GameUIReloadBarController.h"
#include "ui/GameUIRoot.h"
#include "ui/QVGuiPositionLink.h"

// With two players on one device, the guns of the primary one stand at the left, below his hearts, and those of the
// other one at the right.

static void ShowFace(GameUIRoot& hud, qvSprite& box, const char* path) {
    constexpr Vector3 kInCorner(6, 48, 0);
    qvControl* face = hud.Manager()->AddPrefab(OrvikResources::Load(path));
    box.AddControl(face);
    face->SetRelativePosition(kInCorner);
}

// With room for the number of shots.
static void PutBelow(GameUIItemController& items, qvSprite& gunBox) {
    constexpr float kGap = 51;
    auto* panel = items.GetComponent<qvPanel>();
    const Vector2 way =
        gunBox.GetAbsolutePosition() + Vector2(0, gunBox.Height() + kGap) - items.ItemBoxSprite->GetAbsolutePosition();
    panel->SetRelativePosition(panel->RelativePosition() + Vector3(way));
}

namespace {
// Keeps the cards in the lower corners, for heroes who are far apart stand at both sides. Fingers need the corners, and
// guns that are spread out the room below them.
class CardsOfTwo : public Component {
public:
    void EachFrame() override {
        constexpr float kFromBottom = 246;  // two cards, and the number of shots between them
        GameUIRoot& hud = *GameUIRoot::Instance();
        const bool isRaised = hud.HasRoomForFingers() || hud.m_redorEduzGunSelectActive || hud.m_IsShowSelectGunPanel;
        const Vector2 screen = hud.Manager()->GetScreenSize();
        if (m_isRaised == isRaised && m_screen == screen) return;
        m_isRaised = isRaised;
        m_screen = screen;
        for (size_t i : {0, 1}) {
            qvSprite& box = *hud.ammoControllers[i]->GunBoxSprite;
            const float usual = box.GetAbsolutePosition().y - m_ways[i];
            // In steps of the HUD's grid, which lead back to where they began.
            const float wanted = Quantize(screen.y - kFromBottom - usual, 3, VectorConversions::Round);
            const float way = isRaised ? 0 : wanted;
            auto* panel = hud.ammoControllers[i]->GetComponent<qvPanel>();
            const Vector3 step(0, way - std::exchange(m_ways[i], way));
            for (qvControl* moved : {static_cast<qvControl*>(panel), AdviceToGhost(hud, i)})
                moved->SetRelativePosition(moved->RelativePosition() + step);
            if (!hud.HasRoomForFingers()) PutBelow(*hud.itemControllers[1 - i], box);
        }
        if (hud.HasRoomForFingers()) QVGuiPositionLink::SyncAllPositions();  // what stands below buttons went along
    }

private:
    // It stands where his guns were.
    static qvControl* AdviceToGhost(const GameUIRoot& hud, size_t card) {
        return hud.transform()->Find(card == 1 ? "Ghost Hint" : "Second Ghost Hint")->GetComponent<qvControl>();
    }

    std::optional<bool> m_isRaised;
    Vector2 m_screen;
    std::array<float, 2> m_ways{};  // of the panels, downwards
};
CLASS(CardsOfTwo, Component);
}  // namespace

void GameUIRoot::ConvertCoreUIToCoopMode() {
    if (m_reloadLabels.size() > 1) return;  // they have parted in the hub, and come together again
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

    ShowItemPanel(itemControllers[1], isVisible);
    for (size_t i : {0, 1}) PutBelow(*itemControllers[i], *ammoControllers[1 - i]->GunBoxSprite);
    gameObject()->AddComponent<CardsOfTwo>();

    ShowFace(*this, *ammoControllers[1]->GunBoxSprite, "HUD/Face");
    ShowFace(*this, *ammoControllers[0]->GunBoxSprite, "HUD/SecondFace");

    auto* label = static_cast<qvLabel*>(Manager()->AddPrefab(p_needsReloadLabel->gameObject()));
    label->SetIsVisible(false);
    m_reloadLabels.push_back(label);
    m_displayingReloadNeeded.push_back(false);
    m_reloadBars.push_back(p_secondaryPlayerReloadBar);
}

void GameUIRoot::MakeRoomForFingers() {
    const bool isNeeded = m_reloadLabels.size() > 1 && GameManager::IsLocalCoop() && AimDevice::UsesFingers();
    if (std::exchange(m_hasRoomForFingers, isNeeded) == isNeeded) return;
    GameUIAmmoController& guns = *ammoControllers[1];
    GameUIItemController& items = *itemControllers[0];
    guns.SetIsLeftAligned(!isNeeded);
    if (isNeeded) {
        m_usualGunPlace = guns.GunBoxSprite->RelativePosition();
        m_usualItemPlace = items.BoxPlace();
        QVGuiPositionLink::SyncAllPositions();  // below the buttons that change them
    } else {
        guns.GunBoxSprite->SetRelativePosition(m_usualGunPlace);
        items.PlaceBox(m_usualItemPlace);
    }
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
    ShowItemPanel(itemControllers[isPrimary ? 0 : 1], isPrimary || GameManager::IsLocalCoop());
}
