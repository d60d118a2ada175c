/*
 * Copies player state into the HUD: hearts, blanks, money, keys and the bars over enemies.
 * UpdatePlayerConsumables drives most of it: it writes the counters, lets UpdateSpecialKeys
 * rebuild the row of key icons, has MoveCounters set the height of everything below the blanks,
 * and in the foyer lets ShowMetaCurrency replace the coin text. p_specialKeySprite is both the
 * template that the icons are copied from and the anchor that they are placed by, so the icons in
 * m_specialKeySprites have to move whenever it does.
 */
#include "actors/AIActor.h"
#include "actors/HealthHaver.h"
#include "engine/math/Mathf.h"
#include "guikit/qvAtlas.h"
#include "guikit/qvFollowObject.h"
#include "guikit/qvGUIManager.h"
#include "guikit/qvLabel.h"
#include "guikit/qvPanel.h"
#include "guikit/qvSlider.h"
#include "guikit/qvSprite.h"
#include "items/MarkerItems.h"
#include "items/pickups/NPCCellKeyItem.h"
#include "net/GameNetPortal.h"
#include "player/PlayerConsumables.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "run/OrvikResources.h"
#include "run/TrackedStats.h"
#include "run/WhoPlays.h"
#include "ui/GameUIBlankController.h"
#include "ui/GameUIHeartController.h"
#include "ui/GameUIRoot.h"
#include "ui/GameUIUtility.h"
#include "view/camera/CameraController.h"

using enum GameManagerLevelOverrideState;

// An empty name keeps the picture that the sprite already has and only sizes it. A picture of 10
// by 12 pixels is shown at 30 by 36; without atlas info the size stays as it was.
static void ShowPicture(qvSprite* icon, const std::string& name) {
    constexpr float kScale = 3;
    if (!name.empty()) icon->SetSpriteName(name);
    if (const qvAtlasItemInfo* picture = icon->SpriteInfo()) icon->SetSize(picture->sizeInPixels * kScale);
}

void GameUIRoot::UpdatePlayerHealthUI(PlayerController* player, HealthHaver* hh) {
    // The second row of hearts belongs to local coop alone. A player who is not primary in any
    // other mode matches neither case below and changes nothing.
    const bool isSecond = GameManager::IsLocalCoop() && !player->IsPrimaryPlayer();
    if (LevelState() != FOYER && (isSecond || player->IsPrimaryPlayer()))
        heartControllers[isSecond ? 1 : 0]->UpdateHealth(hh);
}

// How the other player of an online run is stands in the battle window.
void GameUIRoot::UpdatePlayerBlankUI(PlayerController* player) {
    // Without this return an online partner would fall through to index 1 and write his blanks
    // into the second controller of this screen.
    if (GameNetPortal::IsMultiplayerMode() && !player->IsPrimaryPlayer()) return;
    if (LevelState() != FOYER) blankControllers[player->IsPrimaryPlayer() ? 0 : 1]->UpdateBlanks(player->Blanks());
}

void GameUIRoot::UpdatePlayerConsumables(PlayerConsumables* playerConsumables) {
    PlayerController* primary = OwnPlayer();
    // Online, the argument gives way to the consumables of the own player, so a call made for the
    // partner can't put his money here. While there is no own player, the argument is used after
    // all.
    if (GameNetPortal::IsMultiplayerMode() && primary) playerConsumables = &primary->carriedConsumables;
    p_playerCoinLabel->SetText(IntToStringSansGarbage::GetStringForInt(playerConsumables->Currency()));
    p_playerKeyLabel->SetText(IntToStringSansGarbage::GetStringForInt(playerConsumables->DuzEvudirs()));
    // UpdateSpecialKeys takes the position of this sprite as the start of its row, and
    // MoveCounters measures from it, so the layout has to come before both.
    p_specialKeySprite->PerformLayout();  // hidden, it hasn't had one yet
    UpdateSpecialKeys(playerConsumables);
    MoveCounters(primary);
    // Comes last because it overwrites the coin text set above.
    if (LevelState() == FOYER) ShowMetaCurrency();
}

// Money and keys stand below the blanks, or in their place when there are none.
void GameUIRoot::MoveCounters(PlayerController* primaryPlayer) {
    constexpr float kOverlap = 9;
    qvPanel* blanks = blankControllers[0]->Panel();
    float top = blanks->RelativePosition().y;
    // With the blanks at 100 and 60 high, the counters go to 151, or to 100 when no blanks are
    // left. An absent player counts as one with blanks.
    if (!primaryPlayer || primaryPlayer->Blanks() > 0) top += blanks->Height() - kOverlap;
    for (const qvLabel* label : {p_playerCoinLabel.Get(), p_playerKeyLabel.Get()}) {
        qvControl* way = label->Parent() ? label->Parent()->Parent() : nullptr;
        if (!way) continue;  // not set up yet
        Vector3 place = way->RelativePosition();
        way->SetRelativePosition({place.x, top, place.z});
    }
    // The special keys stand beside them.
    constexpr float kRaised = 12;
    // The template is compared with its target and the icons get the same difference, which keeps
    // their own offsets from it. With top at 151 and the template at 88, the target is 139 and all
    // move by 51. A second call finds no difference, so nothing drifts.
    const float change = top - kRaised - p_specialKeySprite->RelativePosition().y;
    if (change == 0) return;
    p_specialKeySprite->SetRelativePosition(p_specialKeySprite->RelativePosition() + Vector3(0, change));
    for (qvSprite* icon : m_specialKeySprites) icon->SetRelativePosition(icon->RelativePosition() + Vector3(0, change));
}

