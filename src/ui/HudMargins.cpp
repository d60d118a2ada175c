#include "guikit/qvGUIManager.h"
#include "guikit/qvLabel.h"
#include "net/GameNetPortal.h"
#include "ui/GameUIAmmoController.h"
#include "ui/GameUIHeartController.h"
#include "ui/GameUIRoot.h"

// Online its numbers begin with the players' names: what is too wide to keep off the coins does so off the hearts.
static HudMargins MarginsOfNumbers(float width) {
    GameUIRoot& hud = *GameUIRoot::Instance();
    constexpr float kMargin = 0.155f, kHearts = 0.205f, kCoins = 0.25f, kGap = 0.01f;
    // Much ammunition is a long number.
    const float ammunition = hud.ammoControllers[0]->GunAmmoCountLabel->GetAbsolutePosition().x;
    const float right = std::max(kMargin, 1 - ammunition / hud.Manager()->GetScreenSize().x + kGap);
    return {GameNetPortal::IsMultiplayerMode() ? std::clamp(1 - right - width, kHearts, kCoins) : kMargin, right};
}

// The more hearts and armour players have, the further they reach along the upper edge.
static HudMargins MarginsOfHearts() {
    GameUIRoot& hud = *GameUIRoot::Instance();
    constexpr float kGap = 0.01f;
    const Vector2 screen = hud.Manager()->GetScreenSize();
    HudMargins margins;
    for (const GameUIHeartController* hearts : hud.heartControllers) {
        const std::optional<Vector2> corner = hearts->InnerCorner();
        if (!corner) continue;
        const float x = corner->x / screen.x;
        (hearts->IsRightAligned ? margins.right : margins.left) = (hearts->IsRightAligned ? 1 - x : x) + kGap;
        margins.top = std::max(margins.top, corner->y / screen.y + kGap);
    }
    return margins;
}

ANSWER(Hud::MarginsOfNumbers, MarginsOfNumbers);
ANSWER(Hud::MarginsOfHearts, MarginsOfHearts);