void GameUIRoot::ShowMetaCurrency() {
    if (!m_coinSprite) m_coinSprite = p_playerCoinLabel->Parent()->gameObject()->GetComponentInChildren<qvSprite>();
    // The amount is rounded before it is tested, so 0.3 hides both the label and the coin.
    int amount = Mathf::RoundToInt(GameStatsManager::Instance()->GetPlayerStatValue(TrackedStats::META_CURRENCY));
    p_playerCoinLabel->SetIsVisible(amount >= 1);
    m_coinSprite->SetIsVisible(amount >= 1);
    if (amount < 1) return;
    p_playerCoinLabel->SetText(IntToStringSansGarbage::GetStringForInt(amount));
    ShowPicture(m_coinSprite, "hbux_text_icon");
}

void GameUIRoot::UpdateSpecialKeys(PlayerConsumables* playerConsumables) {
    constexpr float kStep = 33;
    bool hasCellKey = false, hasLairKey = false;
    if (GameManager::HasInstance()) {
        // All players are searched, so a key that either of them carries shows up, while the plain
        // count below comes from the consumables passed in.
        for (const PlayerController* player : GameManager::Instance()->AllPlayers()) {
            if (!player) continue;
            for (PickupObject* item : player->additionalItems) hasCellKey |= As<NPCCellKeyItem>(item) != nullptr;
            for (PassiveItem* item : player->passiveItems) {
                const auto* key = As<SpecialKeyItem>(item);
                hasLairKey |= key && key->keyType == SpecialKeyItem::SpecialKeyType::THIEVING_RAT_LAIR;
            }
        }
    }
    int former = static_cast<int>(m_specialKeySprites.size());
    // Each of the two flags adds one: two counted keys and a cell key make three icons.
    int count = playerConsumables->RedudizaruzIvuKeys() + hasCellKey + hasLairKey;
    if (count == former) return;

    for (qvSprite* icon : m_specialKeySprites) icon->gameObject()->Destroy();
    m_specialKeySprites.clear();
    Vector3 start = p_specialKeySprite->RelativePosition();
    for (int i = 0; i < count; ++i) {
        GameObject* copy =
            GameObject::Instantiate(p_specialKeySprite->gameObject(), p_specialKeySprite->transform()->Parent());
        auto* icon = copy->GetComponent<qvSprite>();
        icon->SetIsVisible(true);
        Vector3 place = start + Vector3(kStep * static_cast<float>(i), 0);
        std::string picture;
        // The cell key comes first, the lair key next and the counted ones last. With both flags
        // set, index 0 is the cell key and index 1 the lair key; without a cell key the lair key
        // moves up to 0.
        if (hasLairKey && i == (hasCellKey ? 1 : 0)) {
            picture = "redudizaruzivu_key_001";
            place += Vector3(9, 15);
        } else {
            // For the cell key the name stays empty, so the copy keeps the picture of the
            // template.
            if (!hasCellKey || i > 0) picture = "room_rat_reward_key_001";
            place += Vector3(6, 12);
        }
        ShowPicture(icon, picture);
        icon->SetRelativePosition(place);
        m_specialKeySprites.push_back(icon);
    }
    // Only the difference is added, since earlier icons have already pushed the counters aside:
    // going from one to three moves them by 66, going from three to none by -99. MoveCounters
    // leaves this x alone.
    if (qvControl* way = p_playerCoinLabel->Parent()->Parent())
        way->SetRelativePosition(way->RelativePosition() + Vector3(kStep * static_cast<float>(count - former), 0));
}

void GameUIRoot::DoHealthBarForEnemy(AIActor* sourceEnemy) {
    float health = sourceEnemy->healthHaver()->GetCurrentHealthPercentage();
    // One bar per enemy: the first call builds it, later ones only set its value.
    if (m_enemyHealthBars.Contains(sourceEnemy)) {
        m_enemyHealthBars[sourceEnemy]->SetValue(health);
        return;
    }
    GameObject* prefab = OrvikResources::Load("Global Prefabs/EnemyHealthBar");
    auto* bar = static_cast<qvSlider*>(Manager()->AddPrefab(prefab));
    auto* follower = bar->GetComponent<qvFollowObject>();
    follower->mainCamera = GameManager::Instance()->MainCameraController()->Camera();
    follower->attach = sourceEnemy->gameObject();
    follower->offset = {0.5f, 2, 0};
    // Switched on after camera, target and offset are set, so that it has all three when it
    // starts.
    follower->SetEnabled(true);
    bar->SetValue(health);
    m_enemyHealthBars[sourceEnemy] = bar;
}
